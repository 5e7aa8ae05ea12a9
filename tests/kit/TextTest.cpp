#include "Actor.h"
#include "OwnData.h"
#include "kit/draw/window.h"
#include "kit/files/pack.h"
#include "kit/text/rtl.h"
#include "kit/ui/canvas.h"
#include <unicode/uvernum.h>

static TextSetting Setting(float size, const char* language = "EN")
{
    TextSetting setting;
    setting.size = size, setting.language = language;
    return setting;
}

/// As the game hands over what is written from right to left.
static std::string AsShown(const char* text, Digits digits = Digits::Arabic) { return ToUtf8(TurnRound(JoinLetters(ToUtf32(text), digits))); }

static std::string Glyphs(const TextLayout& layout)
{
    std::string all;
    for (auto& letter : layout.letters) all += letter.face->name + std::to_string(letter.glyph) + ' ';
    return all;
}

// ---- lines

TEST_CASE("a paragraph breaks between words, and knows where its lines begin in the source")
{
    std::string text = "Count <b>all the</b> apples";
    float room = TextLayout::PreferredWidth("Count <b>all the</b>", Setting(40)) + 1;
    TextLayout layout(text, Setting(40), {room, 200});
    REQUIRE(layout.lines.size() == 2);
    CHECK(text.substr(layout.lines[1].first) == "apples");
    CHECK(layout.lines[0].top == doctest::Approx(layout.height / 2));
    CHECK(layout.width <= room);
    CHECK(TextLayout::PreferredHeight(text, Setting(40), room) == layout.height);
    CHECK(TextLayout::PreferredWidth(text, Setting(80)) == doctest::Approx(2 * TextLayout::PreferredWidth(text, Setting(40))));
}

TEST_CASE("a word that finds no room on any line is split, and no other")
{
    TextLayout layout("a Hippopotamus", Setting(40), {100, 400});
    REQUIRE(layout.lines.size() > 2);
    CHECK(layout.lines[1].first == 2);
    for (auto& line : layout.lines) CHECK(line.width <= 100.1f);
}

TEST_CASE("each script breaks where its readers expect it")
{
    struct { const char *language; std::string first, rest, wrong; } cases[] = {        // wrong: what would find room, too
        {"TH", "หนูนับแอปเปิล", "ห้าลูกได้ไหม", "ห้"},                  // between words, without blanks
        {"KO", "우리 ", "친구들과 놀아요", "친"},                          // words stay whole
        {"JA", "りんごを", "数える。", U_ICU_VERSION_MAJOR_NUM > 70 ? "数える" : ""},      // what belongs together stays so, its full stop, too
        {"EN", "one\n", "\ntwo", ""}};
    for (auto& [language, first, rest, wrong] : cases) {
        INFO(first << rest);
        float room = TextLayout::PreferredWidth(first + wrong, Setting(40, language)) + 1;
        TextLayout layout(first + rest, Setting(40, language), {room, 400});
        CHECK(layout.lines[1].first == first.size());
        CHECK(layout.width <= room);
    }
}

TEST_CASE("the letters of a Greek word come from one face, whatever others have for sums")
{
    TextLayout layout("Δύο μήλα π", Setting(40, "EL"), {600, 100});
    for (auto& letter : layout.letters)
        if (letter.face->Ink(letter.glyph).width > 0) CHECK(letter.face == layout.letters[0].face);
}

TEST_CASE("best fit takes the largest size that finds room, and splits no word")
{
    auto setting = Setting(30);
    setting.bestFit = true, setting.minSize = 10, setting.maxSize = 60;
    TextLayout wide("Hippopotamus", setting, {1000, 1000}), narrow("Hippopotamus", setting, {150, 1000});
    CHECK(wide.size == 60);
    CHECK(narrow.size < 40);
    CHECK(narrow.lines.size() == 1);
    CHECK(narrow.width <= 150);
    setting.size = narrow.size + 1, setting.bestFit = false, setting.wraps = false;
    CHECK(TextLayout("Hippopotamus", setting, {150, 1000}).width > 150);
}

