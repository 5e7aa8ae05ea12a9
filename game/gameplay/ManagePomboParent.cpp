#include "game/gameplay/ManagePomboParent.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/MainScreen_Pombo.h"

REGISTER(ManagePomboParent)

static constexpr float size = 0.55f, ground = -262, below = -900;

void ManagePomboParent::Bind(Binder& b)
{
    b("laughPombo", laughPombo)("peekaboo_In", peekaboo_In)("Tummy1", Tummy1)
     ("BalloonRealeaseSound", BalloonRealeaseSound)("bubblePop", bubblePop)("ballSounds", ballSounds);
}

void ManagePomboParent::AtCreation()
{
    Known::AtCreation();
    pombo = object->Get<Skeleton>();
}

void ManagePomboParent::WhenEnabled()
{
    Listen(gamePlaySound::Says, [this](Clip voice) { pombo->Speak(voice); });
}

// ---- what happens within his motions

void ManagePomboParent::Hear(const std::string& what)
{
    if (object->Parent() != stage) return;                  // the curtain has taken him
    static constexpr std::array count{"one", "two", "three"};
    if (auto number = std::find(count.begin(), count.end(), what); number != count.end())
        return gamePlaySound::Instance->numSound(int(number - count.begin()) + 1);
    if (what == "Side") Hop();
    else if (what == "let_go") LetGo();
    else if (what == "pop") PopBubble();
    else if (what == "rustle") Punch(hideout, &Object::rotation, {0, 0, 4}, 0.5f, 5);
    else if (what == "Play_Audio") PlayBeside(*this, ballSounds[size_t(landings++) % ballSounds.size()]);
    else if (what.starts_with("Intro/Hahaha")) PlayBeside(*this, laughPombo);
    else if (AssetBundleManager::CanSay(what)) Speak(what);
}

void ManagePomboParent::Speak(const std::string& line)
{
    auto clip = AssetBundleManager::LoadAudioFromAssetBundle(line);
    PlayBeside(*this, clip);
    pombo->Speak(clip);
}

// ---- coming and going

/// There is one of him: who stood beside the game must be gone before he comes.
Routine ManagePomboParent::MakeRoom(float lock)
{
    gameInputController::Instance->DisableInputForDelay(lock);
    if (LionScriptGamePlay::IsHere()) LionScriptGamePlay::Instance->SideStepOut();
    co_await Seconds(Skeleton::LengthOf("Side_Step_R"));
}

void ManagePomboParent::Appear(Object& screen, Vec3 place)
{
    MainScreen_Pombo::Instance->LendTo(screen, place, size);
    stage = screen;
    whenSomethingHappens = pombo->Happened.Subscribe([this](std::string what) { Hear(what); });
}

Routine ManagePomboParent::Rise(Ref<Object> screen, Vec3 place)
{
    Appear(*screen, {place.x, below});
    pombo->Play("Intro/Idle", true);
    co_await Move(object, place, 0.45f).By(OutBackBy(0.8f));
}

Routine ManagePomboParent::Act(std::string clip)
{
    pombo->Play(clip);
    co_await Seconds(Skeleton::LengthOf(clip));
}

Routine ManagePomboParent::Sink()
{
    co_await Move(object, {Same, below}, 0.3f).By(InQuart);
    auto& host = MainScreen_Pombo::Instance;
    host->Run(host->moveLionInside());
}

// ---- jumping together

Routine ManagePomboParent::StartJumpAnimation(Ref<Object> screen)
{
    co_await MakeRoom(7);
    co_await Rise(screen, {0, ground});
    hops = landings = 0;
    co_await Act("Intro/Po_Lets_Jump");
    co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_P");
    for (int round = 0; round < 2; ++round) co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_Loop");
    co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_R");
    co_await Sink();
}

/// Three hops a round: to the right, to the middle and to the left; then back to the middle, right and middle.
void ManagePomboParent::Hop()
{
    static constexpr float ways[2][3] = {{250, 0, -250}, {0, 250, 0}};
    auto& way = ways[hops++ % 2];
    Sequence(object).Next(Move(object, {way[0], Same}, 0.59f)).Pause(0.41f).Next(Move(object, {way[1], Same}, 0.59f)).Pause(0.41f)
        .Next(Move(object, {way[2], Same}, 0.59f));
}

