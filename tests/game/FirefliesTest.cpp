#include "ChildAtHome.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/fireflies/FireFliesMode_Gameplay.h"
#include "kit/draw/camera.h"

namespace {

struct Collector : ChildAtHome {
    explicit Collector(const std::string& language = "EN") : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("FireFliesMode_GamePlay"));
        REQUIRE(WaitsFor("FireFliesMode_GamePlay"));
    }
    Ref<FireflyJarCountingController> Game() { return Scene().FindFirst<FireflyJarCountingController>(); }
    void WaitUntilReady() { for (int i = 0; i < 100 && !Game()->CanDragFireflies(); ++i) world->Play(0.2f); }
    Ref<JarController> Jar(int number) { return Game()->object->Get<JarController>("Jar_" + std::to_string(number)); }
    /// A firefly out of the sky is let go over a jar.
    void Carry(const std::string& to)
    {
        WaitUntilReady();
        auto firefly = Game()->GetHintSourceFirefly()->object;
        firefly->name = "Taken";
        Do("drag Taken to " + to + " in 0.3");
        firefly->name = "Firefly";
    }
    size_t InSky()
    {
        return size_t(std::ranges::count_if(Game()->object->FindAll<FireflyController>(), [](auto& firefly) { return firefly->IsInSky(); }));
    }
};

}

TEST_CASE("jars are filled in their order, each asks aloud, all fireflies fly free, and the next night comes by itself")
{
    Collector child;
    for (int night = 0; night < 2; ++night) {
        child.WaitUntilReady();
        size_t wanted = 0;
        for (int number = 1; number <= 3; ++number) wanted += size_t(child.Jar(number)->TargetCount);
        CHECK(child.InSky() == std::min<size_t>(wanted, 9));
        for (int number = 1; number <= 3; ++number) {
            auto jar = child.Jar(number);
            CAPTURE(number);
            child.WaitUntilReady(), child.world->Play(4);
            CHECK(std::ranges::count(Sounds::heard, gamePlaySound::NumberWord(jar->TargetCount).name, &Sounds::Heard::clip) > 0);
            for (int count = 1; count <= jar->TargetCount; ++count) {
                child.WaitUntilReady();
                CHECK(child.InSky() <= 9);
                CHECK(child.InSky() >= std::min<size_t>(wanted--, 5));
                Sounds::heard.clear();
                child.Carry("Jar_" + std::to_string(number));
                child.world->Play(0.6f);
                REQUIRE(jar->CurrentCount() == count);
            }
        }
        child.world->Play(3);
        CHECK(child.Game()->State == FireflyJarCountingController::LevelComplete);
        for (int i = 0; i < 30 && child.Game()->State != FireflyJarCountingController::LevelIntro; ++i) child.world->Play(1);
        CHECK(child.Game()->State == FireflyJarCountingController::LevelIntro);
    }
}

TEST_CASE("a firefly answers a tap; a shut jar sends it home, and so does a full one")
{
    Collector child;
    child.WaitUntilReady();
    CHECK(child.Hops(*child.Game()->GetHintSourceFirefly()->object));
    child.Carry("Jar_2");
    child.world->Play(2);
    CHECK(child.Jar(2)->CurrentCount() == 0);
    while (!child.Jar(1)->IsFull()) child.Carry("Jar_1"), child.world->Play(0.6f);
    child.Carry("Jar_1");
    child.world->Play(2);
    CHECK(child.Jar(1)->CurrentCount() == child.Jar(1)->TargetCount);
    CHECK(child.Game()->CanDragFireflies());
}

TEST_CASE("who does not know what to do is shown it, in every language")
{
    Collector child("HI");
    child.WaitUntilReady();
    CHECK(!child.Sees("hand_click"));
    child.world->Play(3);
    CHECK(child.Sees("hand_click"));
    child.Carry("Jar_3");
    child.world->Play(5);
    CHECK(!child.Sees("hand_click"));
    child.world->Play(13);
    CHECK(child.Sees("hand_click"));
}

TEST_CASE("who leaves with a firefly in the hand, or while all fly away, finds a clean home")
{
    Collector child("AR");
    auto leave = [&] {
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        CHECK(!child.Sees("Taken"));
        CHECK(gameInputController::Instance->canInput);
    };
    child.WaitUntilReady();
    auto firefly = child.Game()->GetHintSourceFirefly()->object;
    firefly->name = "Taken";
    auto place = firefly->WorldPosition();
    auto pixel = Camera::ToScreen(place);
    child.Do("press 1 " + std::to_string(int(pixel.x)) + ' ' + std::to_string(Screen::height - int(pixel.y))), child.Do("move 1 600 400 0.3");
    CHECK(!(firefly->WorldPosition() == place));
    leave();

    StackManager::Instance->Run(OpenGame("FireFliesMode_GamePlay"));
    REQUIRE(child.WaitsFor("FireFliesMode_GamePlay"));
    for (int number = 1; number <= 3; ++number)
        while (!child.Jar(number)->IsFull()) child.Carry("Jar_" + std::to_string(number)), child.world->Play(0.6f);
    child.world->Play(6);
    leave();
}

TEST_CASE("nights can stand in the game's pack; those that cannot be played are left out")
{
    OwnData data;
    std::filesystem::create_directories(DataFolder() + "nights/Levels");
    REQUIRE(WriteFile(DataFolder() + "nights/Levels/FireflyLevels.json", R"([{"levelId": 7, "jarTargets": [2, 4], "jarColors": ["Purple"], "fireflySpawnCount": 6}])"));
    auto own = FireflyLevelsDatabase::Load(Pack::Open(DataFolder() + "nights")).levels;
    REQUIRE(own.size() == 1);
    CHECK(own[0].levelId == 7);
    CHECK(own[0].jarTargets == std::vector{2, 4});
    CHECK(own[0].jarColors == std::vector{Purple, Green, Purple});

    auto night = [](std::vector<int> targets, int fireflies = 20) {
        return FireflyLevelConfig{.jarTargets = targets, .fireflySpawnCount = fireflies};
    };
    CHECK(FireflyLevelDataProvider::Validate(night({2, 4, 9})) == "");
    CHECK(FireflyLevelDataProvider::Validate(night({0, 3})) == "Target 0 out of range 1-9.");
    CHECK(FireflyLevelDataProvider::Validate(night({5, 5, 1})) == "Duplicate jar target in same level.");
    CHECK(FireflyLevelDataProvider::Validate(night({1, 2, 3, 4})) == "jarTargets must have 2 to 3 entries.");
    CHECK(FireflyLevelDataProvider::Validate(night({2, 4, 9}, 14)) == "fireflySpawnCount 14 < required sum 15.");

    FireflyLevelDataProvider nights;
    nights.Initialize({{night({0, 3}), night({1, 2}), night({3, 4, 5})}});
    CHECK(nights.GetCurrentLevel().jarTargets.size() == 2);
    nights.AdvanceLevel(), nights.AdvanceLevel();
    CHECK(nights.GetCurrentLevel().jarTargets.size() == 2);
}
