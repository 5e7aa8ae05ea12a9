#pragma once
#include "kit/kit.h"

/// A tile of the home screen. In other languages its picture comes without the printed digits and word.
class MainMenuTile : public Component {
public:
    bool useCustomPosition = false;
    Vec3 customPosition;                                    // of its lower middle, from the strip's left edge and half its height
    float scale = 1;

    void Dress();

private:
    void Bind(Binder& b) override;
    Sprite icon, plainIcon;
};

/// Lays the tiles out on a strip that scrolls sideways: in pages of two rows, larger on tall screens.
class MainMenuLayout : public Component {
public:
    static inline Ref<MainMenuLayout> Instance;
    void Apply();
    const std::vector<Ref<Object>>& VisibleTiles() const { return visibleTiles; }

private:
    void Bind(Binder& b) override;
    void AtCreation() override { if (!Instance) Instance = this; }
    void WhenResized() override { Apply(); }

    void FitContent();
    float ColumnX(int column) const;
    float RowBaseline(int row) const;
    float Spare() const;                                    // height beyond what the tiles were designed for

    Ref<Object> strip, content;
    int columnsPerPage = 6;
    std::vector<float> columnCenters, rowBaselines;
    float columnSpacing = 200, rightPadding = 40;
    float tallScreenRowSpread = 0.35f, maxTallScreenScale = 1.15f, tallScreenExtraForMaxScale = 212;
    float designHeight = 420;                               // of the strip

    std::vector<Ref<Object>> visibleTiles;
    float tileScale = 1;
};
