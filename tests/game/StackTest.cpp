/*
 * Checks the stack of screens, what happens to waiting rewards when a game is left, and the
 * vibration patterns sent to the device. Screens builds a canvas with a stack and collects the
 * names that are announced. The rules for going back and for leaving are registered once under
 * made-up screen names, so a test chooses a rule by the name it pushes. All the leaving rules
 * share one counter, which is set anew for each case.
 */
#include "../kit/Actor.h"
#include "game/frame/StackManager.h"
#include "game/frame/VibationController.h"
#include "game/frame/gameInputController.h"
#include "kit/device/device.h"

namespace {

/// A canvas with a screen stack, and all that it announces.
struct Screens {
    Play play;
    Object& canvas = play.scene.AddChild("Canvas");
    std::string heard;
    // Declared after the string it writes to, so it ends before that string is gone.
    Subscription listening = StackManager::OnScreenStatusUpdatedEvent.Subscribe([this](bool, std::string name) { heard += name + " "; });

    Screens() { canvas.Add<gameInputController>(), canvas.Add<StackManager>(); }
    Object& Push(const std::string& name)
    {
        auto& screen = canvas.AddChild(name);
        StackManager::Instance->PushScreen(screen);
        return screen;
    }
    std::string Back()
    {
        // Forgets earlier announcements, so the result holds just those of this step back, each
        // name followed by a blank.
        heard.clear();
        StackManager::Instance->LeaveGame();
        return heard;
    }
};

int counter;
Ref<Object> Itself(StackManager&, Object& screen) { return screen; }
// Takes its own screen off and names the one that was under it.
Ref<Object> TheNext(StackManager& stack, Object&) { stack.PopScreeen(); return stack.PeekScreen(); }
Ref<Object> Nobody(StackManager&, Object&) { return {}; }

// Registered before the tests run. The calls are chained with &&, so each Add has to return true
// for the next to happen.
const bool known = BackRule::Add("Stays", Itself) && BackRule::Add("Gives way", TheNext) && BackRule::Add("Silent", Nobody)
    && ModeExit::Add({"Each", 0, [] {}, {&counter}}) && ModeExit::Add({"StickersGoOn", 0, [] {}, {&counter, RewardCounter::StickersGoOn}})
    && ModeExit::Add({"Once", 0, [] {}, {&counter, RewardCounter::Once}});

}

TEST_CASE("a screen goes from under another, and a rule says who is announced")
{
    Screens screens;
    // From the bottom up the stack becomes Below, Stays, Between, Gives way, Silent. Silent
    // announces nobody and is taken off the top; Between goes from the middle. Then Gives way
    // steps aside for Stays, which keeps its place however often one goes back.
    screens.Push("Below"), screens.Push("Stays");
    auto& between = screens.Push("Between");
    screens.Push("Gives way"), screens.Push("Silent");
    screens.play.Frames(2);
    auto& stack = *StackManager::Instance;
    CHECK(screens.Back() == "");
    stack.TakeOut(stack.PeekScreen());
    stack.TakeOut(between);
    CHECK(screens.Back() == "Stays ");
    CHECK(screens.Back() == "Stays ");
    CHECK(stack.PeekScreen(1)->name == "Below");
}

TEST_CASE("where no second one is wanted, what can be seen already isn't made again")
{
    Screens screens;
    auto ask = [](bool SpawnIfDuplicate) { return StackManager::Instance->SpawnPrefabFromResources("Effects/Burst", true, {}, SpawnIfDuplicate); };
    auto first = ask(false);
    REQUIRE(first);
    CHECK(!ask(false));
    CHECK(ask(true));
    // Hidden bursts don't count as there, so one may be made again.
    for (auto& burst : screens.canvas.Children()) burst->Hide();
    CHECK(ask(false));
}

TEST_CASE("gifts and stickers that wait when a child leaves go with the game, and count as each game counts")
{
    // The counter before and after leaving. With a sticker alone, 7 becomes 0 for Each and Once
    // but 8 for StickersGoOn; with nothing waiting, 3 stays 3.
    struct Case { const char* game; bool gift, sticker; int before, after; };
    for (auto [game, gift, sticker, before, after] : {Case{"Each", true, true, 6, 0}, {"Each", false, true, 7, 0}, {"Each", false, false, 3, 3},
                                                      {"StickersGoOn", true, true, 7, 1}, {"StickersGoOn", false, true, 7, 8},
                                                      {"Once", true, true, 6, 7}, {"Once", false, true, 7, 0}}) {
        INFO(game << ' ' << gift << sticker << ' ' << before);
        Screens screens;
        counter = before;
        screens.Push(game);
        if (gift) screens.canvas.AddChild("GiftBox");
        if (sticker) screens.canvas.AddChild("StickerCollect");
        screens.Back();
        screens.play.world.Play(0.8f);
        CHECK(counter == after);
        CHECK(!screens.canvas.Find("GiftBox"));
        CHECK(!screens.canvas.Find("StickerCollect"));
    }
}

TEST_CASE("a hand feels pulses in turn until they are cancelled")
{
    Play play;
    auto& hand = VibationController::Instance();
    // Reading also empties the list, so this throws away what was asked for before the test.
    Device::Asked();
    // Rests and pulses take turns, in milliseconds: rest 100, pulse 50, rest 100, pulse 70. The 2
    // is the entry from which it repeats, so after the first round only the rest of 100 and the
    // pulse of 70 return. With -1, further down, nothing repeats.
    hand.Vibrate({100, 50, 100, 70}, 2);
    play.world.Play(0.6f);
    CHECK(Device::Asked() == "vibrate 50\nvibrate 70\nvibrate 70\n");
    hand.vibrator_Cancel();
    play.world.Play(1);
    CHECK(Device::Asked() == "vibrate 0\n");
    hand.Vibrate({0, 20}, -1);
    play.world.Play(1);
    CHECK(Device::Asked() == "vibrate 20\n");
}
