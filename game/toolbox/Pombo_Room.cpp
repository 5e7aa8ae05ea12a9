/*
 * Runs a room as a strip that slides one width left to show a side screen and back again. A button
 * passes through Press, which locks the others, then Do plays a clip and its callback either
 * unlocks or slides on. After a slide the lock stays until SlideBack has finished. Pombo himself
 * is lent by the main screen, so he is fetched at the start and on each way back, and returned
 * when the room is disabled. The greeters on a side screen call SlideBack themselves when they are
 * done.
 */
#include "game/toolbox/Pombo_Room.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "kit/files/prefs.h"

REGISTER(Pombo_Room)
REGISTER(SpotlightGreetings)

static const bool closes = BackRule::Add("PomboRoom", [](StackManager&, Object& room) { return room.Get<Pombo_Room>()->OnCloseButtonPressed(); });

void Pombo_Room::Bind(Binder& b)
{
    b("MainContainer", MainContainer)("family", family)("friends", friends)("demo", demo)("close", close)("Help", Help)
     ("bugleBlow", bugleBlow)("danceRoom", danceRoom)("laugh", laugh)("OnClose", &Pombo_Room::OnClose)
     ("OnPomboTouched", &Pombo_Room::OnPomboTouched)("OnClickOfDanceButton", &Pombo_Room::OnClickOfDanceButton)
     ("OnClickOfBugleButton", &Pombo_Room::OnClickOfBugleButton)("OnClickOfFamilyButton", &Pombo_Room::OnClickOfFamilyButton)
     ("OnClickOfFriendsButton", &Pombo_Room::OnClickOfFriendsButton)
     ("OnClickOfGardenButton", &Pombo_Room::OnClickOfGardenButton)("CallDemoScreen", &Pombo_Room::CallDemoScreen);
}

void Pombo_Room::WhenEnabled()
{
    Prefs::Set("PomboRoomOpen", 1);
    MainScreen_Pombo::Instance->isFromDemoScreen = true;
    // Harmless while the room itself is in view, as SlideBack then finds no side screen and
    // returns.
    Listen(MainScreen_Pombo::HasShown, [this] { SlideBack(); });
    BgmusicChange::Instance->PlayFor(*this);
    // Starts the wait afresh, so the hand does not come at once in a room just opened.
    lastActivityTime = float(Clock::Now());
    OnInitPomboRoom();
}

void Pombo_Room::WhenDisabled()
{
    MainScreen_Pombo::Instance->isFromDemoScreen = false;
    MainScreen_Pombo::TakeBackFrom(*object);
}

void Pombo_Room::WhenResized()
{
    // The side screens wait one width to the right. At a width of 1000 they stand at 1000, and the
    // strip at -1000 brings one into view, so both must follow a resize.
    for (auto& screen : {family, friends, demo}) screen->position.x = object->FullSize().x;
    if (Side()) MainContainer->position.x = -object->FullSize().x;
}

/// Nobody has touched anything for a while: the hand shows that he can be touched.
void Pombo_Room::EachFrame()
{
    if (!Pointers::Touches().empty()) {
        Help->Stop();
        lastActivityTime = float(Clock::Now());
    } else if (Clock::Now() - lastActivityTime >= 15 && !Side()) {
        Help->Tap(MainScreen_Pombo::Instance->_PomboMain->object, 2);
        // Counts from the hint too, so it comes again after another 15 seconds without a touch.
        lastActivityTime = float(Clock::Now());
    }
}

// ---- he plays

void Pombo_Room::OnInitPomboRoom()
{
    auto& host = *MainScreen_Pombo::Instance;
    host.LendTo(*MainContainer->Find("Main/Pombo"), {}, 0.5f);
    host._PomboMain->Play("Intro/Idle", true);
}