// ---- brushing his teeth

Routine ManagePomboParent::StartBrushAnimation(Ref<Object> screen)
{
    co_await MakeRoom(15);
    co_await Rise(screen, {0, ground});
    co_await Act("Intro/Hey friend check out my teeth I brush");
    co_await Act("Intro/Po_EEE");
    co_await Seconds(1);
    co_await Sink();
}

// ---- a balloon, let go on the count of three

Routine ManagePomboParent::StartBalloonReleaseAnimation(Ref<Object> screen)
{
    co_await MakeRoom(10);
    co_await Rise(screen, {-180, ground});
    co_await Act("Intro/Po_Release_Balloon");
    co_await Act("Intro/Po_Release_Balloon_Laugh");
    co_await Seconds(0.5f);                                 // he looks after it
    co_await Sink();
}

/// It leaves his hand for good, and sways to one side and then, the next time, to the other.
void ManagePomboParent::LetGo()
{
    Object& screen = *object->Parent();
    auto& balloon = Create("Effects/PomboBalloon", screen);
    balloon.SetWorldPosition(object->ToWorld() * pombo->On("handR", {84, 180}));
    float side = ++flights % 2 ? 1 : -1;
    Move(balloon, {Same, screen.FullSize().y / 2 + 60}, 1.9f).By(InQuad);
    Move(balloon, {balloon.position.x + side * 150, Same}, 1.9f).By(InOutSine);
    Sequence(balloon).Next(Rotate(balloon, {0, 0, side * -14}, 0.6f)).Next(Rotate(balloon, {0, 0, side * 8}, 0.6f))
        .Next(Rotate(balloon, {0, 0, side * -8}, 0.7f));
    PlayBeside(*this, BalloonRealeaseSound);
}

// ---- among many balloons

/// He blows a bubble, and pops it.
Routine ManagePomboParent::StartBalloonPopAnimation(Ref<Object> screen)
{
    co_await MakeRoom(1);
    co_await Rise(screen, {0, ground});
    pombo->Play("Intro/Po_Woow_Pop_Bubble");
    pombo->Queue("Intro/Idle", true);
}

void ManagePomboParent::PopBubble()
{
    auto& drops = Create("Effects/BubbleBurst", *object->Parent());
    drops.SetWorldPosition(object->ToWorld() * Vec3{270, 444});
    drops.Destroy(1);
    PlayBeside(*this, bubblePop);
}

void ManagePomboParent::LookAtBalloons()
{
    pombo->Play("Intro/Po_Look_Bubble");
    pombo->Queue("Intro/Idle", true);
}

// ---- peekaboo

/// Three places to hide come up. He looks out of each of them, and at the last one he stays and laughs.
Routine ManagePomboParent::StartPickabooAnimation(Ref<Object> screen)
{
    co_await MakeRoom(7);
    auto hideouts = screen->Find("Hideouts");
    std::vector<Ref<Object>> places;
    for (auto& place : hideouts->Children()) {
        Vec3 up = place->position;
        place->position.y -= 300;
        Move(*place, up, 0.5f).By(OutBackBy(1)).After(0.15f * float(places.size()));
        places.push_back(*place);
    }
    hideouts->Show();
    co_await Seconds(0.7f);

    Shuffle(places);
    for (size_t i = 0; i < places.size(); ++i) {
        if (i) co_await Move(object, {Same, below}, 0.3f).By(InQuart);
        co_await Peek(places[i]);
    }
    PlayBeside(*this, Tummy1);
    co_await Act("Intro/Pombo_Room_Touch/Touch_Tummy1");
    for (auto& place : places) Move(place, {Same, -300}, 0.4f).By(InBackBy(1));
    co_await Sink();
}

Routine ManagePomboParent::Peek(Ref<Object> place)
{
    hideout = place;
    Object& all = *place->Parent();
    Vec3 behind{place->LocalPosition().x, 12 - all.FullSize().y / 2};
    Appear(all, {behind.x, below});
    object->SetOrder(0);
    pombo->Play("Intro/Po_Peekaboo");
    PlayBeside(*this, peekaboo_In);
    co_await Seconds(pombo->mix);                           // he crouches by now

    object->position = behind;
    co_await Seconds(Skeleton::LengthOf("Intro/Po_Peekaboo") - pombo->mix);
}
