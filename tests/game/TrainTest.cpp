#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/train/TrainMode_GamePlay.h"

namespace {

struct Loader : ChildAtHome {
    explicit Loader(const std::string& language = "EN") : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("TrainMode_GamePlay"));
        REQUIRE(WaitsFor("TrainMode_GamePlay"));
    }
    Ref<TrainMode_GamePlay> Game() { return Scene().FindFirst<TrainMode_GamePlay>(); }
    std::string Asking()
    {
        for (auto& wagon : Game()->object->FindAll<TrainModeWagonBehaviour>())
            if (wagon->object->Find("Body/Question")->IsShown() && !wagon->object->Find("Body/Tick")->IsShown()) return wagon->object->name;
        return "";
    }
    void WaitUntilAsked() { for (int i = 0; i < 60 && !Game()->canLoad; ++i) world->Play(0.5f); }
    /// A thing out of the bucket that the wagon wants, or out of another one.
    void Load(bool right = true)
    {
        auto wanted = Game()->object->FindNamed(Asking())->Get<TrainModeWagonBehaviour>()->wanted.name;
        for (auto& bucket : Game()->object->FindAll<TrainModeDraggable>())
            if ((bucket->Thing().name == wanted) == right) return void(Do("drag " + bucket->object->Parent()->name + "/Take to " + Asking() + " in 0.3"));
    }
    std::string Left() { return Game()->object->FindNamed(Asking())->Get<Text>("Body/Question/Number")->text; }
};

}

TEST_CASE("three wagons are loaded and counted, and the next train has others")
{
    Loader child;
    for (int wagon = 0; wagon < 3; ++wagon) {
        CAPTURE(wagon);
        child.WaitUntilAsked();
        auto asking = child.Asking();
        int wanted = std::stoi(child.Left());
        child.Load(false), child.world->Play(2);
        Sounds::heard.clear();
        for (int loaded = 0; loaded < wanted; ++loaded) {
            REQUIRE(child.Asking() == asking);
            child.Load(), child.world->Play(1.6f);
        }
        CHECK(!child.Game()->canLoad);
        CHECK(std::ranges::count_if(Sounds::heard, [](auto& sound) { return sound.clip == "Right_Answer"; }) == wanted);
        child.world->Play(5);
    }
    CHECK(child.Asking().empty());
    child.world->Play(20);
    child.WaitUntilAsked();
    CHECK(!child.Asking().empty());
}

TEST_CASE("who leaves with a carrot in the hand finds a clean home")
{
    Loader child("AR");
    auto home = [] { return StackManager::Instance->GetPeekScreenName(); };
    child.WaitUntilAsked();
    child.Do("press 1 400 560"), child.Do("move 1 500 400 0.2");
    StackManager::Instance->OnBackButtonPressed(true, true);
    child.world->Play(6);
    CHECK(home() == "MainScreen");
}
