#pragma once
#include "kit/kit.h"
#include "kit/ui/scroll.h"

/// Lays the tiles out on a strip that scrolls sideways: in pages of two rows, larger on tall screens. When the home first
/// shows, the strip glides from its end to its start, so that a child sees how much there is.
class MainMenuLayout : public Known<MainMenuLayout> {
public:
    void Apply();
    const std::vector<Ref<Object>>& VisibleTiles() const { return visibleTiles; }

    /// Scrolls as little as it takes to show the whole tile.
    void ScrollTo(Ref<Object> tile);
    Ref<Object> played;                                     // the tile of the game from which the child comes back
    void ReplayAutoScroll();                                // the glide of the first time, once more
    /// Of the tiles: larger on tall screens.
    float TileScale() const { return tileScale; }
    /// How far the tiles have been pushed to the left, in canvas units.
    float Scrolled() const { return -content->position.x; }
    bool IsInView(const Object& tile) const;

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenResized() override { Apply(); }
    void EachFrame() override;
    void WhenDisabled() override { Cancel("sway"); }

    void FitContent();
    float ColumnX(int column) const;
    float RowBaseline(int row) const;
    float Spare() const;                                    // height beyond what the tiles were designed for
    float Overflow() const;                                 // of the tiles beyond the strip's right edge, at its start
    Vec3 WithWholeTiles(Vec3 place) const;
    Routine MoreModesHint();
    void SwayOne();
    void SetPlace(float place);                             // 0 is the strip's start, 1 its end

    Ref<Object> strip, content;
    int columnsPerPage = 6;
    std::vector<float> columnCenters, rowBaselines;
    float columnSpacing = 200, rightPadding = 40;
    float tallScreenRowSpread = 0.35f, maxTallScreenScale = 1.15f, tallScreenExtraForMaxScale = 212;
    float designHeight = 420;                               // of the strip

    std::vector<Ref<Object>> visibleTiles;
    float tileScale = 1;
    static inline bool moreModesHintPlayed = false;
};
