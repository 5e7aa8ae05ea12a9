/*
 * Checks that texts fit their places in the languages of the game and look as before when the
 * language changes back. Shown opens one real screen over the home, and its Looks writes down the
 * state of the texts so that two moments can be compared as strings. The other tests build a
 * single text by hand and call TextFit::Fit on it, or try the parts beside it: colours, fonts,
 * centring, digits and plates. Several call the fitting more than once, since it must start from
 * the design and not from its own last result.
 */
#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/frame/StackManager.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextFit.h"
#include "game/toolbox/Texts.h"
#include "game/localisation/TextPlate.h"
#include "game/localisation/Words.h"
#include "kit/draw/painter.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include "kit/ui/scroll.h"
#include <set>
#include <sstream>

/// A screen over the home.
struct Shown {
    // These are destroyed from the last to the first: the world goes before atEnd, and the data go
    // last.
    OwnData data;
    NoOtherErrors atEnd;
    World world;
    Ref<Object> screen;

    explicit Shown(const std::string& name)
    {
        // Source and preference have to be set before the scene loads, so that the home starts
        // with the packs at hand and without the characters' introduction.
        Delivery::source = ASSETS "/../packs";
        Prefs::Set("IsShowCharIntroOnLaunch", 0);
        world.LoadScene("Scenes/Main");
        world.Play(1);
        screen = StackManager::Instance->SpawnUIScreen(name);
        world.Play(2);
    }
    void Speak(const std::string& language) { LocaleManager::Instance->ChangeLocale(language), world.Play(1); }
    /// Where each text stands and how it is written.
    std::string Looks() const
    {
        std::ostringstream all;
        for (auto& text : screen->FindAll<Text>()) {
            auto space = text->object->ToWorld();
            // Compares in steps of a fiftieth, so that tiny differences in reckoning don't matter:
            // 10 and 10.004 both give 500.
            auto rounded = [](float x) { return std::lround(x * 50); };
            all << text->object->name << ' ' << rounded(space.origin.x) << ' ' << rounded(space.origin.y) << ' '
                << rounded(space.x.x) << ' ' << text->text << ' '
                << text->language << ' ' << text->size << ' ' << text->wraps << ' ' << int(text->align) << ' '
                    << rounded(text->object->FullSize().x) << '\n';
        }
        return all.str();
    }
};

TEST_CASE("there and back through languages written from right to left, every text is as it was")
{
    for (std::string name : {"AddUpdateUserDetail", "QuitConformPopup"}) {
        CAPTURE(name);
        Shown shown(name);
        auto before = shown.Looks();
        shown.Speak("AR");
        // Makes sure that the language changed something at all; otherwise the comparison at the
        // end would prove nothing.
        CHECK(shown.Looks() != before);
        // The language changes while the screen is hidden, so the texts have to catch up when it
        // is shown again.
        shown.screen->Hide(), shown.Speak("UR"), shown.screen->Show(), shown.world.Play(1);
        shown.screen->Hide(), shown.Speak("EN"), shown.screen->Show(), shown.world.Play(2);
        CHECK(shown.Looks() == before);
    }
}

TEST_CASE("short words beside long ones are written as large as those, and large again when the language changes back")
{
    Shown shown("HideMainScreenButtons");
    auto before = shown.Looks();
    // A set keeps equal sizes once, so a single entry means that the three labels are written
    // alike.
    auto sizes = [&] {
        std::set<float> found;
        for (auto option : {"Shop", "Story", "Room"}) found.insert(shown.screen->Get<Text>(std::string("Panel/") + option + "/RedesignLabel")->size);
        return found;
    };
    float usual = *sizes().begin();
    for (auto language : {"TA", "DE"}) {
        CAPTURE(language);
        shown.Speak(language);
        CHECK(sizes().size() == 1);
        CHECK(*sizes().begin() < usual);
    }
    shown.Speak("EN");
    CHECK(shown.Looks() == before);
}