TEST_CASE("lines stand where the text is aligned, and what finds no room can be left out")
{
    auto setting = Setting(20);
    setting.align = TextAlign::UpperRight, setting.cuts = true;
    TextLayout layout("one\ntwo\nthree", setting, {300, 50});
    CHECK(layout.lines.size() == 2);
    CHECK(layout.lines[0].top == 25);
    CHECK(layout.lines[1].left + layout.lines[1].width == doctest::Approx(150));

    setting.byInk = true;
    Rect ink = TextLayout("one", setting, {300, 50}).Ink();
    CHECK(ink.x + ink.width == doctest::Approx(150));
    CHECK(ink.y + ink.height == doctest::Approx(25));
}

// ---- tags

TEST_CASE("tags colour and size what they enclose; what only looks like one is text")
{
    TextLayout layout("a<color=#ff0000>b<size=60>c</size></color>d <e> 1<2", Setting(30), {1000, 100});
    REQUIRE(layout.letters.size() == 12);
    CHECK(!layout.letters[0].hasColor);
    CHECK(layout.letters[1].color.r == 1);
    CHECK(layout.letters[2].size == 60);
    CHECK(!layout.letters[3].hasColor);
    CHECK(layout.letters[3].size == 30);
}

TEST_CASE("a blank line of a size of its own opens a gap of that height")
{
    float high = TextLayout::PreferredHeight("a\nb", Setting(30), 500),
        gap = TextLayout::PreferredHeight("a\n<size=1> </size><size=7>\n</size>b", Setting(30), 500);
    CHECK(gap - high == doctest::Approx(high / 2 * 7 / 30));
}

// ---- from right to left

TEST_CASE("Arabic comes joined and turned round, and turning it again brings it back")
{
    auto joined = JoinLetters(U"لا 12 بيت", Digits::Arabic);
    auto shown = TurnRound(joined);
    CHECK(TurnRound(shown) == joined);
    CHECK(shown.find(U"\x661\x662") != shown.npos);                 // numbers stay readable
    CHECK(shown.back() == 0xfefb);                                  // the first letters, as one, stand at the right
    CHECK(JoinLetters(U"4567 😀", Digits::Urdu) == U"\xa001\x6f5\x666\xa002 😀");
}

TEST_CASE("signs stand where readers from the right expect them, and words from the left keep their order")
{
    struct { const char32_t *read, *shown; } cases[] = {
        {U"אב Pombo.", U".Pombo בא"}, {U"אב 12!", U"!12 בא"}, {U"אב (Pombo)", U"(Pombo) בא"}, {U"(אב) 3.5", U"3.5 (בא)"},
        {U"אב Pombo & Friends גד", U"דג Pombo & Friends בא"}, {U"אב \xa001\xa002 \xa001", U"\xa001 \xa001\xa002 בא"}};
    for (auto& [read, shown] : cases) CHECK(ToUtf8(TurnRound(read)) == ToUtf8(shown));

    auto text = AsShown("مرحبا Pombo Lion");
    float room = TextLayout::PreferredWidth(AsShown("مرحبا Pombo"), Setting(40, "AR"));
    TextLayout layout(text, Setting(40, "AR"), {room + 1, 200});
    REQUIRE(layout.lines.size() == 2);
    CHECK(layout.PenAt(text.find("Pombo")).y > layout.PenAt(text.find("Lion")).y);
}

