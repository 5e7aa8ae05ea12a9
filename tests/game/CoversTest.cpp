#include "Garden.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LetterSelection.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "kit/ui/button.h"

namespace {

/// Which controls lie under something that nobody sees.
std::string Covered()
{
    std::string all;
    for (auto& control : StackManager::Instance->CanvasUI().FindAll<Selectable>()) {
        Object& seen = *control->object;
        auto corners = seen.Corners();
        Vec3 middle = Camera::ToScreen((corners[0] + corners[2]) * 0.5f);
        bool isOnScreen = middle.x > 0 && middle.x < float(Screen::width) && middle.y > 0 && middle.y < float(Screen::height);
        if (!isOnScreen || !control->IsUsable() || seen.VisibleAlpha() < 0.5f) continue;
        auto hit = Pointers::Under(middle);
        if (hit.empty()) continue;
        bool isFree = false;
        for (Object* o = hit.front().Get(); o; o = o->Parent()) isFree |= o == &seen;
        for (auto& part : hit.front()->FindAll<Painted>()) isFree |= part->color.a * part->object->VisibleAlpha() > 0.05f;
        if (!isFree) all += seen.name + " under " + hit.front()->name + ", ";
    }
    return all;
}

}

TEST_CASE("what can be seen can be pressed: nothing unseen lies over it, and two seconds after the leaves have parted it answers")
{
    LetterSelection::chosen = 3;
    for (auto& game : GameRow::All()) {
        if (game.screen.empty()) continue;
        CAPTURE(game.screen);
        ChildAtHome child;
        CHECK(Covered() == "");
        StackManager::Instance->Run(OpenGame(game.screen));
        if (!child.WaitsFor(game.screen, 20)) continue;
        while (LoadingScreen_CC::IsShowing()) child.world->Play(0.1f);
        child.world->Play(2.1f);
        CHECK(Pointers::IsEnabled());
        for (float after : {0.0f, 2.0f, 3.0f, 5.0f}) {
            child.world->Play(after);
            CHECK(Covered() == "");
        }
    }
    InTheGarden garden;
    CHECK(Covered() == "");
}

TEST_CASE("the leaves leave the screen before they vanish, whatever its shape")
{
    for (std::string size : {"1280x720", "2400x1080", "1024x768"}) {
        CAPTURE(size);
        ChildAtHome child;
        child.Do("resize " + size), child.world->Play(1);
        child.Do("tap box3");
        REQUIRE(child.WaitsFor("Curtain"));
        auto leaf = Scene().FindFirst<LoadingScreen_CC>()->object->Find("Left");
        float edge = 1;
        while (leaf->IsActive()) edge = Camera::ToScreen(leaf->Corners()[2]).x, child.world->Play(1 / 60.0f);
        CHECK(edge <= 0);
        child.Do("resize 1280x720");
    }
}
