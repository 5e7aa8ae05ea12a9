#pragma once
#include "kit/kit.h"
#include "kit/text/text.h"

// What templates give to texts whose look is not left to whoever writes them.

/// Keeps the colour of the text beside it within a palette, whoever sets it, and gives it a font. Its alpha stays.
class TextColorRemap : public Component {
    void Bind(Binder& b) override { b("pairs", pairs)("fallback", fallback)("font", font); }
    void BeforeDrawing() override;

    std::vector<Color> pairs;                               // from and to, from and to
    Color fallback{0, 0, 0, 0};                             // for all that is not in the palette; when it can be seen
    std::string font;                                       // for languages that have none of their own
};

/// Lifts or sinks letters so that capitals stand around the middle of the text's rectangle, or of another one.
class VisualCentreText : public MeshEffect {
public:
    void Change(MeshBuilder& mesh) override;

private:
    void Bind(Binder& b) override { b("face", face)("faceOffset", faceOffset); }

    Ref<Object> face;
    float faceOffset = 0;                                   // so much of its height further up
};