TEST_CASE("a text in display order looks like the one that it was made of")
{
    struct { const char *language, *text; } cases[] = {
        {"AR", "مرحبًا يا بومبو، هل نعدّ التفاح؟"}, {"FA", "می‌خواهی سیب‌ها را بشماریم؟"}, {"UR", "کیا ہم سیب گنیں؟"}, {"IW", "שלום פומבו"}};
    for (auto& [language, text] : cases) {
        INFO(std::string(text));
        std::string shown = AsShown(text);
        TextLayout whole(shown, Setting(40, language), {2000, 100});
        CHECK(whole.letters.front().source < whole.letters.back().source);          // what stands first in it stands left
        if (std::string_view(language) == "IW") continue;                           // Hebrew has no joined letters to be known by
        CHECK(Glyphs(whole) == Glyphs(TextLayout(text, Setting(40, language), {2000, 100})));

        TextLayout lines(shown, Setting(40, language), {whole.width * 0.7f, 400}), read(text, Setting(40, language), {whole.width * 0.7f, 400});
        REQUIRE(lines.lines.size() == 2);
        CHECK(lines.lines[0].first > lines.lines[1].first);         // the upper line has the end of it, where reading begins
        CHECK(read.lines[0].first < read.lines[1].first);
        CHECK(Glyphs(lines) == Glyphs(read));
    }
}

TEST_CASE("marks stand at their letter, also in a text that was turned round")
{
    TextLayout shown(AsShown("שׁ"), Setting(40, "IW"), {600, 100});
    auto& read = Fonts::For(U'ש', "IW")->Shape(U"שׁ", true, "IW");
    REQUIRE(shown.letters.size() == 2);
    CHECK(read[0].x > 0.1f);                                        // over its right arm
    CHECK(shown.letters[0].pen.x - shown.letters[1].pen.x == doctest::Approx(40 * read[0].x));
}

TEST_CASE("words of another direction keep their order within a line")
{
    std::string text = "قال Pombo Lion مرحبا";
    TextLayout layout(text, Setting(40, "AR"), {2000, 100});
    auto at = [&](const char* word) { return layout.PenAt(text.find(word)).x; };
    CHECK(at("مرحبا") < at("Pombo"));
    CHECK(at("Pombo") < at("Lion"));
    CHECK(at("Lion") < at("قال"));
}

// ---- carets

TEST_CASE("the caret follows what is typed, blanks too, whichever way")
{
    auto setting = Setting(40);
    setting.align = TextAlign::MiddleLeft;
    auto end = [&](std::string text) { return TextLayout(text, setting, {600, 100}).PenAt(text.size()).x; };
    CHECK(end("") == doctest::Approx(-300));
    CHECK(end("To") > end("T"));
    CHECK(end("To ") > end("To"));
    setting.align = TextAlign::MiddleRight;
    CHECK(end("سي") < end("س"));
    CHECK(end("سي ") < end("سي"));
    CHECK(end("יע") < end("י"));
}

// ---- drawn

/// A text in the middle of a black screen on which a pixel is two units.
struct Shown {
    Play play;
    Object& canvas = play.scene.AddChild("Canvas");
    Object& object = canvas.AddChild("text");
    Text& text = object.Add<Text>();

    Shown()
    {
        Screen::Resize(568, 320);
        canvas.Add<Canvas>();
        REQUIRE(Window::Open("test", 568, 320, true));
        object.size = {600, 400};
        text.size = 100;
    }
    ~Shown() { Window::Close(), Screen::Resize(1280, 720); }

    /// Around all that is brighter than half, in units from the middle.
    Rect Seen() const
    {
        auto shot = Window::Shot();
        int left = 568, right = 0, low = 320, high = 0;
        for (int y = 0; y < 320; ++y)
            for (int x = 0; x < 568; ++x)
                if (shot.At(x, y)[0] > 127)
                    left = std::min(left, x), right = std::max(right, x + 1), low = std::min(low, y), high = std::max(high, y + 1);
        return Rect{(left - 284) * 2.0f, (low - 160) * 2.0f, (right - left) * 2.0f, (high - low) * 2.0f};
    }
};

