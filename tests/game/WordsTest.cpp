#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "kit/draw/camera.h"

namespace {

struct Speller : ChildAtHome {
    explicit Speller(const std::string& language = "EN") : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("LearnToSpell_GamePlay"));
        REQUIRE(WaitsFor("Answers"));
        world->Play(8);
    }
    Object& Row(const std::string& name) { return *Scene().FindNamed("LearnToSpell_GamePlay")->Find(name); }
    size_t Bubbles() { return Row("Answers").Children().size(); }
    std::string Word()
    {
        std::string word;
        for (auto& place : Row("Question").Children()) word += place->name + ' ';
        return word;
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
            auto& place = *Row("Question").Children()[size_t(number)];
            auto from = Camera::ToScreen(Row("Answers").Children().front()->WorldPosition()), to = Camera::ToScreen(place.WorldPosition());
            auto at = [](Vec3 pixel) { return std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y)); };
            Do("drag " + at(from) + " to " + at(to) + " in 0.3");
            world->Play(0.5f);
        }
    }
};

}

TEST_CASE("a word is put together out of bubbles, and then the next number comes")
{
    Speller child;
    CHECK(child.Word() == "1 Arrow O N E ");
    child.Do("drag Answers/E to Question/O in 0.4"), child.world->Play(1);
    CHECK(child.Bubbles() == 4);                                            // it floats home
    child.Solve();
    child.world->Play(25);
    CHECK(child.Word() == "2 Arrow T W O ");
    child.Solve();
    child.world->Play(27);
    CHECK(child.Word() == "3 Arrow T H R E E ");
    child.Do("press 1 640 330"), child.Do("move 1 600 200 0.2");            // left with a bubble in the hand
    StackManager::Instance->OnBackButtonPressed(true, true);
    child.world->Play(6);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    CHECK(Prefs::GetInt("CurrentNumber") == 3);
}

TEST_CASE("in Hindi the word is one piece")
{
    Speller child("HI");
    CHECK(child.Word() == "१ Arrow एक ");
    child.Solve();
    child.world->Play(22);
    CHECK(child.Word() == "२ Arrow दो ");
}
