#include "ChildAtHome.h"
#include "game/gameplay/ScreenManager.h"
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
