#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "kit/draw/camera.h"
#include "kit/sound/sound.h"

namespace {

struct Speller : ChildAtHome {
    explicit Speller(const std::string& language = "EN", int number = 1) : ChildAtHome(language)
    {
        Prefs::Set("CurrentNumber", number);
        Sounds::heard.clear();
        StackManager::Instance->Run(OpenGame("LearnToSpell_GamePlay"));
        REQUIRE(WaitsFor("Answers"));
        WaitForBubbles();
    }
    void WaitForBubbles()
    {
        for (int i = 0; i < 200 && !Bubbles(); ++i) world->Play(0.5f);
        world->Play(1.5f);
    }
    Object& Row(const std::string& name) { return *Scene().FindNamed("LearnToSpell_GamePlay")->Find(name); }
    size_t Bubbles() { return Row("Answers").Children().size(); }
    std::string Word()
    {
        std::string word;
        for (auto& place : Row("Question").Children()) word += place->name + ' ';
        return word;
    }
    void Put(Object& piece, Object& place)
    {
        auto at = [](Vec3 pixel) { return std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y)); };
        Do("drag " + at(Camera::ToScreen(piece.WorldPosition())) + " to " + at(Camera::ToScreen(place.WorldPosition())) + " in 0.3");
        world->Play(0.5f);
    }
    /// Each bubble onto the first empty place that looks like it.
    void Solve()
    {
        while (Bubbles()) {
            auto piece = Row("Answers").Children().front()->name;
            int number = 0;
            for (auto& place : Row("Question").Children()) {
                if (place->name == piece && place->Find("Place")->Children().empty()) break;
                ++number;
            }
            Put(*Row("Answers").Children().front(), *Row("Question").Children()[size_t(number)]);
        }
    }
};

}

TEST_CASE("a word is put together out of bubbles, and then the next number comes")
{
    Speller child;
    CHECK(child.Word() == "1 Arrow O N E ");
    CHECK(std::ranges::count(Sounds::heard, "One", &Sounds::Heard::clip) == 1);
    child.Do("drag Answers/E to Question/O in 0.4"), child.world->Play(1);
    CHECK(child.Bubbles() == 4);                                            // it floats home
    child.Do("drag Answers/O to 100 650 in 0.4"), child.world->Play(1);
    CHECK(child.Bubbles() == 4);                                            // far from its place, too
    child.Solve();
    child.world->Play(1);
    CHECK(std::ranges::count(Sounds::heard, "One", &Sounds::Heard::clip) == 2);             // once more, before any fish is counted
    child.WaitForBubbles();
    CHECK(child.Word() == "2 Arrow T W O ");
    child.Solve();
    child.WaitForBubbles();
    CHECK(child.Word() == "3 Arrow T H R E E ");
    child.Do("press 1 640 330"), child.Do("move 1 600 200 0.2");            // left with a bubble in the hand
    StackManager::Instance->LeaveGame();
    child.world->Play(6);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    CHECK(Prefs::GetInt("CurrentNumber") == 3);
}

TEST_CASE("the letters are mixed, and once they are in order as many fish come as the number says")
{
    for (int number : {3, 7}) {
        Speller child("EN", number);
        std::string mixed;
        for (auto& piece : child.Row("Answers").Children()) mixed += piece->name + ' ';
        CHECK(child.Word().find(mixed.substr(2)) == std::string::npos);
        child.Solve();
        size_t most = 0;
        for (int i = 0; i < 30; ++i) child.world->Play(1), most = std::max(most, child.Row("Fish").Children().size());
        CHECK(most == size_t(number));
    }
}

TEST_CASE("two bubbles with the same letter have two places")
{
    Speller child("EN", 3);
    auto& places = child.Row("Question").Children();
    for (int i = 0; i < 2; ++i) child.Put(*child.Row("Answers").Find("E"), *places[5]);
    child.world->Play(1);
    CHECK(child.Bubbles() == 5);                                            // the second one is home again
    child.Solve();
    child.WaitForBubbles();
    CHECK(child.Word() == "4 Arrow F O U R ");
}

TEST_CASE("each language has its own letters, capitals and digits, and after ten comes one")
{
    struct Case { const char* language; int number; const char *word, *next; };
    for (auto& [language, number, word, next] : {Case{"EN", 10, "1 0 Arrow T E N ", "1 Arrow O N E "}, {"TR", 8, "8 Arrow SEKİZ ", "9 Arrow DOKUZ "},
             {"HI", 1, "१ Arrow एक ", "२ Arrow दो "}, {"FI", 8, "8 Arrow K A H D E K S A N ", "9 Arrow Y H D E K S Ä N "},
             {"AR", 3, "٣ Arrow ثلاثة ", "٤ Arrow أربعة "}, {"FA", 2, "۲ Arrow دو ", "۳ Arrow سه "},
             {"ZHsi", 3, "3 Arrow 三 ", "4 Arrow 四 "}, {"RU", 3, "3 Arrow ТРИ ", "4 Arrow ЧЕТЫРЕ "}, {"EN", 77, "1 Arrow O N E ", "2 Arrow T W O "}}) {
        CAPTURE(language);
        Speller child(language, number);
        CHECK(child.Word() == word);
        child.Solve();
        child.WaitForBubbles();
        CHECK(child.Word() == next);
    }
}

TEST_CASE("who leaves while the fish swim hears nobody count on")
{
    Speller child("EN", 5);
    child.Solve();
    child.world->Play(12);
    REQUIRE(child.Row("Fish").Children().size() > 1);
    StackManager::Instance->LeaveGame();
    child.world->Play(6);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    Sounds::heard.clear();
    child.world->Play(6);
    CHECK(std::ranges::none_of(Sounds::heard, [](auto& sound) { return sound.clip.starts_with("fishLaugh"); }));
}
