#include "ChildAtHome.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/vehicle/VehicleModeController.h"

namespace {

struct Driver : ChildAtHome {
    explicit Driver(const std::string& language = "EN") : ChildAtHome(language) { Open(); }
    void Open()
    {
        GameRow::With(&GameRow::tile, "CarMode")->Open();
        world->Play(6);
        REQUIRE(Scene().name == "Vehicle");
    }
    VehicleModeController& Ride() { return *VehicleModeController::Instance; }
    Vec3 Car() { return Scene().FindFirst<CarSpeed>()->object->position; }
    void Begin()
    {
        Do("tap Ok");
        world->Play(13);
        REQUIRE(Ride().UserHasControl);
    }
    /// Drives on, with the foot on the pedal for so many seconds of each four.
    void Drive(float pressed = 4)
    {
        for (int i = 0; i < 60 && !Ride().GameEnd; ++i) {
            for (auto& pedal : Scene().FindAll<Pedal>()) pedal->isHeld = false;
            Do("press 1 1127 621");
            world->Play(pressed);
            Do("release 1");
            world->Play(4 - pressed);
        }
        CHECK(Ride().GameEnd);
    }
    void Home()
    {
        Do("key Escape"), world->Play(0.5f), Do("key Escape"), world->Play(6);
        CHECK(Scene().name == "Main");
    }
};

}

TEST_CASE("three rides bring 1, 2 and 3, whoever holds the pedal all the way or lets go everywhere")
{
    for (std::string language : {"EN", "HI"}) {
        CAPTURE(language);
        Driver child(language);
        child.Begin();
        for (int number = 1; number <= 3; ++number) {
            CAPTURE(number);
            CHECK(CarModeManager::Instance().currentLetter() == number);
            child.Drive(number == 2 ? 1.5f : 4);
            child.world->Play(9);
            child.Do("tap NextButton");
            child.world->Play(17);
            REQUIRE(child.Ride().UserHasControl);
        }
        child.Home();
    }
}

TEST_CASE("who leaves a ride finds the home, and the same number when he comes back")
{
    Driver child("AR");
    for (int visit = 0; visit < 3; ++visit) {
        child.Begin();
        child.Do("press 1 1127 621"), child.world->Play(float(visit) * 3 + 1), child.Do("release 1");
        CHECK(CarModeManager::Instance().currentLetter() == 1);
        child.Home();
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        child.Open();
    }
}
