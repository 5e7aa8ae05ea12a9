#include "Actor.h"
#include "kit/files/pack.h"
#include "kit/text/rtl.h"

static TextSetting Setting(float size, const char* language = "EN")
{
    TextSetting setting;
    setting.size = size, setting.language = language;
    return setting;
}

TEST_CASE("a paragraph breaks between words, and knows where its lines begin in the source")
{
    std::string text = "Count <b>all the</b> apples";
    float room = TextLayout::PreferredWidth("Count all the", Setting(40)) + 1;
    TextLayout layout(text, Setting(40), {room, 200});
    REQUIRE(layout.lines.size() == 2);
    CHECK(text.substr(layout.lines[1].first) == "apples");
    CHECK(layout.lines[0].top == doctest::Approx(layout.height / 2));
    CHECK(layout.width <= room);
    CHECK(TextLayout::PreferredHeight(text, Setting(40), room) == layout.height);
    CHECK(TextLayout::PreferredWidth(text, Setting(80)) == doctest::Approx(2 * TextLayout::PreferredWidth(text, Setting(40))));
}

TEST_CASE("best fit takes the largest size that finds room, and splits no word")
{
    auto setting = Setting(30);
    setting.minSize = 10, setting.maxSize = 60;
    TextLayout wide("Hippopotamus", setting, {1000, 1000}), narrow("Hippopotamus", setting, {150, 1000});
    CHECK(wide.size == 60);
    CHECK(narrow.size < 40);
    CHECK(narrow.lines.size() == 1);
    CHECK(narrow.width <= 150);
    setting.size = narrow.size + 1, setting.maxSize = 0, setting.wraps = false;
    CHECK(TextLayout("Hippopotamus", setting, {150, 1000}).width > 150);
}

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

TEST_CASE("Thai breaks between its words though it writes no blanks")
{
    TextLayout layout("หนูนับแอปเปิลห้าลูกได้ไหม", Setting(40, "TH"), {200, 400});
    CHECK(layout.lines.size() > 2);
    for (auto& line : layout.lines) CHECK(line.width <= 200);
}

TEST_CASE("Arabic comes joined and turned round, and turning it again brings it back")
{
    auto joined = JoinLetters(U"لا 12 بيت", Digits::Arabic);
    auto shown = TurnRound(joined);
    CHECK(TurnRound(shown) == joined);
    CHECK(shown.find(U"\x661\x662") != shown.npos);                 // numbers stay readable
    CHECK(shown.back() == 0xfefb);                                  // the first letters, as one, stand at the right
    CHECK(JoinLetters(U"4567", Digits::Urdu) == U"\xa001\x6f5\x666\xa002");

    TextLayout layout(ToUtf8(shown), Setting(40, "AR"), {1000, 100});
    for (size_t i = 1; i < layout.letters.size(); ++i) CHECK(layout.letters[i].pen.x >= layout.letters[i - 1].pen.x);
    CHECK(layout.letters.front().source < layout.letters.back().source);
}

TEST_CASE("broken letters are shown as such")
{
    CHECK(ToUtf32("a\xff\xe3\x81") == U"a\xfffd\xfffd");
    CHECK(ToUtf8(ToUtf32("añ日𝄞")) == "añ日𝄞");
    TextLayout layout("a\xff\xe3", Setting(40), {100, 100});
    CHECK(layout.letters.size() == 3);
}