TEST_CASE("in every language texts stay on their buttons and ribbons, and can be read")
{
    Shown shown("QuitConformPopup");
    for (auto& locale : LocaleManager::Instance->locales) {
        shown.Speak(locale.languageLocale);
        for (auto name : {"Title", "Question", "Yes/Label", "No/Label"}) {
            INFO(locale.languageLocale << " " << name);
            // The title lies inside the ribbon, the others directly in the panel. The std::string
            // makes this a comparison of letters and not of pointers.
            auto text = shown.screen->FindNamed("Panel")->Get<Text>(name == std::string("Title") ? "Ribbon/Title" : name);
            auto ink = text->Layout().Ink();
            auto room = text->Area();
            CHECK(ink.width <= room.width + 2);
            // The ink is measured from the middle of the text's place, with 2 to spare: in a room
            // 60 high it has to lie between -32 and 32.
            CHECK(ink.y >= -room.height / 2 - 2);
            CHECK(ink.y + ink.height <= room.height / 2 + 2);
            CHECK(text->size >= 22);
        }
    }
}

TEST_CASE("a text makes room for what lies over its button")
{
    OwnData data;
    Play play;
    play.scene.AddChild("Languages").Add<LocaleManager>();
    auto draw = [&](Object& parent, const char* sprite, Vec3 place, Vec3 size) -> Object& {
        Object& object = parent.AddChild(sprite);
        object.position = place, object.size = size;
        Component& image = object.Add<Image>();
        Binder::SetFields(image, object, {{"sprite", sprite}});
        return object;
    };
    Object& button = draw(play.scene, "ui/wide_green", {}, {400, 100});
    Object& label = button.AddChild("Label");
    label.size = {360, 70};
    auto& text = label.Add<Text>();
    text.text = "Go on, go on", text.size = 44, text.wraps = false;
    // Fits anew and then gives the left end of the ink as seen from the middle of the button, so
    // it shows a moved label as well as a smaller text.
    auto leftEdge = [&] {
        TextFit::Fit(text);
        return label.position.x + text.Layout().Ink().x;
    };
    float alone = leftEdge();
    // The icon reaches from -185 to -75. The text alone began left of -80, so it has to move or
    // shrink to keep clear.
    Object& icon = draw(button, "ui/button_blank", {-130, 0}, {110, 110});
    CHECK(alone < -80);
    CHECK(leftEdge() > -80);
    CHECK(text.size > 20);
    // The test runs from its beginning for each of these cases. In each the icon no longer counts,
    // and the text must return to exactly where it stood alone.
    SUBCASE("but not for what cannot be seen") { icon.alpha = 0; }
    SUBCASE("nor for another button") { icon.Add<Button>(), label.Add<Button>(); }
    // Added after the icon and as large as the button, so it is drawn over the icon and covers it.
    SUBCASE("nor for what lies under something else") { draw(button, "ui/wide_green", {}, {400, 100}); }
    CHECK(leftEdge() == doctest::Approx(alone));
}

TEST_CASE("a text in a list may grow downwards")
{
    OwnData data;
    Play play;
    play.scene.AddChild("Languages").Add<LocaleManager>();
    Object& list = play.scene.AddChild("List");
    Object& line = list.AddChild("Line");
    line.size = {300, 40};
    auto& text = line.Add<Text>();
    text.text = "One and two and three and four and five and six and seven", text.size = 30;
    // Outside a scroll view the line's height of 40 is all there is, so the words have to shrink.
    TextFit::Fit(text);
    CHECK(text.size < 30);
    auto& scroll = list.Add<ScrollView>();
    // The list serves as its own content, which is enough to make its line part of something that
    // scrolls.
    scroll.content = &list;
    TextFit::Fit(text);
    // Back at 30 after having been smaller: the fitting remembers the size of the design.
    CHECK(text.size == 30);
    scroll.vertical = false;                                // one that only moves sideways has no room below
    TextFit::Fit(text);
    CHECK(text.size < 30);
}

