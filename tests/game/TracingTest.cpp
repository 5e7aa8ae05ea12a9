#include "Writer.h"
#include "game/content/AssetBundleManager.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LetterSelection.h"
#include "game/gameplay/ScreenManager.h"
#include "game/localisation/ConstantData.h"
#include "game/modes/tracing/BeeSpineAnimation.h"
#include "game/modes/tracing/ReportCardSummeryData.h"
#include "kit/draw/line.h"
#include "kit/sound/sound.h"
#include <set>

TEST_CASE("a wobbling hand writes 7 and 12; each is kept as it was drawn, and Retry brings it once more")
{
    Writer child;
    child.Choose(7);
    child.WriteNumber(55);
    CHECK(child.Number() == "1 records, the last 7_0");
    auto record = UserDataManager::GetElementsOfTracingMode().back();
    CHECK(std::distance(record.begin(), record.end()) == 1);
    CHECK(std::distance(record.first_child().begin(), record.first_child().end()) > 15);

    child.GoOn("RetryButton");
    child.WriteNumber();
    CHECK(child.Number() == "2 records, the last 7_1");

    child.GoOn();
    child.Write(*child.Digit());
    child.Do("key Escape"), child.world->Play(0.5f), child.Do("key Escape");
    CHECK(child.IsHome());
    child.Choose(12);
    child.WriteNumber(40);
    CHECK(child.Number() == "3 records, the last 12_0");
}

TEST_CASE("parents see the second number just as it was written, stroke for stroke")
{
    Writer child;
    child.Choose(4);
    child.WriteNumber();
    child.GoOn();
    auto& digit = *child.Digit();
    std::vector<std::array<Vec3, 2>> drawn;
    for (size_t stroke = 0; stroke < digit.layout.strokes.size(); ++stroke) {
        child.WaitForDots(digit);
        drawn.push_back({Writer::Pixel(digit, digit.Current().path.front()), Writer::Pixel(digit, digit.Current().end)});
        child.Draw(digit);
    }
    REQUIRE(drawn.size() > 1);
    REQUIRE(child.WaitsFor("NextButton"));

    StackManager::Instance->SpawnUIScreen("ReportCardSummary").Get<ReportCardSummeryData>()->_EleToShow =
        UserDataManager::GetElementsOfTracingMode().back();
    child.world->Play(15);
    auto lines = StackManager::Instance->PeekScreen()->FindNamed("LetterSelected")->FindAll<Line>();
    REQUIRE(lines.size() == drawn.size());
    Vec3 corner = lines[0]->points.front();
    float larger = (lines[0]->points.back() - corner).Length() / (drawn[0][1] - drawn[0][0]).Length();
    for (size_t i = 0; i < drawn.size(); ++i) {
        CHECK((lines[i]->points.front() - corner - (drawn[i][0] - drawn[0][0]) * larger).Length() < 12);
        CHECK((lines[i]->points.back() - corner - (drawn[i][1] - drawn[0][0]) * larger).Length() < 12);
    }
}

TEST_CASE("every digit can be written, and no stroke counts that left out its end")
{
    Writer child;
    child.Choose(1);
    for (int number : {8, 6, 9, 0, 4, 5, 3}) {
        CAPTURE(number);
        auto& digit = *child.Digit();
        REQUIRE(digit.Load(std::to_string(number), Assets::FindSprite("tracing/pattern_1"), {}));
        for (size_t i = 0; i < digit.layout.strokes.size(); ++i)
            for (bool whole : {false, true}) {
                digit.Begin(int(i));
                auto& path = digit.Current().path;
                float part = whole ? 1 : path.size() > 200 ? 0.8f : 0.5f;
                for (size_t at = 0; at < size_t(part * path.size()); at += 4) digit.Follow(path[at]);
                CHECK(digit.IsWritten() == whole);
                if (whole) digit.Complete();
                else digit.WipeBack();
            }
    }
}

TEST_CASE("Hindi, Arabic and Thai numbers are written in their own digits")
{
    for (auto& [language, number] : std::map<std::string, int>{{"HI", 8}, {"AR", 10}, {"TH", 5}}) {
        INFO(language);
        Writer child(language);
        child.Do("tap box1");
        REQUIRE(child.WaitsFor("DigitTypes/Own"));
        child.world->Play(3);
        child.Do("tap DigitTypes/Own");
        child.world->Play(2);
        child.Do("tap btn" + std::to_string(number));
        REQUIRE(child.WaitsFor("NewRoot-0"));
        child.WriteNumber(30);
        ConstantData::isLetterSelectionScreenLocalized = false;
    }
}

