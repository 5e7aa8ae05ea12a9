#pragma once
#include "kit/kit.h"

// Small parts that dress what a game shows: each looks at a few objects of its template in every frame, and has the last word.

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

/// A picture in place of a "?". Languages with another question mark keep theirs.
class BlankQuestionMark : public Component {
    void Bind(Binder& b) override { b("art", art); }
    void BeforeDrawing() override;

    Ref<Image> art;
};

/// A badge in the middle of what can be seen of a circle that runs over the edge of the screen.
class CornerNumberInView : public Component {
    void Bind(Binder& b) override { b("circle", circle)("ring", ring); }
    void AtCreation() override { if (!circle) circle = *object->Parent(); }
    void BeforeDrawing() override;

    Ref<Object> circle;
    float ring = 14;                                        // so far from its edge
};

/// Another picture that always looks like the one on this object.
class ItemTileSkin : public Component {
    void Bind(Binder& b) override { b("art", art); }
    void BeforeDrawing() override;

    Ref<Image> art;
};

/// Something with a number that can be asked for it.
class Numbered : public Component {
public:
    virtual int Number() const = 0;
};

/// A number written in letters, where the balloon above would show it in pictures.
class PopBalloonDigits : public Component {
    void Bind(Binder& b) override { b("digitPictures", digitPictures)("number", number); }
    void BeforeDrawing() override;

    Ref<Object> digitPictures;
    Ref<Text> number;
    Ref<Numbered> owner;
    bool decided = false, english = false;                  // english: it shows pictures
};

/// A ribbon as wide as its words. Where that is too wide the words become smaller.
class RibbonAutoWidth : public Component {
    void Bind(Binder& b) override { b("rows", rows)("minWidth", minWidth)("maxWidth", maxWidth)("padding", padding); }
    void BeforeDrawing() override;

    std::vector<Ref<Object>> rows;                          // the first one that shows counts
    float minWidth = 342, maxWidth = 760, padding = 96;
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

/// A tiled picture, of which one tile is as high as its place.
class TiledHeightFill : public Component {
    void WhenEnabled() override { Layout(); }
    void WhenResized() override { Layout(); }
    void Layout();
};

/// A line from one thing to another, and a little beyond.
class UILineBetween : public Component {
    void Bind(Binder& b) override { b("from", from)("to", to)("bottomPad", bottomPad); }
    void BeforeDrawing() override;

    Ref<Object> from, to;
    float bottomPad = 0;
};
