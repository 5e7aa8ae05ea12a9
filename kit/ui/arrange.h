#pragma once
#include "kit/scene/component.h"
#include "kit/text/layout.h"

/// What places or sizes objects by others. All of it runs twice a frame: before and after the components' last step.
class Arranging : public Component {
public:
    /// At once, for code that wants to read places and sizes in the same frame.
    static void ArrangeAll();

protected:
    void WhenEnabled() override;
    virtual void Measure() {}                       // from the innermost outwards
    virtual void Place() {}                         // from the outermost inwards
};

/// Puts the children that show in a row, a column or a grid. Switched off it leaves them where they are.
class LayoutGroup : public Arranging {
public:
    enum class Kind { Row, Column, Grid };
    Kind kind = Kind::Row;
    Vec3 spacing;                                   // may be negative
    std::array<float, 4> padding{};                 // left, bottom, right, top
    TextAlign align = TextAlign::UpperLeft;         // of all of them together
    int columns = 0;                                // of a grid; 0: as many as there is room for
    Vec3 cell{100, 100};                            // of a grid

    /// The room that it wants.
    Vec3 Preferred() const;
    void Bind(Binder& b) override;

private:
    void Place() override;
    struct Table;
    Table Lay() const;
};
constexpr auto Names(LayoutGroup::Kind) { return std::array{"row", "column", "grid"}; }

/// Makes its object as large as the text or the group on it wants.
class ContentFitter : public Arranging {
public:
    bool width = false, height = true;
    void Bind(Binder& b) override;

private:
    void Measure() override;
};

/// Keeps its object's shape.
class AspectFitter : public Arranging {
public:
    enum class Mode { HeightFollows, WidthFollows, FitsInParent, CoversParent };
    Mode mode = Mode::FitsInParent;
    float ratio = 1;                                // width by height
    void Bind(Binder& b) override;

private:
    void Place() override;
};
constexpr auto Names(AspectFitter::Mode) { return std::array{"height follows", "width follows", "fits in parent", "covers parent"}; }
