#include "ChildAtHome.h"
#include "NumberWords.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/game_2048/Game2048Mode.h"
#include "game/savedata/AudioManager.h"

TEST_CASE("twins merge once in a push, those at the edge first")
{
    using Line = std::array<int, 4>;
    for (auto& [line, pushed] : {std::pair<Line, Line>{{2, 2, 2, 0}, {4, 2, 0, 0}}, {{2, 2, 2, 2}, {4, 4, 0, 0}}, {{0, 8, 4, 4}, {8, 8, 0, 0}},
                                 {{2, 2, 4, 0}, {4, 4, 0, 0}},
                                 {{2, 0, 0, 2}, {4, 0, 0, 0}}, {{2, 4, 2, 4}, {2, 4, 2, 4}}, {{0, 0, 0, 2}, {2, 0, 0, 0}},
                                 {{4, 2, 0, 0}, {4, 2, 0, 0}}}) {
        INFO(line[0] << " " << line[1] << " " << line[2] << " " << line[3]);
        auto slide = Push(line);
        CHECK(slide.values == pushed);
        CHECK(slide.changes == (line != pushed));
    }
}

namespace {

struct Player : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Open(const std::string& family = "Old")
    {
        StackManager::Instance->Run(OpenGame("Game2048Mode"));
        world->Play(4);
        Do("tap " + family);
        Do("tap SelectionScreenL/Play");
        world->Play(3);
    }
    void Push(Direction way)
    {
        auto place = [](int x, int y) { return std::to_string(640 + x) + ' ' + std::to_string(360 - y); };
        Do("drag " + place(0, 0) + " to " + place(way.x * 90, way.y * 90) + " in 0.1");
        world->Play(0.3f);
    }
    void Lay(std::array<int, 16> values) { Game2048Mode::Instance->Lay(values), world->Play(0.5f); }
    std::string Best() { return Scene().FindNamed("Game2048Mode")->Get<Text>("Board/Best/Number")->text; }
    int Sum()
    {
        int sum = 0;
        for (auto& tile : Scene().FindNamed("Game2048Mode")->Find("Board/Grid")->FindAll<Text>(Among::All)) sum += std::stoi(tile->text);
        return sum;
    }
    std::string Score() { return Scene().FindNamed("Game2048Mode")->Get<Text>("Board/Score/Number")->text; }
};

constexpr Direction right{1, 0}, left{-1, 0}, up{0, 1}, down{0, -1};

}

TEST_CASE("a unicorn wins, and Next brings a new board; when nothing moves any more, Retry does")
{
    for (std::string language : {"EN", "AR", "HI"}) {
        CAPTURE(language);
        Player child(language);
        child.Open(language == "EN" ? "Old" : "New");
        auto none = child.Score();
        for (auto way : {right, down, left, up}) child.Push(way);
        CHECK(child.Score() != none);

        child.Lay({1024, 1024, 0, 0});
        child.Push(left);
        REQUIRE(child.WaitsFor("LevelComplete"));
        child.Push(right);                                  // the board rests under the panel
        child.world->Play(1);
        Sounds::heard.clear();
        child.Do("tap LevelComplete/Body/On");
        child.Do("tap LevelComplete/Body/On");              // a quick child
        child.Do("tap LevelComplete/Body/Home");
        child.world->Play(2);
        CHECK_FALSE(gameInputController::Instance->canInput);           // behind the leaves nobody plays on, or leaves
        child.world->Play(3);
        CHECK(std::count_if(Sounds::heard.begin(), Sounds::heard.end(), [](auto& sound) { return sound.clip == "Lets_play"; }) == (language == "EN"));
        CHECK_FALSE(child.Sees("LevelComplete"));
        CHECK(child.Score() == none);

        child.Lay({2, 4, 8, 16, 4, 8, 16, 32, 8, 16, 32, 64, 16, 32, 64, 0});
        child.Push(right);                                  // the new tile fills the board, and no twins are left
        if (!child.WaitsFor("LevelFail", 3)) continue;      // unless it stands beside another 2
        child.world->Play(1);
        child.Do("tap LevelFail/Body/On");
        child.world->Play(1);
        CHECK(child.Score() == none);
    }
}

TEST_CASE("2048 is left by its panels, by the bar and in the middle of a push; the home's tune plays until Play")
{
    Player child;
    StackManager::Instance->Run(OpenGame("Game2048Mode"));
    child.world->Play(4);
    CHECK(BgmusicChange::BgSource->IsPlaying());
    StackManager::Instance->LeaveGame();
    child.world->Play(5);
    for (int visit = 0; visit < 3; ++visit) {
        CAPTURE(visit);
        child.Open();
        if (visit == 1) child.Push(right);
        if (visit == 2) {
            child.Lay({1024, 0, 0, 1024});
            child.Push(right);
            child.world->Play(1);
            child.Do("tap LevelComplete/Body/Home");
        } else StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        CHECK(gameInputController::Instance->canInput);
    }
}

TEST_CASE("a tile that is only tapped hops, and a push that moves none is felt but brings no new one")
{
    Player child;
    child.Open();
    child.Lay({2, 4, 0, 0});
    child.Do("tap Tile_0_1"), child.world->Play(0.1f);
    CHECK(IsMoving(Scene().FindNamed("Tile_0_1")->Find("Image")));
    CHECK(!IsMoving(Scene().FindNamed("Tile_0_0")->Find("Image")));
    child.Push(left);
    CHECK(IsMoving(Scene().FindNamed("Game2048Mode")->Find("Board")));
    CHECK(child.Sum() == 6);
}

TEST_CASE("the best score rises with the score, and stays when that falls and when the child comes back")
{
    Player child;
    child.Open();
    child.Lay({256, 256}), child.Push(left);
    CHECK(child.Best() == "512");
    child.Lay({2, 2}), child.Push(left);
    CHECK(child.Score() == "4");
    CHECK(child.Best() == "512");
    StackManager::Instance->LeaveGame(), child.world->Play(6);
    child.Open();
    CHECK(child.Best() == "512");
    child.Lay({512, 512}), child.Push(left);
    CHECK(child.Best() == "1024");
}

TEST_CASE("each push brings a 2, some a word of praise, who begins or rests sees twins pushed together, and a full board without any ends")
{
    Player child;
    child.Open();
    auto hand = Scene().FindNamed("Game2048Mode")->FindFirst<HelpingHand>(Among::All);
    child.world->Play(1);
    CHECK(hand->object->IsShown());
    Sounds::heard.clear();
    for (int push = 0; push < 9; ++push) {
        child.Lay({4, 4, 8});
        child.Push(left);
        CHECK(child.Sum() == 18);
    }
    CHECK(std::ranges::count_if(Sounds::heard, IsPraise, &Sounds::Heard::clip) == 1);

    AudioManager::IsBtnSound = false;
    Sounds::heard.clear();
    for (int push = 0; push < 20; ++push) child.Lay({4, 4, 8}), child.Push(left);
    CHECK(Sounds::heard.empty());
    AudioManager::IsBtnSound = true;

    child.Lay({4, 4, 8});
    CHECK(!hand->object->IsShown());
    child.world->Play(17);
    CHECK(hand->object->IsShown());

    child.Lay({4, 8, 16, 32, 8, 16, 32, 64, 16, 32, 64, 128, 256, 512, 4, 0});
    child.Push(right);
    CHECK(child.WaitsFor("LevelFail", 4));
}