/// While he does something the buttons wait.
bool Pombo_Room::Press(Ref<Object> pressed)
{
    if (isAnimationPlaying || !gameInputController::Instance->canInput) return false;
    gamePlaySound::Click();
    GameUIController::Instance().Object_Scale_Animation(pressed);
    // Sets the lock and returns true. Whoever gets true must see that it is released, in the
    // callback of Do or through SlideBack.
    return isAnimationPlaying = true;
}

void Pombo_Room::Do(const std::string& clip, Callback<void()> then)
{
    auto& pombo = *MainScreen_Pombo::Instance->_PomboMain;
    pombo.Play(clip);
    pombo.Queue("Intro/Idle", true);
    // The callback comes when the clip has run its length, as idle begins.
    CallAfter(Skeleton::LengthOf(clip), std::move(then));
}

void Pombo_Room::OnPomboTouched()
{
    static constexpr const char* ways[] = {"Touch_Tummy1", "Touch_Face_Mid", "Touch_Left_Hand", "Touch_Right_Leg"};
    if (isAnimationPlaying) return;
    PlayBeside(*this, laugh);
    // Takes the four ways in turn, the fifth touch being like the first. A touch takes no lock, so
    // its callback releases none: a button pressed meanwhile may hold it.
    Do(std::string("Intro/Pombo_Room_Touch/") + ways[touched++ % 4], [] {});
}

void Pombo_Room::OnClickOfDanceButton(Ref<Object> radio)
{
    static constexpr const char* dances[] = {"Po_Dance_HipMove", "Po_Dance_Kick", "Po_Dance_Legs_Up_Penguin", "Po_Dance_Roll_Over", "Po_Jump_Dance"};
    if (!Press(radio)) return;
    // Asked for in the main screen's name, since the room has music of its own from WhenEnabled.
    // EndFor must name the same owner.
    BgmusicChange::Instance->PlayFor(*MainScreen_Pombo::Instance, danceRoom);
    Do(std::string("Intro/Dance/") + dances[Random(5)], [this] {
        isAnimationPlaying = false;
        BgmusicChange::Instance->EndFor(*MainScreen_Pombo::Instance);
    });
}

void Pombo_Room::OnClickOfBugleButton(Ref<Object> bugle)
{
    if (!Press(bugle)) return;
    PlayBeside(*this, bugleBlow, 0.5f);
    Do("Intro/Blowing_Whistle", [this] { isAnimationPlaying = false; });
}

// ---- to the screens beside it

void Pombo_Room::OnClickOfFamilyButton(Ref<Object> sign)
{
    if (!Press(sign)) return;
    SayBeside(*this, *MainScreen_Pombo::Instance->_PomboMain, AssetBundleManager::LoadAudioFromAssetBundle("say_hello_family"), 0.3f);
    // The lock is kept on purpose: it holds through the visit, and SlideBack releases it.
    Do("Intro/Po_Say_Hello_Family", [this] { TransitTo(family); });
}

void Pombo_Room::OnClickOfFriendsButton(Ref<Object> sign)
{
    if (!Press(sign)) return;
    SayBeside(*this, *MainScreen_Pombo::Instance->_PomboMain, AssetBundleManager::LoadAudioFromAssetBundle("lets_meet_my_friends"), 0.3f);
    Do("Intro/Po_Lets_Meet_My_Friends", [this] { TransitTo(friends); });
}

Ref<Object> Pombo_Room::Side() const
{
    // Being shown is the only record of where the strip stands, so a side screen must stay hidden
    // unless it is visited.
    for (auto& screen : {family, friends, demo})
        if (screen->IsShown()) return screen;
    return {};
}

void Pombo_Room::TransitTo(Ref<Object> screen)
{
    // Before the move, so that it is seen sliding in and Side finds it from now on.
    screen->Show();
    Move(MainContainer, {-object->FullSize().x, Same}, 0.5f).By(Linear);
}

