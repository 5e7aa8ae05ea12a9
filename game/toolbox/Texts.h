#pragma once
#include "kit/text/text.h"

class BalloonExplosion;

// For templates: how texts look, whoever writes them.

/// White numbers on a balloon, with an edge in the darkest tone of its rubber. On the shaped balloons, "balloon_1" to "balloon_9",
/// they also stand where that shape has room for them.
class BalloonNumberStyle : public Component {
    void Bind(Binder& b) override { b("balloon", balloon)("outlineSize", outlineSize)("blue", blue)("purple", purple)("red", red)("orange", orange); }
    void AtCreation() override;
    void BeforeDrawing() override;
    void Place(float raise, float width);

    Ref<Image> balloon;                                     // unless named, that of the parent
    Ref<Text> text;
    float outlineSize = 4;
    Color blue{0, 0.392f, 0.722f}, purple{0.443f, 0.008f, 0.98f}, red{0.529f, 0.055f, 0}, orange{0.561f, 0.251f, 0};       // orange for all others
};

/// A number written in letters, where the balloon above would show it in pictures.
class PopBalloonDigits : public Component {
    void Bind(Binder& b) override { b("digitPictures", digitPictures)("number", number); }
    void BeforeDrawing() override;

    Ref<Object> digitPictures;
    Ref<Text> number;
    Ref<BalloonExplosion> owner;
    bool decided = false, english = false;                  // english: it shows pictures
};

/// A picture in place of a "?". Languages with another question mark keep theirs.
class BlankQuestionMark : public Component {
    void Bind(Binder& b) override { b("art", art); }
    void BeforeDrawing() override;

    Ref<Image> art;
};

/// Words that follow a text, in the look of the design.
class TextTileSkin : public Component {
    void Bind(Binder& b) override;
    void BeforeDrawing() override;

    Ref<Text> source, label;
    std::string originalFont, designFont;                   // another font of the source is that of its language, and stays
    float originalSize = 70, designSize = 60;               // the one stands for the other
    Color designColor;
};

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

/// Tells how many frames a second the device manages.
class MobileUtilsScript : public Component {
    void Bind(Binder& b) override { b("frequency", frequency)("fpxtext", fpxtext); }
    void AtCreation() override { Run(Count()); }
    Routine Count();

    float frequency = 0.1f;
    Ref<Text> fpxtext;
};
