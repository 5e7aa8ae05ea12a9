#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "game/rooms/RoomThing.h"

namespace {

struct Guest : ChildAtHome {
    explicit Guest(const std::string& language = "EN") : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("PomboRoomRewamp"));
        REQUIRE(WaitsFor("PomboRoomRewamp"));
        world->Play(4);
    }
    Ref<PomboRoomRewamp> Room() { return Scene().FindFirst<PomboRoomRewamp>(); }
    void TouchEverything(const std::string& room)
    {
        for (auto& thing : Scene().FindNamed(room)->FindAll<RoomThing>()) {
            CAPTURE(thing->object->name);
            Vec3 place = thing->object->position;
            Sounds::heard.clear();
            Do("tap " + room + "/" + thing->object->name);
            world->Play(2.2f);
            CHECK(!Sounds::heard.empty());
            CHECK(thing->object->position == place);
        }
    }
    bool IsHome() { return StackManager::Instance->GetPeekScreenName() == "MainScreen"; }
};

}

TEST_CASE("a guest goes through all rooms, touches everything, and finds home from each")
{
    for (auto language : {"EN", "AR"}) {
        CAPTURE(language);
        Guest child(language);
        child.TouchEverything("OwnRoom");
        for (auto toy : {"Flute", "Balls", "Radio", "Monkey"}) {
            child.Do("tap Bar/" + std::string(toy));
            child.world->Play(10);
            CHECK(child.Room()->Pombo()->ButtonsClickble);
        }
        child.Do("tap door_family"), child.world->Play(6);
        CHECK(child.Room()->PomboState == PresentRoom::FamilyRoom);
        child.TouchEverything("Family");
        for (auto who : {"Father", "Mother", "Baby", "Cat"}) child.Do("tap Family/" + std::string(who)), child.world->Play(1);
        child.world->Play(6);
        child.Do("tap Family/Bar/button_friends"), child.world->Play(9);
        CHECK(child.Room()->PomboState == PresentRoom::FriendsRoom);
        child.world->Play(60);                              // they dance meanwhile
        for (int i = 0; i < 30 && child.Room()->PomboState != PresentRoom::PomboRoom; ++i) child.Do("key Escape"), child.world->Play(1);
        child.world->Play(6);
        CHECK(child.Room()->PomboState == PresentRoom::PomboRoom);
        child.Do("tap Close"), child.world->Play(6);
        CHECK(child.IsHome());
    }
}