void Pombo_Room::SlideBack(float seconds)
{
    auto left = Side();
    if (!left) return;
    // Pombo is back in his place before the room slides into view.
    OnInitPomboRoom();
    close->Show();
    Move(MainContainer, {0, Same}, seconds).By(Linear).Then([this, left] {
        // Only now, since the screen is still seen during the slide. What was created on the stage
        // goes as well, so the next surprise finds it empty.
        left->Hide();
        for (auto& shown : demo->Find("Stage")->Children()) shown->Destroy();
        isAnimationPlaying = false;
    });
}

Ref<Object> Pombo_Room::OnCloseButtonPressed()
{
    // The room stays open and is returned as the current screen. Otherwise it leaves the stack, is
    // destroyed, and the screen below is returned.
    if (Side()) return SlideBack(), object;
    auto& stack = *StackManager::Instance;
    stack.PopScreeen();
    object->Destroy();
    return stack.PeekScreen();
}

// ---- the surprises

void Pombo_Room::CallDemoScreen(Ref<Object> sign)
{
    using Performance = Routine (ManagePomboParent::*)(Ref<Object>);
    static const std::map<std::string, Performance> performances = {{"Jump", &ManagePomboParent::StartJumpAnimation},
        {"PeekBoo", &ManagePomboParent::StartPickabooAnimation},
        {"Brush", &ManagePomboParent::StartBrushAnimation}, {"BalloonRelease", &ManagePomboParent::StartBalloonReleaseAnimation}};
    if (!Press(sign)) return;
    // Hidden during a surprise; SlideBack shows it again.
    close->Hide();
    TransitTo(demo);
    // A sign named Jump runs StartJumpAnimation on the demo screen. A name not in the table is
    // taken as that of a template under UIScreens, created on the stage.
    if (auto own = performances.find(sign->name); own != performances.end())
        demo->Get<SoundSource>()->Run((*ManagePomboParent::Instance.*own->second)(demo));
    else Create("UIScreens/" + sign->name, *demo->Find("Stage"));
}

// ---- who lives beside him

void SpotlightGreetings::WhenEnabled()
{
    // The screen is hidden after a visit, not destroyed, so light and names must be set back each
    // time.
    _SpotLight->alpha = 0;
    for (auto& one : people) one->object->Find("txtName")->scale = {};
    Run(StartLightAnimation());
}

Routine SpotlightGreetings::StartLightAnimation()
{
    co_await Seconds(0.7f);                                 // the strip has come to rest
    _SpotLight->position.x = people.front()->object->position.x;
    Fade(_SpotLight, 1, 0.3f);
    PlayBeside(*this, _lightFocus);
    co_await Seconds(0.3f);

    for (size_t i = 0; i < people.size(); ++i) {
        // The light already stands on the first one. For the others it arrives before the greeting
        // begins.
        if (i) co_await Move(_SpotLight, {people[i]->object->position.x, Same}, 0.5f).By(OutBack);
        // Waits for the whole greeting, so no two speak at once. There must be a voice for each of
        // the people, in the same order.
        co_await Greet(people[i], voices[i]);
    }
    co_await Fade(_SpotLight, 0, 0.3f);

    object->Above<Pombo_Room>()->SlideBack();
}

/// In languages that he does not speak he waves as long.
Routine SpotlightGreetings::Greet(Ref<Skeleton> one, std::string voice)
{
    auto name = one->object->Find("txtName");
    one->Play("wave");
    one->Queue("idle", true);
    Scale(name, {1, 1, 1}, 0.3f).By(OutBack);
    co_await Seconds(0.3f);

    auto words = AssetBundleManager::CanSay(voice) ? AssetBundleManager::LoadAudioFromAssetBundle(voice) : Clip();
    SayBeside(*this, *one, words);
    // A voice of 3 seconds gives 3.7, one of 1 second gives 2.3.
    co_await Seconds(std::max(words.seconds, 1.6f) + 0.7f);

    // Not waited for: the name shrinks while the light moves on.
    Scale(name, {}, 0.3f);
}
