#include "ChildAtHome.h"
#include "game/gameplay/ScreenManager.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

namespace {

/// Between two items the friends have a party.
struct Guest : ChildAtHome {
    explicit Guest(const std::string& language = "EN") : ChildAtHome(language)
    {
        Do("tap box3"), world->Play(6);
        StackManager::Instance->SpawnPrefabFromResources("UIScreens/GoodJob");
        world->Play(6);
    }
    /// What is said to a tap.
    std::string Tap(const std::string& who)
    {
        Sounds::heard.clear();
        Do("tap GoodJob/Friends/" + who), world->Play(0.5f);
        std::string said;
        for (auto& sound : Sounds::heard)
            if (sound.clip.find('_') != std::string::npos || sound.clip == "bye") said += sound.clip;
        world->Play(2);
        return said;
    }
};

}

TEST_CASE("each friend answers twice and then says goodbye; Pombo stays")
{
    Guest guest;
    CHECK(guest.Sees("GoodJob/Hand"));
    CHECK(guest.Tap("Dravo") == "draavo_1");
    CHECK(!guest.Sees("GoodJob/Hand"));
    CHECK(guest.Tap("Dravo") == "draavo_2");
    CHECK(guest.Tap("Dravo") == "bye_dravo");
    CHECK(guest.Tap("Zuli") == "zuli_1");
    CHECK(guest.Tap("Pombo") == "pombo_1");
    CHECK(guest.Tap("Pombo") == "pombo_2");
    CHECK(guest.Tap("Pombo") == "");

    Sounds::heard.clear();
    guest.world->Play(16);
    std::vector<std::string> goodbyes;
    for (auto& sound : Sounds::heard)
        if (sound.clip.starts_with("bye")) goodbyes.push_back(sound.clip);
    CHECK(goodbyes == std::vector<std::string>{"bye_mipsy", "bye"});
}

TEST_CASE("nine balloons climb a scale, and Pombo and Zuli dance until they wave")
{
    Sounds::heard.clear();
    Guest guest;
    std::string scale;
    for (auto& sound : Sounds::heard)
        if (sound.clip.starts_with("rise_")) scale += sound.clip.back();
    CHECK(scale == "123456789");
    guest.world->Play(4);
    for (auto who : {"Pombo", "Zuli"}) {
        auto dancer = Scene().FindNamed("GoodJob")->Get<Skeleton>(std::string("Friends/") + who);
        CHECK(dancer->Current()->name.starts_with("dance"));
        guest.Do(std::string("tap GoodJob/Friends/") + who), guest.world->Play(0.3f);
        CHECK(dancer->Current()->name == "wave");
        guest.world->Play(4);
        CHECK(dancer->Current()->name.starts_with("dance"));
    }
}