TEST_CASE("words that slide out of a list's window stay as they are")
{
    OwnData data;
    Play play;
    play.scene.AddChild("Languages").Add<LocaleManager>();
    Object& window = play.scene.AddChild("Window");
    window.size = {600, 200};
    window.Add<Image>();
    Object& content = window.AddChild("Content");
    window.Add<ScrollView>().content = &content;
    window.Get<ScrollView>()->vertical = false;
    Object& line = content.AddChild("Line");
    line.size = {300, 60};
    auto& text = line.Add<Text>();
    text.text = "One and two and three", text.size = 30;
    // Gives all that the fitting may change, so that two places of the content can be compared at
    // once.
    auto look = [&](float place) {
        content.position.x = place;
        TextFit::Fit(text);
        return std::tuple(text.size, line.position.x, line.size.x);
    };
    // The window ends 300 from its middle. At 220 the line reaches from 70 to 370 and so hangs 70
    // over the edge, yet it must be fitted just as at 0, or words would change while they are
    // being scrolled.
    CHECK(look(0) == look(220));
}

TEST_CASE("colours keep to the palette")
{
    Play play;
    auto& text = play.lion.Add<Text>();
    Component& palette = play.lion.Add<TextColorRemap>();
    Binder::SetFields(palette, play.lion, {{"pairs", "#ff0000; #0000ff"}, {"fallback", "#333333"}});
    // A red that is slightly off still counts as the red of the pair; blue is a target already and
    // stays; green is in no pair and takes the fallback, where 0x33 is 51 / 255 = 0.2. The opacity
    // is kept in all three.
    struct { Color from, to; } cases[] = {{{0.99f, 0.01f, 0, 0.5f}, {0, 0, 1, 0.5f}}, {{0, 0, 1}, {0, 0, 1}},
        {{0, 1, 0, 0.5f}, {0.2f, 0.2f, 0.2f, 0.5f}}};
    for (auto& [from, to] : cases) {
        text.color = from;
        play.Frames(1);
        CHECK(text.color == to);
    }
}

TEST_CASE("a font is for languages that have none of their own")
{
    OwnData data;
    Play play;
    auto& languages = play.scene.AddChild("Languages").Add<LocaleManager>();
    auto& text = play.lion.Add<Text>();
    text.text = "H";
    // The frame lets a change of font or language take effect before the first letter is asked for
    // its face.
    auto face = [&] { return play.Frames(1), text.Layout().letters[0].face->name; };
    auto usual = face();
    Component& look = play.lion.Add<TextColorRemap>();
    Binder::SetFields(look, play.lion, {{"font", "Fredoka"}});
    CHECK(face() == "Fredoka");
    languages.ChangeLocale("ZHsi");
    CHECK(face() == usual);
}

TEST_CASE("capitals stand in the middle")
{
    Play play;
    play.lion.size = {300, 100};
    auto& text = play.lion.Add<Text>();
    text.text = "H", text.size = 60;
    auto ink = text.Layout().Ink();
    MeshBuilder mesh;
    // One corner is enough: it starts at zero, so its y afterwards is the shift itself. Ink from
    // -10 with a height of 40 has its middle at 10 and needs a shift of -10.
    mesh.corners.resize(1);
    play.lion.Add<VisualCentreText>().Change(mesh);
    CHECK(mesh.corners[0].place.y + ink.y + ink.height / 2 == doctest::Approx(0).epsilon(0.01));
}

TEST_CASE("numbers in a language's own digits find room where plain ones do")
{
    Shown shown("QuitConformPopup");
    Text& text = shown.screen->AddChild("Number").Add<Text>();
    text.size = 100, text.wraps = false;
    // Writes first and measures afterwards, so it also leaves the text in that state for the
    // checks of its size.
    auto ink = [&](bool own) { return WriteNumber(text, 1234567890, own), text.Layout().Ink(); };
    auto plain = ink(false);
    for (auto& locale : LocaleManager::Instance->locales) {
        shown.Speak(locale.languageLocale);
        INFO(locale.languageLocale);
        // Written twice, because a second writing must not shrink what has been shrunk already.
        for (int again = 0; again < 2; ++again) {
            auto own = ink(true);
            CHECK(own.width <= 1.25f * plain.width);
            CHECK(own.height <= 1.25f * plain.height);
            CHECK(text.size >= 60);
        }
        // Plain digits bring back the full 100, in whatever language the game stands.
        ink(false);
        CHECK(text.size == 100);
    }
}

