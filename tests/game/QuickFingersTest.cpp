#include "Garden.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/colouring/SvgHandler.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/pixels.h"
#include "kit/files/files.h"
#include <set>

namespace {

/// MINUTES=60 ./game_tests -tc="ten taps a second*" plays for an hour in each place.
float Minutes()
{
    auto* wish = std::getenv("MINUTES");
    return wish ? std::stof(wish) : 0.5f;
}

/// Ten taps a second, anywhere but on what leads away.
void Tickle(ChildAtHome& child, const std::set<std::string>& leadsAway, unsigned seed = 3, float minutes = Minutes())
{
    RandomSource chance{seed};
    for (double end = Clock::Now() + 60 * minutes; Clock::Now() < end; child.world->Play(1 / 30.0f)) {
        int x = chance.Whole(0, Screen::width), y = chance.Whole(0, Screen::height);
        auto hit = Pointers::Under({float(x), float(Screen::height - y)});
        bool isAway = false;
        for (Object* o = hit.empty() ? nullptr : hit.front().Get(); o; o = o->Parent()) isAway |= leadsAway.contains(o->name);
        if (!isAway) child.Do("tap " + std::to_string(x) + ' ' + std::to_string(y));
    }
}

/// Every few seconds it comes back from whatever has opened over the place.
void TickleAt(const std::string& place, ChildAtHome& child, const std::set<std::string>& leadsAway)
{
    for (unsigned round = 0; float(round) < Minutes() * 15; ++round) {
        Tickle(child, leadsAway, round, 1 / 15.0f);
        for (int back = 0; back < 4 && StackManager::Instance->GetPeekScreenName() != place; ++back)
            child.world->Play(1.5f), child.Do("key Escape"), child.world->Play(1);
        REQUIRE(StackManager::Instance->GetPeekScreenName() == place);
    }
    child.world->Play(1), child.Do("tap 2 2");              // nothing lies under the mouse any more
}

using Looks = std::map<std::string, Transform>;

/// How everything stands that shows below a place.
Looks LooksOf(Object& place)
{
    Looks all;
    for (auto& thing : place.Tree()) {
        if (!thing->IsActive()) continue;
        std::string path;
        for (Object* o = thing.Get(); o->Parent(); o = o->Parent()) path = o->name + '/' + path;
        all[path] = thing->From({});
    }
    return all;
}

bool IsSame(const Transform& one, const Transform& other)
{
    return (one.x - other.x).Length() < 0.002f && (one.y - other.y).Length() < 0.002f && (one.origin - other.origin).Length() < 0.1f;
}

/// The same without what moves by itself, now and then.
Looks StillLooksOf(Object& place, ChildAtHome& child)
{
    auto all = LooksOf(place);
    for (int look = 0; look < 10; ++look) {
        child.world->Play(0.7f);
        auto now = LooksOf(place);
        std::erase_if(all, [&](auto& thing) { return !now.contains(thing.first) || !IsSame(thing.second, now[thing.first]); });
    }
    return all;
}

/// What has another size, turn or place now.
std::string Changes(const Looks& before, Object& place)
{
    std::string all;
    auto now = LooksOf(place);
    for (auto& [path, look] : before)
        if (now.contains(path) && !IsSame(look, now[path])) all += path + ' ';
    return all;
}

}

TEST_CASE("ten taps a second in Pombo's rooms: afterwards everybody has his size, his place and his voice")
{
    for (std::string room : {"OwnRoom", "Family", "Friends"}) {
        CAPTURE(room);
        ChildAtHome child;
        StackManager::Instance->Run(OpenGame("PomboRoomRewamp"));
        REQUIRE(child.WaitsFor("PomboRoomRewamp"));
        child.world->Play(4);
        if (room != "OwnRoom") child.Do(room == "Family" ? "tap door_family" : "tap door_friends"), child.world->Play(45);
        auto here = Scene().FindFirst<PomboRoomRewamp>();
        Object& place = *Scene().FindNamed(room);
        auto before = StillLooksOf(place, child);
        std::erase_if(before, [](auto& thing) { return thing.first.find("/Curtain_") != std::string::npos; });      // as the light is
        auto pombo = here->Pombo()->object->From({});

        Tickle(child, {"Close", "door_family", "door_friends", "button_garden", "button_pombo", "button_family", "button_friends"});
        child.world->Play(20);
        for (int wait = 0; wait < 60 && !here->AreThingsClickble(); ++wait) child.world->Play(1);
        CHECK(Changes(before, place) == "");
        CHECK(IsSame(here->Pombo()->object->From({}), pombo));
        CHECK(here->AreThingsClickble());

        auto people = room == "Family" ? std::vector<std::string>{"Father", "Mother", "Baby", "Cat"}
            : room == "Friends" ? std::vector<std::string>{"Zuli", "Mipsy", "Dravo"} : std::vector<std::string>{"Ray_Tummy", "Ray_Face_Mid"};
        for (auto& who : people) {
            Sounds::heard.clear();
            child.Do("tap " + who), child.world->Play(4);
            CHECK_MESSAGE(!Sounds::heard.empty(), who);
        }
    }
}