TEST_CASE("the digits of every language can be written, and a finger that stays on a stroke is not lost")
{
    Writer child;
    child.Choose(7);
    auto& digit = *child.Digit();
    auto pattern = Assets::FindSprite("tracing/pattern_1");
    auto before = AssetBundleManager::downloadedBundle;
    std::set<std::string> known;                            // some languages share theirs
    for (auto& locale : LocaleManager::Instance->locales) {
        auto& code = locale.languageLocale;
        AssetBundleManager::downloadedBundle = Pack::Open(Delivery::source + "/" + LocaleManager::GetAssetBundleNameFromCountryCode(code) + ".pack");
        for (char plain = '0'; plain <= '9'; ++plain) {
            auto sign = LocaleManager::Instance->GetTextFromIDByLocaleCode(std::string("txt_") + plain, code);
            if (sign.size() < 2 || !known.emplace(*AssetBundleManager::downloadedBundle->Read(sign + "_layout.json")).second) continue;
            INFO(code << " " << sign);
            REQUIRE(digit.Load(sign, pattern, {}));
            for (size_t stroke = 0; stroke < digit.layout.strokes.size(); ++stroke) {
                CAPTURE(stroke);
                for (float wobble : {60, 22}) {
                    digit.Begin(int(stroke));
                    int lost = 0, places = 0;
                    auto& path = digit.Current().path;
                    for (size_t i = 0; i < path.size(); i += 8, ++places) {
                        Vec3 on = path[std::min(i + 2, path.size() - 1)] - path[i];
                        lost += !digit.Follow(path[i] + Aside(on, wobble, i));
                    }
                    digit.Follow(path.back());
                    CHECK(digit.IsWritten());
                    if (wobble < 30) CHECK(lost <= places / 10);
                    if (wobble > 30) digit.WipeBack();
                }
                digit.Complete();
            }
        }
    }
    CHECK(known.size() > 110);
    AssetBundleManager::downloadedBundle = before;
}

TEST_CASE("a wrong start, another finger, a finger that nobody sees lift: the stroke stays the child's own")
{
    Writer child;
    child.Choose(7);
    auto& digit = *child.Digit();
    child.WaitForDots(digit);
    size_t all = child.Dots(digit);

    child.Draw(digit, 0.6f, 1, 0, 3, false);                // from the middle on; the other hand stays there
    CHECK(child.Dots(digit) == all);
    CHECK(Scene().FindFirst<BeeSpineAnimation>()->object->FindFirst<Skeleton>()->Current()->name == "Companion/Saying_No");
    child.Draw(digit, 0, 0.5f, 0, 1, false);
    size_t left = child.Dots(digit);
    CHECK(left < all);
    child.Draw(digit, 0.5f, 1, 0, 2);
    CHECK(child.Dots(digit) == left);
    child.Do("pause 3");
    child.Draw(digit, 0.5f, 0.7f, 0, 2);                    // by now the first has lifted
    CHECK(child.Dots(digit) < left);

    UserDataManager::SetPrefsValue("StopBtwn", "0");
    child.Draw(digit, 0.7f, 0.8f);
    CHECK(child.Dots(digit) == all);                        // from the beginning
    UserDataManager::SetPrefsValue("StopBtwn", "1");
    child.Draw(digit);
    CHECK(child.Dots(digit) == 0);
}

TEST_CASE("who stops in the middle of a stroke hears the number again, and the hand goes on from there")
{
    Writer child;
    child.Choose(1);
    auto& digit = *child.Digit();
    child.WaitForDots(digit);
    child.Draw(digit, 0, 0.6f);
    CHECK(!child.Sees("Hand/hand_click"));
    child.Do("heard");
    child.world->Play(14);
    CHECK(child.Do("heard").find("One") != std::string::npos);
    CHECK(child.Sees("Hand/hand_click"));
    CHECK((digit.WayInWorld().front() - digit.object->ToWorld() * digit.Reached()).Length() < 1);
    child.Draw(digit, 0.6f, 1);
    CHECK(!child.Sees("Hand/hand_click"));
    CHECK(Writer::Dots(digit) == 0);
}

TEST_CASE("writing can be left at any moment")
{
    Writer child;
    std::string home = Home();
    for (int moment = 0; moment < 6; ++moment) {
        CAPTURE(moment);
        ScreenManager::Instance->CompletionCount = 0;       // no surprise yet
        child.Choose(1);
        if (moment == 1) child.WaitForDots(*child.Digit()), child.Draw(*child.Digit(), 0, 0.5f, 0, 1, false);
        if (moment == 2) child.Write(*child.Digit()), child.world->Play(0.5f);
        if (moment == 3) child.Write(*child.Digit()), child.world->Play(3.5f);
        if (moment >= 4) child.WriteNumber(), child.Do("tap NextButton"), child.world->Play(moment == 4 ? 1 : 4);
        StackManager::Instance->LeaveGame();
        child.world->Play(0.3f);
        Input::Release(1, {});
        CHECK(child.IsHome());
        CHECK(Home() == home);
    }
}