TEST_CASE("what is measured is what is drawn, to the pixel")
{
    Shown shown;
    shown.text.text = "gÄ 5\nकृ तूँ";
    auto isNear = [](Rect a, Rect b) {
        return std::abs(a.x - b.x) <= 2 && std::abs(a.y - b.y) <= 2 && std::abs(a.x + a.width - b.x - b.width) <= 2
            && std::abs(a.y + a.height - b.y - b.height) <= 2;
    };
    Rect ink = shown.text.Layout().Ink();
    CHECK(isNear(shown.Seen(), ink));
    shown.text.italic = true;
    CHECK(isNear(shown.Seen(), shown.text.Layout().Ink()));
    shown.text.italic = false;
    auto& outline = shown.object.Add<Outline>();
    outline.width = 6, outline.color = {1, 1, 1};
    CHECK(isNear(shown.Seen(), {ink.x - 6, ink.y - 6, ink.width + 12, ink.height + 12}));
}

TEST_CASE("however wide and soft a shadow is, it ends without an edge")
{
    Shown shown;
    shown.text.text = "gA", shown.text.outline = 14, shown.text.outlineColor = {1, 1, 1};
    auto& shadow = shown.object.Add<Shadow>();
    shadow.offset = {}, shadow.softness = 40, shadow.color = {1, 1, 1};
    Rect ink = shown.text.Layout().Ink();
    auto shot = Window::Shot();
    int top = int(160 + (ink.y + ink.height) / 2), brightest = 0;   // nothing is known of a letter further than 9 pixels from it
    for (int y = top + 9; y < 320; ++y)
        for (int x = 0; x < 568; ++x) brightest = std::max(brightest, int(shot.At(x, y)[0]));
    CHECK(brightest == 0);
}

TEST_CASE("letters that overlap show no seams where one sees through them")
{
    Shown shown;
    shown.text.text = "नमस्ते", shown.text.color.a = 0.5f;
    auto shot = Window::Shot();
    int brightest = 0;
    for (size_t i = 0; i < shot.rgba.size(); i += 4) brightest = std::max(brightest, int(shot.rgba[i]));
    CHECK(brightest == 128);
}

// ---- bad input

TEST_CASE("broken letters are shown as such, and said once")
{
    CHECK(ToUtf32("a\xff\xe3\x81") == U"a\xfffd\xfffd");
    CHECK(ToUtf8(ToUtf32("añ日𝄞")) == "añ日𝄞");
    Log::lines.clear();
    for (int i = 0; i < 3; ++i) CHECK(TextLayout("a\xff\xe3", Setting(40 + i), {100, 100}).letters.size() == 3);
    CHECK(Log::lines.size() == 1);
    for (int i = 0; i < 3; ++i) CHECK(TextLayout("<b>bold", Setting(40 + i), {400, 100}).letters.size() == 4);
    CHECK(Log::lines.size() == 2);
    Log::lines.clear();
}

TEST_CASE("a damaged font has no letters, and says so once")
{
    OwnData data;
    std::filesystem::create_directory(data.folder + "/fonts");
    auto whole = *Assets::Read("fonts/Baloo2.ttf");
    REQUIRE(WriteFile(data.folder + "/fonts/Torn.ttf", std::string("\0\1\0\0\0\x13garbage", 13)));
    REQUIRE(WriteFile(data.folder + "/fonts/CutOff.ttf", whole.substr(0, whole.size() - 1000)));
    Assets::Add(Pack::Open(data.folder));
    for (std::string name : {"Torn", "CutOff"}) {
        Errors();
        Face face(name, 0, 1);
        CHECK(!face.Has('a'));
        CHECK(face.Shape(U"a", false, "EN").empty());
        CHECK(face.Trace(0, 1).empty());
        CHECK(Errors() == "the font fonts/" + name + ".ttf is damaged");
    }
    CHECK(Fonts::CanShow("añ 日 ﻻ", "EN"));
    CHECK(!Fonts::CanShow("𝄞", "EN"));
}