TEST_CASE("ten taps a second in the garden: afterwards friends, toys and trees have their size, their place and their voice")
{
    InTheGarden child;
    Object& meadow = *child.garden->Find("Content/Strips");
    auto before = StillLooksOf(meadow, child);
    for (float place : {0.1f, 0.4f, 0.7f, 0.95f}) {
        child.Meadow().ScrollTo(place * child.Meadow().Width(), 0.1f), child.world->Play(0.3f);
        Tickle(child, {"Close", "DrawingBoard"});
    }
    child.world->Play(20);
    for (std::string who : {"Pombo", "Zuli"}) {
        CHECK(child.ComesToRest(who));
        std::erase_if(before, [&](auto& thing) { return thing.first.find("/" + who) != std::string::npos; });         // they go for walks
        child.Shows(who);
        Sounds::heard.clear();
        child.Do("tap " + child.Tummy(who)), child.world->Play(1);
        CHECK(std::ranges::any_of(Sounds::heard, [](auto& sound) { return sound.clip.find("Laugh3") != std::string::npos; }));
    }
    CHECK(Changes(before, meadow) == "");
}

TEST_CASE("ten taps a second on who plays in the garden: his scene ends, and he and the toy are as before")
{
    InTheGarden child;
    auto toys = child.garden->FindAll<GardenStateInfo>();
    for (auto& toy : toys)
        for (std::string who : {"Pombo", "Zuli"}) {
            INFO(who << " on " << toy->object->name);
            child.Shows(toy->object->name);
            auto before = StillLooksOf(*toy->object, child);
            std::erase_if(before, [](auto& thing) { return thing.first.ends_with("/Note/"); });        // they rise where he plays
            child.Puts(who, toy->object->name);
            Tickle(child, {"Close", "DrawingBoard"}, 3, std::max(0.1f, Minutes() / 2 / float(toys.size())));
            for (int wait = 0; wait < 60 && !child.Rests(who); ++wait) child.world->Play(1);
            CHECK(child.Rests(who));
            child.world->Play(10);                          // a swing comes to rest by and by
            CHECK(Changes(before, *toy->object) == "");
        }
}

TEST_CASE("ten taps a second on the home: afterwards all that stands there has its size and its place")
{
    ChildAtHome child;
    child.world->Play(20);
    Object& home = *StackManager::Instance->CanvasUI().Find("MainBack");
    auto before = StillLooksOf(home, child);
    std::set<std::string> leadsAway;
    for (auto& button : StackManager::Instance->CanvasUI().FindAll<Button>()) leadsAway.insert(button->object->name);
    leadsAway.insert("UserNameLogo");
    Tickle(child, leadsAway);
    child.world->Play(45);
    CHECK(Changes(before, home) == "");
}

TEST_CASE("ten taps a second in the cabinet: afterwards toys, stickers and certificates have their size, their place and their sound")
{
    for (std::string shelf : {"Toy", "Sticker", "Certificate"}) {
        CAPTURE(shelf);
        ChildAtHome child;
        for (int id = 1; id <= 12; ++id)
            UserDataManager::CollectToyInXml(std::to_string(id)), UserDataManager::CollectStickerInXml("", 0, 0, std::to_string(id));
        child.Do("tap Gift-Sticker"), child.world->Play(3);
        child.Do("tap Btn-" + shelf), child.world->Play(6);
        Object& cabinet = *StackManager::Instance->CanvasUI().Find("Toy-StickerCollector");
        auto before = StillLooksOf(cabinet, child);
        TickleAt(cabinet.name, child, {"Btn-Close", "Btn-Toy", "Btn-Sticker", "Btn-Certificate"});
        child.world->Play(5);
        CHECK(Changes(before, cabinet) == "");
        Sounds::heard.clear();
        child.Do(shelf == "Certificate" ? "tap Certificate_1/Certificate_image" : "tap " + shelf + "/Window/Content/12"), child.world->Play(1);
        CHECK(!Sounds::heard.empty());
    }
}

TEST_CASE("ten taps a second on the album: no sticker is stuck into it, and all lie where they lay")
{
    ChildAtHome child;
    child.Do("create UIPrefeb/StickerCollect in Maincanvas"), child.world->Play(6);
    Object& album = *StackManager::Instance->CanvasUI().Find("StickerCollect(Clone)");
    auto before = StillLooksOf(album, child);
    Tickle(child, {"Back", "Next"});
    child.world->Play(5);
    CHECK(Changes(before, album) == "");
    CHECK(UserDataManager::GetStickerArrayData().empty());
}

TEST_CASE("ten taps a second in the gallery: each picture hangs as it hung, and opens")
{
    ChildAtHome child;
    for (auto name : {"1", "2", "3", "4", "5", "6"})
        REQUIRE(WriteFile(DataFolder() + "lettercoloringgallery/" + name + ".jpg", EncodeJpeg(Pixels(852, 590))));
    StackManager::Instance->Run(OpenGame("LetterColoring"));
    REQUIRE(child.WaitsFor("LetterColoring"));
    child.world->Play(6);
    auto& stack = *StackManager::Instance;
    Object& gallery = stack.SpawnPrefabFromResources("GalleryPopUp", true, SvgHandler::Book());
    stack.PushScreen(gallery), child.world->Play(2);
    auto before = StillLooksOf(gallery, child);
    TickleAt(stack.GetPeekScreenName(), child, {"Close"});
    child.world->Play(3);
    CHECK(Changes(before, gallery) == "");
    child.Do("tap GalleryPopUp/Window/Content/6"), child.world->Play(1);
    CHECK(stack.PeekScreen() != Ref<Object>(gallery));
}