TEST_CASE("parents choose the numbers and how often each comes; without a choice all are there")
{
    Writer child;
    UserDataManager::SetPrefsValue("teachmode", "1");
    UserDataManager::SetTeachModeElementData("3/7/12/");
    UserDataManager::SetPrefsValue("RepeatNumber", "2");
    child.Choose(7);
    std::string written;
    for (int i = 0; i < 5; ++i) {
        child.WriteNumber();
        written += UserDataManager::GetElementsOfTracingMode().back().attribute("Name").value() + std::string(" ");
        if (i < 4) child.GoOn();
        for (int wait = 0; wait < 60 && !child.Sees("NewRoot-0") && i < 4; ++wait) {       // a surprise comes first
            child.world->Play(1);
            if (child.Sees("NextButton")) child.Do("tap NextButton");
        }
    }
    CHECK(written == "7_0 7_1 12_0 12_1 3_0 ");
    StackManager::Instance->LeaveGame();
    CHECK(child.IsHome());

    UserDataManager::SetTeachModeElementData("");
    child.Do("tap box1");
    REQUIRE(child.WaitsFor("btn50"));
    child.Do("key Escape");
    CHECK(child.IsHome());
}

TEST_CASE("a number whose pictures are missing leads home, and the log names the digit")
{
    Writer child("HI");
    ConstantData::isLetterSelectionScreenLocalized = true;
    auto voice = std::exchange(AssetBundleManager::downloadedBundle, nullptr);
    StackManager::Instance->Run(OpenGame("GamePlay"));
    child.world->Play(3);
    CHECK(child.IsHome());
    CHECK(LastError().starts_with("The digit"));
    child.errorsBefore = CountErrors();

    child.Do("tap box1");                                   // without them the plain ones are offered
    REQUIRE(child.WaitsFor("btn1"));
    CHECK_FALSE(child.Sees("DigitTypes"));
    CHECK_FALSE(ConstantData::isLetterSelectionScreenLocalized);
    AssetBundleManager::downloadedBundle = voice;
}

TEST_CASE("after the highest number the child chooses anew")
{
    Writer child;
    child.Choose(ConstantData::CurrentLanguageMaxNumber);
    child.WriteNumber();
    child.Do("tap NextButton");
    CHECK(child.WaitsFor("btn1", 10));
    CHECK_FALSE(child.Sees("GamePlay"));
    child.world->Play(3);
    child.Do("tap btn2");
    CHECK(child.WaitsFor("NewRoot-0", 10));
}

TEST_CASE("the marks of a digit become its strokes")
{
    auto layout = [](const std::string& layers) { return ReadLayout(R"({"documentSize": {"x": 300, "y": 400}, "layers": [)" + layers + "]}"); };
    auto mark = [](const std::string& name, int x, int y) {
        return R"({"name": ")" + name + R"(", "rect": [)" + std::to_string(x) + "," + std::to_string(y) + "," + std::to_string(x) + "," + std::to_string(y) + "]}";
    };
    auto two = mark("start1", 100, 100) + "," + mark("end1", 100, 300);

    auto straight = layout(two + "," + mark("box1-0-80", 0, 0) + "," + mark("box1-1-40", 100, 200));
    REQUIRE(straight);
    auto& stroke = straight->strokes.front();
    CHECK(stroke.path.size() == 100);
    CHECK(stroke.path.front() == Vec3{-50, 100});
    CHECK(stroke.dots.size() == 5);
    CHECK(stroke.dots.front() == stroke.path[9]);
    CHECK(stroke.reach == 60);
    CHECK(stroke.ReachAt({-50, 0}) == 30);
    CHECK(stroke.ReachAt({-50, 100}) == 60);

    auto fixed = layout(two + "," + mark("fixpart1-a", 200, 200) + "," + mark("part1-b", 0, 0));
    CHECK(fixed->strokes.front().dots == std::vector<Vec3>{{50, 0}});
    CHECK(layout(two + "," + mark("tap2.dot", 10, 10))->strokes[1].isTap);
    CHECK(layout(mark("box0-0-100", 0, 0) + "," + two)->strokes.front().reach == 75);

    for (auto& damaged : {mark("start1", 1, 1), two + "," + mark("end3", 5, 5), std::string("{}"), std::string(R"({"name": 7, "rect": [1]})")}) CHECK_FALSE(layout(damaged));
    for (auto text : {"", "[", "{}", "7", R"({"documentSize": 3, "layers": []})"}) CHECK_FALSE(ReadLayout(text));
}

TEST_CASE("after the last number comes a present, once; it opens by itself, and then the child chooses anew")
{
    for (bool taps : {true, false}) {
        CAPTURE(taps);
        Writer child;
        for (int toy = 1; toy <= 22; ++toy) UserDataManager::CollectToyInXml(std::to_string(toy));
        child.Choose(50);
        child.Write(*child.Digit(0)), child.Write(*child.Digit(1));
        REQUIRE(child.WaitsFor("gift_box_anim_rect"));
        CHECK(!child.Sees("NextButton"));
        child.world->Play(2);
        if (taps) child.Do("tap gift_box_anim_rect"), child.Do("tap gift_box_anim_rect");
        child.world->Play(taps ? 1 : 4);
        auto toys = UserDataManager::GetToyArrayData();
        CHECK(toys.size() == 23);
        CHECK(toys.back().attribute("name").as_int() > 22);

        REQUIRE(child.WaitsFor("NextButton"));
        child.world->Play(1);
        CHECK(!child.Sees("RetryButton"));
        child.Do("tap NextButton");
        CHECK(child.WaitsFor("LetterSelection"));
        CHECK(!ConstantData::isGiftBoxPressed);
    }
}
