#pragma once
#include "kit/text/layout.h"
#include "kit/ui/painted.h"

/// A text on the object's rectangle, drawn as given. Its letters can have an outline and a shadow.
/// Its mesh has four corners for each letter that is seen, in the order of its layout: first the shadows' and outlines',
/// last those of the letters themselves. Where something shows through, letters that overlap are one.
class Text : public Painted, public TextSetting {
public:
    std::string text;
    float outline = 0;                              // width on each side, in canvas units
    Color outlineColor{0, 0, 0};
    Vec3 shadow;                                    // how far it falls; none: no shadow
    Color shadowColor{0, 0, 0, 0.4f};
    float shadowSoftness = 0;

    /// Where its letters stand now.
    const TextLayout& Layout();
    float PreferredWidth() const { return TextLayout::PreferredWidth(text, *this); }
    float PreferredHeight() const { return TextLayout::PreferredHeight(text, *this, object->FullSize().x); }

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override;

private:
    struct Drawn;
    std::shared_ptr<Drawn> drawn;                   // kept while nothing changes
};

/// Draws the text beside it once more behind it, with all that effects before this one have added: in one colour,
/// wider all round, or elsewhere.
class TextEffect : public Component {
public:
    Color color{0, 0, 0, 0.5f};
    virtual float Width() const { return 0; }
    virtual Vec3 Offset() const { return {}; }
    virtual float Softness() const { return 0; }

    void Bind(Binder& b) override;
};

class Outline : public TextEffect {
public:
    float width = 2;                                // in canvas units

    Outline() { color.a = 1; }
    float Width() const override { return width; }
    void Bind(Binder& b) override;
};

class Shadow : public TextEffect {
public:
    Vec3 offset{0, -3};
    float softness = 0;

    Vec3 Offset() const override { return offset; }
    float Softness() const override { return softness; }
    void Bind(Binder& b) override;
};