TEST_CASE("on a card Thai digits are nearly as high as plain ones")
{
    Shown shown("QuitConformPopup");
    auto& card = shown.screen->AddChild("Number");
    card.size = {98, 96};
    Text& text = card.Add<Text>();
    text.bestFit = text.byInk = true, text.maxSize = 88, text.wraps = false;
    auto heights = [&](bool own) {
        // Adds up the heights of the digits 1 to 9, so that a single high or low one doesn't
        // decide.
        float sum = 0;
        for (int digit = 1; digit < 10; ++digit) WriteNumber(text, digit, own), sum += text.Layout().Ink().height;
        return sum;
    };
    // Measured before the language changes; at the end plain digits must reach precisely this
    // again, with Thai still on.
    float plain = heights(false);
    shown.Speak("TH");
    CHECK(heights(true) > 0.8f * plain);
    CHECK(heights(false) == plain);
}

TEST_CASE("no word is left alone below a long line")
{
    OwnData data;
    Play play;
    play.scene.AddChild("Languages").Add<LocaleManager>();
    Object& place = play.scene.AddChild("Place");
    place.size = {400, 90};
    auto& text = place.Add<Text>();
    text.text = "Do you know another child who likes numbers", text.size = 30;
    auto widths = [&] { auto lines = text.Layout().lines; return std::pair(lines.front().width, lines.back().width); };
    // Just wide enough for all the words but the last, which therefore falls alone onto a second
    // line. The REQUIRE makes sure that the test really starts from there.
    place.size.x = TextLayout::PreferredWidth("Do you know another child who likes", text) + 30;
    REQUIRE(text.Layout().lines.size() == 2);
    CHECK(widths().second < 0.3f * widths().first);
    // The second round shows that fitting again what is fitted changes nothing.
    for (int again = 0; again < 2; ++again) {
        TextFit::Fit(text);
        CHECK(text.Layout().lines.size() == 2);
        // The words are shared out by narrowing the lines, and so the size stays 30 and the place
        // isn't moved.
        CHECK(widths().second > 0.5f * widths().first);
        CHECK(text.size == 30);
        CHECK(place.position == Vec3{});
    }
}

TEST_CASE("on a picture with several fields each text keeps to its own")
{
    Play play;
    auto& object = play.scene.AddChild("Plate");
    object.size = {320, 320};
    auto& image = object.Add<Image>();
    TextPlate plate{{0, 0, 1, 1}, {}, {}, {{0, 0, 0.5f, 1}, {0.5f, 0, 0.5f, 1}}};
    // The map has 32 rows of 32 letters: the left half belongs to the first field, a, and the
    // right half to the second, b.
    for (int row = 0; row < 32; ++row) plate.map += std::string(16, 'a') + std::string(16, 'b');
    struct Case { float x, width, height, expectedX, expectedWidth; };
    // The picture is 320 wide around 0, so the fields meet at 0. The first text, from -150 to -50,
    // lies in the left one. The second, from -30 to 120, has 30 on the left and 120 on the right
    // and gets the right one. The third stands in the same place but needs a height of 100 instead
    // of 40, and is given the whole width.
    for (auto [x, width, height, expectedX, expectedWidth] : {Case{-150, 100, 40, -160, 160}, Case{-30, 150, 40, 0, 160},
        Case{-30, 150, 100, -160, 320}}) {
        CAPTURE(x);
        CAPTURE(height);
        auto free = plate.FreeFor(image, {x, -10, width, 20}, height);
        CHECK(free.x == doctest::Approx(expectedX));
        CHECK(free.width == doctest::Approx(expectedWidth));
    }
}
