#pragma once
#include "ChildAtHome.h"
#include "game/modes/train/TrainMode_GamePlay.h"

/// A child who loads the train.
struct Loader : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    Ref<TrainMode_GamePlay> Game() { return Scene().FindFirst<TrainMode_GamePlay>(); }
    std::string Asking()
    {
        for (auto& wagon : Game()->object->FindAll<TrainModeWagonBehaviour>())
            if (wagon->object->Find("Body/Question")->IsShown() && !wagon->object->Find("Body/Tick")->IsShown()) return wagon->object->name;
        return "";
    }
    void WaitUntilAsked() { for (int i = 0; i < 60 && !Game()->canLoad; ++i) world->Play(0.5f); }
    std::string Wanted() { return Game()->object->FindNamed(Asking())->Get<TrainModeWagonBehaviour>()->wanted.name; }
    /// A thing out of the bucket that the wagon wants, or out of another one.
    void Load(bool right = true)
    {
        auto wanted = Wanted();
        for (auto& bucket : Game()->object->FindAll<TrainModeDraggable>())
            if ((bucket->Thing().name == wanted) == right)
                return void(Do("drag " + bucket->object->Parent()->name + "/Take to " + Asking() + " in 0.3"));
    }
    /// All that the wagon whose turn it is wants. Answers how many.
    int Fill()
    {
        int wanted = std::stoi(Game()->object->FindNamed(Asking())->Get<Text>("Body/Question/Number")->text);
        auto asking = Asking();
        for (int loaded = 0; loaded < wanted; ++loaded) {
            REQUIRE(Asking() == asking);
            Load(), world->Play(1.6f);
        }
        return wanted;
    }
};
