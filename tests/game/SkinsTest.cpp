/*
 * Puts small skin components on hand-made parts and checks how they bring text, colour, size and
 * place into line with what they hang on. Put makes a named part and Dress adds the component with
 * its fields, which name other parts by paths relative to the dressed object. The tests then
 * change a sprite, a text or a place, let a frame pass and look again, so they cover the first
 * look as well as the following of later changes.
 */
#include "../kit/Actor.h"
#include "game/gameplay/RibbonAutoWidth.h"
#include "game/modes/number_games/BalloonExplosion.h"
#include "game/toolbox/Pictures.h"
#include "game/toolbox/ScreenShape.h"
#include "game/toolbox/Texts.h"
#include "kit/files/pack.h"
#include "kit/ui/canvas.h"

namespace {

/// Parts of a template, dressed.
struct Dressed : Play {
    // Returns the component, not its object; the part itself is reached through ->object, for
    // instance to hang further parts under it.
    template <class T> T& Put(Object& parent, const char* name, Vec3 place = {}, Vec3 size = {})
    {
        Object& made = parent.AddChild(name);
        made.position = place, made.size = size;
        return made.Add<T>();
    }
    template <class T> void Dress(Object& thing, Binder::Settings fields)
    {
        // The thing is hidden while the component is added and its fields are filled, so that it
        // wakes in Show with all of them in place. The frame afterwards lets it do its work once
        // before anything is checked.
        thing.Hide();
        Binder::SetFields<Component>(thing.Add<T>(), thing, std::move(fields));
        thing.Show();
        Frames(1);
    }
};

}

TEST_CASE("a balloon's number is white, edged in the balloon's colour, and stands where its shape has room")
{
    Dressed dressed;
    auto& balloon = dressed.Put<Image>(dressed.scene, "balloon", {}, {100, 300});
    auto& number = dressed.Put<Text>(*balloon.object, "number", {5, 5});
    number.text = "3", number.color = {1, 0, 0};
    balloon.sprite = {"fill/GREEN"};
    dressed.Dress<BalloonNumberStyle>(*number.object, {});
    CHECK(number.color == Color{});
    CHECK(number.outlineColor == Color{0.561f, 0.251f, 0});
    CHECK(number.object->position == Vec3{5, 5});

    balloon.sprite = {"purpal"};
    // A colour set after dressing is left alone, half transparent as it is; of the two only the
    // outline follows the new sprite.
    number.color = {1, 0, 0, 0.5f};
    dressed.Frames(1);
    CHECK(number.color == Color{1, 0, 0, 0.5f});            // it fades
    CHECK(number.outlineColor == Color{0.443f, 0.008f, 0.98f});

    auto picture = std::make_shared<Picture>();
    // The picture is 50 by 150 and the balloon 100 by 300, hence the scale of 2 that the number
    // takes on.
    picture->size = {50, 150};
    balloon.sprite = {"pop/Balloon_12", picture};           // the third shape again, twice as large as drawn
    dressed.Frames(1);
    CHECK(number.outlineColor == Color{143 / 255.0f, 43 / 255.0f, 0});
    CHECK(number.object->position == Vec3{0, 24});
    CHECK(number.object->scale.x == doctest::Approx(2));
    number.text = "20 000 000 000 000";
    dressed.Frames(1);
    // A number that is too wide shrinks in proportion: its own width times its scale comes out at
    // 2 * 2 * 86 = 344.
    CHECK(number.object->scale.x == doctest::Approx(2 * 2 * 86 / number.PreferredWidth()));
}

TEST_CASE("a question mark becomes a picture; that of Arabic stays")
{
    Dressed dressed;
    auto& art = dressed.Put<Image>(dressed.scene, "art");
    auto& text = dressed.Put<Text>(dressed.scene, "text");
    // The blanks around the mark don't count.
    text.text = " ? ";
    dressed.Dress<BlankQuestionMark>(*text.object, {{"art", "../art"}});
    CHECK((art.IsEnabled() && !text.IsEnabled()));
    // Only a single plain mark is replaced; two of them, or no text at all, stay text. The first
    // of these also shows that the picture gives way again when the text changes.
    for (auto other : {"؟", "7", "??", ""}) {
        text.text = other;
        dressed.Frames(1);
        CHECK((!art.IsEnabled() && text.IsEnabled()));
    }
}

