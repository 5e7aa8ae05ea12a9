#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "kit/draw/camera.h"

namespace {

struct Popper : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Open()
    {
        StackManager::Instance->Run(OpenGame("PopIt_Mode"));
        REQUIRE(WaitsFor("PopIt_Mode"));
        world->Play(4);
    }
    Ref<Object> Board() { return Scene().FindNamed("PopIt_Mode")->Find("Board/Board"); }
    std::string Name() { return Board()->Get<Image>()->sprite.name; }
    static std::string At(Object& bubble)
    {
        Vec3 pixel = Camera::ToScreen(bubble.WorldPosition());
        return std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y));
    }
    int Left()
    {
        auto& all = Board()->Children();
        return int(std::count_if(all.begin(), all.end(), [](auto& one) { return one->name == "Bubble" && one->alpha == 0; }));
    }
    void PopAll(bool byStrokes)
    {
        std::string last;
        for (auto& bubble : Board()->Tree()) {
            if (bubble->name != "Bubble" || bubble->alpha == 1) continue;
            auto place = At(*bubble);
            Do(byStrokes && !last.empty() ? "drag " + last + " to " + place + " in 0.05" : "tap " + place);
            last = place;
        }
        CHECK(Left() == 0);
    }
};

}

TEST_CASE("numbers are popped by taps and by strokes, once more with Retry, and after 20 comes 1")
{
    for (std::string language : {"EN", "AR"}) {
        CAPTURE(language);
        Popper child(language);
        Prefs::Set("board_counterValue", 18);
        child.Open();
        CHECK(child.Name() == "board_19");
        int all = child.Left();
        child.Do("tap 1150 650");
        CHECK(child.Left() == all);
        child.PopAll(false);
        REQUIRE(child.WaitsFor("RetryButton"));
        child.world->Play(1);
        child.Do("tap RetryButton");
        child.world->Play(4);
        CHECK(child.Left() > 15);
        child.PopAll(true);
        REQUIRE(child.WaitsFor("NextButton"));
        child.world->Play(14);                              // Next presses itself
        CHECK(child.Name() == "board_20");
        child.PopAll(true);
        REQUIRE(child.WaitsFor("NextButton"));
        child.world->Play(1);
        child.Do("tap NextButton");
        child.world->Play(3);
        CHECK(child.Name() == "board_1");
        child.Do("tap " + Popper::At(*child.Board()->Children().front()));
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        child.Open();
        CHECK(child.Name() == "board_1");                   // it goes on there
    }
}
