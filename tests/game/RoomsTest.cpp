#include "ChildAtHome.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/localisation/ConstantData.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "game/rooms/RoomThing.h"
#include "game/savedata/AudioManager.h"

namespace {

struct Guest : ChildAtHome {
    explicit Guest(const std::string& language = "EN") : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("PomboRoomRewamp"));
        REQUIRE(WaitsFor("PomboRoomRewamp"));
        world->Play(4);
    }
    Ref<PomboRoomRewamp> Room() { return Scene().FindFirst<PomboRoomRewamp>(); }
    /// Each thing sounds, and is where it was. Answers with their names.
    std::string TouchEverything(const std::string& room)
    {
        std::string all;
        for (auto& thing : Scene().FindNamed(room)->FindAll<RoomThing>()) {
            CAPTURE(thing->object->name);
            Vec3 place = thing->object->position;
            Sounds::heard.clear();
            Do("tap " + thing->object->Parent()->name + "/" + thing->object->name);
            world->Play(3);
            while (!gameInputController::Instance->canInput) world->Play(0.1f);
            CHECK(!Sounds::heard.empty());
            CHECK((thing->object->position - place).Length() < 0.01f);
            CHECK(std::abs(std::remainder(thing->object->rotation.z, 360.0f)) < 0.01f);
            all += thing->object->name + ", ";
        }
        return all;
    }
    void GoTo(const std::string& sign) { Do("tap " + sign), world->Play(9); }
    long Heard(const std::string& line) {
        return std::count_if(Sounds::heard.begin(), Sounds::heard.end(), [&](auto& sound) { return sound.clip.starts_with(line); });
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

TEST_CASE("left alone he says who he is, now and then, and asks for his name once; with sounds off only the tune plays")
{
    Guest child;
    Sounds::heard.clear();
    child.world->Play(200);
    CHECK(child.Heard("hi_im_pombo") >= 3);
    CHECK(child.Heard("DoyouRemeber") == 1);

    AudioManager::IsBtnSound = false;
    Sounds::heard.clear();
    for (auto thing : {"OwnRoom/teddy", "Bar/Flute", "Ray_Tummy"}) child.Do("tap " + std::string(thing)), child.world->Play(9);
    child.GoTo("door_friends"), child.world->Play(50);
    for (auto& sound : Sounds::heard) CHECK_MESSAGE((sound.clip == "RoomMusic" || sound.clip == "DanceLoopSound"), sound.clip);
    AudioManager::IsBtnSound = true;
}

TEST_CASE("Pombo feels a finger from the top of his hair down to his toes, and on the tip of his tail")
{
    Guest child;
    child.world->Play(5);
    auto pombo = child.Room()->Pombo()->object;
    struct Spot { Vec3 place; const char* answer; };
    for (auto& spot : {Spot{{0, 735}, "Touch_Face"}, {{0, 560}, "Touch_Face"}, {{0, 390}, "Touch_Face"},
                       {{205, 480}, "Touch_Face"}, {{0, 330}, "Touch_Tummy"},
                       {{40, 30}, "Touch_Right_Leg"}, {{190, 280}, "Touch_Tummy"}}) {
        INFO(spot.place.x << ' ' << spot.place.y);
        Sounds::heard.clear();
        Vec3 at = Camera::ToScreen(pombo->ToWorld() * spot.place);
        child.Do("tap " + std::to_string(int(at.x)) + ' ' + std::to_string(Screen::height - int(at.y))), child.world->Play(5);
        CHECK(child.Heard(spot.answer) == 1);
    }
}

TEST_CASE("the cat answers without ending the introduction, and father finishes what he says however often he is touched")
{
    Guest child;
    Sounds::heard.clear();
    child.Do("tap door_family"), child.world->Play(6);
    for (int touch = 0; touch < 3; ++touch) child.Do("tap Family/Cat"), child.world->Play(0.3f);
    child.world->Play(13);
    for (auto line : {"Cat_Meaw", "FatherIntro", "MotherIntro", "BabyIntro"}) CHECK_MESSAGE(child.Heard(line) == 1, line);
    for (int touch = 0; touch < 5; ++touch) child.Do("tap Family/Father"), child.world->Play(0.3f);
    CHECK(child.Heard("FatherSelfIntro") == 1);
    child.Do("tap Family/Mother");
    CHECK(child.Heard("MotherSelfIntro") == 1);
}

TEST_CASE("where nobody speaks the language all laugh and hum: nobody is shown in silence")
{
    Guest child("HI");
    Sounds::heard.clear();
    child.Do("tap door_family"), child.world->Play(20);
    for (auto who : {"Pombo", "Father", "Mother", "Baby"}) CHECK_MESSAGE(child.Heard(std::string(who) + "_Joy") > 0, who);
}

TEST_CASE("turned into a square screen the rooms still show all who live there")
{
    Guest child;
    child.Do("resize 1024x768"), child.world->Play(1);
    CHECK(Scene().FindNamed("PomboRoomRewamp")->FullSize().x > 1130);
    child.Do("resize 1280x720"), child.world->Play(1);
}

TEST_CASE("who presses a sign in the last second before a dance still finds home")
{
    Guest child;
    for (int tenth = 0; tenth <= 11; ++tenth) {
        CAPTURE(tenth);
        child.GoTo("door_friends");
        child.Do("tap Friends/ToyChair");                   // the friends dance 12 seconds later, unless they are still being introduced
        child.world->Play(60);
        while (child.Room()->Side()->IsDancing()) child.world->Play(1);
        child.Do("tap Friends/ToyChair"), child.world->Play(11.9f - 0.1f * float(tenth));
        child.Do("tap Friends/Bar/button_pombo");
        for (int press = 0; press < 40 && !child.Room()->AreThingsClickble(); ++press) child.world->Play(1);
        for (int press = 0; press < 40 && child.Room()->PomboState != PresentRoom::PomboRoom; ++press) child.Do("key Escape"), child.world->Play(1);
        child.world->Play(5);
        CHECK(child.Room()->PomboState == PresentRoom::PomboRoom);
        CHECK(child.Room()->Pombo()->ButtonsClickble);
        CHECK(child.Room()->AreThingsClickble());
    }
    child.Do("tap Close"), child.world->Play(6);
    CHECK(child.IsHome());
}

TEST_CASE("at each feast its own things are there, whichever way round the room is; on ordinary days none of them")
{
    struct Feast { Themes theme; std::vector<std::string> things, missing; };
    const std::vector<std::string> easter{"Egg_Desi", "Easter With Rabbit Egg", "Jhumer_2", "BucketRight", "EggLeft", "Toy Chair Theme", "Easter_Pot", "Pot Rabbit"};
    const std::vector<Feast> feasts{{Themes::SpringTheme, {"duck", "pot_tulips", "ToyChair"},
        {"tree", "stars", "pot_hearts", "garland_1", "pumpkin"}}, {Themes::Christmas, {"tree", "stars", "duck"}, {"pot_tulips", "pumpkin"}},
        {Themes::PomboValentine, {"pot_hearts", "garland_1"}, {"pot_tulips", "tree"}},
        {Themes::Easter, easter, {"ToyChair", "stars"}}, {Themes::Halloween, {"pumpkin", "pot_tulips"}, {"duck", "tree", "garland_1"}}};
    for (auto& [theme, things, missing] : feasts) {
        CAPTURE(int(theme));
        ConstantData::ActiveTheme = theme;
        PomboRoomRewamp::SwitchPositionPomboRoom = theme == Themes::Christmas || theme == Themes::Easter;
        Guest child;
        std::string there = child.TouchEverything("OwnRoom");
        child.GoTo("door_family"), there += child.TouchEverything("Family");
        child.GoTo("Family/Bar/button_friends"), there += child.TouchEverything("Friends");
        for (auto& thing : things) CHECK_MESSAGE(there.find(thing + ",") != std::string::npos, thing);
        for (auto& thing : missing) CHECK_MESSAGE(there.find(thing + ",") == std::string::npos, thing);
        if (theme != Themes::Easter) for (auto& thing : easter) CHECK_MESSAGE(there.find(thing + ",") == std::string::npos, thing);
    }
    ConstantData::ActiveTheme = Themes::SpringTheme;
    PomboRoomRewamp::SwitchPositionPomboRoom = false;
}

TEST_CASE("the older room shows who lives there and every surprise, and each time leads back to Pombo")
{
    ChildAtHome child;
    StackManager::Instance->SpawnUIScreen("PomboRoom");
    child.world->Play(2);
    for (auto sign : {"Radio", "Bugle", "Family", "Friends", "Jump", "PeekBoo", "Brush", "BalloonRelease", "PomboBalloonPopScreen", "CollectGiftScreen", "FindPomboGiftScreen"}) {
        CAPTURE(sign);
        child.Do("tap " + std::string(sign));
        child.world->Play(5);
        for (int seconds = 5; seconds < 60 && (!child.Sees("Main/Pombo/Pombo_CC") || Scene().FindNamed("MainContainer")->position.x < -1); ++seconds)
            child.world->Play(1);
        CHECK(child.Sees("Main/Pombo/Pombo_CC"));
        child.world->Play(2);
    }
    child.Do("tap Family"), child.world->Play(6);
    child.Do("key Escape"), child.world->Play(2);           // from beside it leads back into the room
    CHECK(StackManager::Instance->GetPeekScreenName() == "PomboRoom");
    child.Do("tap Close"), child.world->Play(2);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");

    StackManager::Instance->SpawnUIScreen("PomboRoom");
    child.world->Play(5);
    child.Do("tap Garden"), child.world->Play(8);
    CHECK(StackManager::Instance->GetPeekScreenName() == "NewActivityCC");
}
