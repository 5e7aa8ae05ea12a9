#pragma once
#include "kit/text/layout.h"
#include "kit/ui/painted.h"

/// A text on the object's rectangle, drawn as given. Its letters can have an outline and a shadow.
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
    void BuildMesh();
    struct Drawn;
    std::shared_ptr<Drawn> drawn;                   // kept while nothing changes
};