TEST_CASE("a ribbon is as wide as its words, and words that are too long shrink, mirrored or not")
{
    Dressed dressed;
    auto& ribbon = dressed.Put<Image>(dressed.scene, "ribbon", {}, {500, 120});
    auto& hidden = dressed.Put<Text>(*ribbon.object, "hidden");
    auto& words = dressed.Put<Text>(*ribbon.object, "words");
    hidden.object->Hide();
    // A scale of -1 is how mirrored words look here; fitting may change its size but must keep its
    // sign.
    words.text = "Hi", words.wraps = false, words.object->scale = {-1, 1, 1};
    dressed.Dress<RibbonAutoWidth>(*ribbon.object, {{"rows", "hidden; words"}});
    // The width of 500 given above is replaced, the height of 120 is kept.
    CHECK(ribbon.object->size == Vec3{342, 120});
    CHECK(words.object->scale == Vec3{-1, 1, 1});
    words.text = "Longer than any ribbon that has ever hung over this garden, wherever you look";
    dressed.Frames(1);
    // The ribbon ends at 760, and 96 of that is kept free beside the words. Words 1424 wide, for
    // example, would get 760 / (1424 + 96) = 0.5, and -0.5 when mirrored.
    float scale = 760 / (words.PreferredWidth() + 96);
    CHECK(ribbon.object->size.x == 760);
    CHECK(words.object->scale.x == doctest::Approx(-scale));
}

TEST_CASE("a badge stays in the part of its circle that can be seen")
{
    Dressed dressed;
    Object& canvas = *dressed.Put<Canvas>(dressed.scene, "canvas").object;
    // The canvas gets a frame before its width is read, as the edge is reckoned from it.
    dressed.Frames(1);
    float edge = canvas.FullSize().x / 2;
    Object& circle = canvas.AddChild("circle");
    circle.size = {200, 200};
    Object& badge = circle.AddChild("badge");
    dressed.Dress<CornerNumberInView>(badge, {});
    CHECK(badge.position == Vec3{0, 0});
    circle.position = {edge};                               // half of it is beyond the right edge
    dressed.Frames(1);
    CHECK(badge.position.x == doctest::Approx(-43));
    circle.position = {-edge};                              // beyond the left one it stays where it was
    dressed.Frames(1);
    CHECK(badge.position.x == doctest::Approx(-43));
}

TEST_CASE("a label follows its text in the size of the design; a line joins two things; a tile fills the height")
{
    Dressed dressed;
    auto& source = dressed.Put<Text>(dressed.scene, "source");
    auto& label = dressed.Put<Text>(dressed.scene, "label");
    source.text = "Count", source.size = 55, source.color.a = 0.5f;
    // Words and opacity come from the source, which is switched off, and the red from designColor;
    // the size of 55 becomes 47 on the label.
    dressed.Dress<TextTileSkin>(*label.object, {{"source", "../source"}, {"label", "."}, {"designColor", "#ff0000"}});
    CHECK(!source.IsEnabled());
    CHECK((label.text == "Count" && label.size == 47 && label.color == Color{1, 0, 0, 0.5f}));

    dressed.Put<Image>(dressed.scene, "hook", {0, 100}), dressed.Put<Image>(dressed.scene, "fish", {100, 100});
    auto& line = dressed.Put<Image>(dressed.scene, "line", {}, {4, 10});
    dressed.Dress<UILineBetween>(*line.object, {{"from", "../hook"}, {"to", "../fish"}, {"bottomPad", "20"}});
    CHECK(line.object->size == Vec3{4, 120});
    CHECK(line.object->rotation.z == doctest::Approx(90));
    CHECK(line.object->LocalPosition().x == doctest::Approx(120));

    auto& fence = dressed.Put<Image>(dressed.scene, "fence", {}, {900, 300});
    auto picture = std::make_shared<Picture>();
    picture->size = {50, 150};
    fence.sprite = {"fence", picture};
    // 300 of height over a picture 150 high gives pieces twice as large; the width is filled by
    // repeating them, not by stretching.
    dressed.Dress<TiledHeightFill>(*fence.object, {});
    CHECK((fence.kind == Image::Kind::Tiled && fence.pieceScale == 2));
}

TEST_CASE("where a balloon shows its number in pictures, letters take their place")
{
    Dressed dressed;
    Object& balloon = dressed.scene.AddChild("balloon");
    dressed.Dress<BalloonExplosion>(balloon, {{"Float", "."}});
    // Set before the skin is put on, which reads the number from the balloon above it.
    balloon.Get<BalloonExplosion>()->BalloonNumber = 7;
    auto& digit = dressed.Put<Image>(*dressed.Put<Image>(balloon, "pictures").object, "digit");
    auto& number = dressed.Put<Text>(balloon, "number");
    // Hidden on purpose: the skin has to show the number itself, and to switch off the digit
    // although its field names only the parent of it.
    number.object->Hide();
    dressed.Dress<PopBalloonDigits>(*dressed.Put<Image>(balloon, "skin").object, {{"digitPictures", "../pictures"}, {"number", "../number"}});
    CHECK(!digit.IsEnabled());
    CHECK((number.text == "7" && number.object->IsShown()));
}
