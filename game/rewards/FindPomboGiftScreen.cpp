/*
 * Plays a hiding game with three boxes. Pombo is lent to one of them and ducks, and the boxes
 * change places before input is switched on. From there a tap, or the end of Wait, leads into
 * OpenGift: a wrong first guess shows Zuli and goes back to the shuffling, the other openings show
 * Pombo and hand over to the host. hideout keeps the box he went into, and the input gate together
 * with waiting keeps two openings from running at once.
 */
#include "game/rewards/FindPomboGiftScreen.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/PomboBeside.h"
#include "game/gameplay/ScreenManager.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/prefs.h"
#include "kit/ui/screen.h"

REGISTER(FindPomboGiftScreen)

static constexpr float size = 0.56f;                        // of who jumps out
static constexpr Vec3 hidden{0, -640}, lookingOut{0, -430}; // in the box, from the middle of what is seen

void FindPomboGiftScreen::Bind(Binder& b)
{
    b("AllBoxParent", AllBoxParent)("Title", Title)("Rabbit", Rabbit)("hand", hand)("Gift_Entry", Gift_Entry)
     ("Gift_Shake", Gift_Shake)("Gift_OpenPombo", Gift_OpenPombo)("Gift_OpenZuuli", Gift_OpenZuuli)("Zuuli_NoNo", Zuuli_NoNo)
     ("Lion_Surprise", Lion_Surprise)("Cheering", Cheering)("Gift_Shake_Haha_1", Gift_Shake_Haha_1)
     ("Gift_Shake_Haha_2", Gift_Shake_Haha_2)("Gift_ShuffleSound", Gift_ShuffleSound)("Box_Tap", Box_Tap)
     ("Box_Close", Box_Close)("Box_Close_All", Box_Close_All)("OnGiftBoxClick", &FindPomboGiftScreen::OnGiftBoxClick);
}

void FindPomboGiftScreen::AtFirstFrame()
{
    // This is the order of arrival. Wait mixes the list later, so an index does not tell where a
    // box stands.
    for (auto& box : AllBoxParent->FindAll<PresentBox>(Among::All)) boxes.push_back(box);
    // Narrow pictures get the boxes 50 lower: 1024 by 768 gives 1024 <= 1152 and moves them, 1920
    // by 1080 gives 1920 > 1620 and does not.
    if (float(Screen::width) <= 1.5f * float(Screen::height)) AllBoxParent->position.y -= 50;
    Run(StartAnimation());
}

// ---- he hides

/// Pombo leaves; when the boxes have come, he is in one of them.
Routine FindPomboGiftScreen::StartAnimation()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    // Taps stay off through arrival, hiding and shuffling; ShuffleGiftBoxes turns them on when the
    // boxes have come to rest.
    gameInputController::Instance->DisableInput();
    mascot.Run(mascot.DanceReverse());
    co_await Seconds(0.4f);

    mascot.SideStepOut();
    Title->Show();
    co_await Seconds(0.8f);

    object->Get<PomboBeside>()->Stand({-414, 58}, 0.545f, false);           // a finger meets him even where he cannot be seen
    // Box 2 starts at 0.4 and falls for 0.45 seconds, so its sound at 0.82 meets the landing at
    // 0.85, within the second waited below.
    for (size_t i = 0; i < boxes.size(); ++i) boxes[i]->Arrive(0.2f * float(i)), PlayBeside(*this, Gift_Entry, 0.42f + 0.2f * float(i));
    co_await Seconds(1);

    co_await Hide(boxes[Random(3)]);
    co_await ShuffleGiftBoxes();
}

/// He looks out of his box and is gone: whoever keeps an eye on it will find him.
Routine FindPomboGiftScreen::Hide(Ref<PresentBox> box)
{
    auto& host = *MainScreen_Pombo::Instance;
    hideout = box;
    box->Open();
    if (LocaleManager::Code() == "EN") PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("IntroVocalSounds"), 0.2f);
    else PlayBeside(*this, Gift_Shake_Haha_1, 0.2f);
    host.LendTo(*box->PomboContainer, hidden, size);
    host._PomboMain->Play("wave");
    co_await Move(host._PomboMain->object, lookingOut, 0.4f).By(OutBackBy(1.2f)).After(0.2f);
    co_await Seconds(1.1f);

    co_await Move(host._PomboMain->object, hidden, 0.3f).By(InQuad);
    // He is taken away while the lid is still open; from here on hideout alone tells where he is.
    host.DisablePombo();
    box->CloseLid();
    PlayBeside(*this, Box_Close, 0.2f);
    co_await Seconds(0.5f);
}

/// A child of three can follow them.
Routine FindPomboGiftScreen::ShuffleGiftBoxes()
{
    // The swaps go by index, not by place: A B C becomes B A C, then C A B, then A C B. The pause
    // of 0.95 has to outlast the move of 0.85, since Swap takes the current positions as goals and
    // would fix a place in mid-flight.
    for (auto [one, other] : {std::pair{0, 1}, std::pair{1, 2}, std::pair{0, 2}}) {
        Swap(*boxes[one], *boxes[other]);
        PlayBeside(*this, Gift_ShuffleSound);
        co_await Seconds(0.95f);
    }
    gameInputController::Instance->EnableInput();
    waiting = Run(Wait());
}

/// One passes in front and the other behind, in flat arcs.
void FindPomboGiftScreen::Swap(PresentBox& one, PresentBox& other)
{
    Vec3 from = one.object->position, to = other.object->position, middle = (from + to) * 0.5f, full = one.object->scale;
    one.object->SetOrder(2);
    other.object->SetOrder(0);
    MoveAlong(one.object, {middle - Vec3{0, 46}, to}, 0.85f).By(InOutQuad);
    MoveAlong(other.object, {middle + Vec3{0, 46}, from}, 0.85f).By(InOutQuad);
    Sequence(one.object).Next(Scale(one.object, full * 1.06f, 0.42f)).Next(Scale(one.object, full, 0.42f));
    Sequence(other.object).Next(Scale(other.object, full * 0.94f, 0.42f)).Next(Scale(other.object, full, 0.42f));
}

/// Two boxes shake now and then, and somebody giggles. After ten seconds he cannot wait any longer.
Routine FindPomboGiftScreen::Wait()
{
    // The hand points at the box that really holds him. The stored GiftHint keeps it away the next
    // time.
    if (!Prefs::GetInt("GiftHint")) hand->Tap(hideout->object);
    Prefs::Set("GiftHint", 1);
    for (int i = 0; i < 2; ++i) {
        co_await Seconds(4);
        // Giggle takes the first two of the list, so mixing it gives a random pair; the boxes
        // themselves do not move.
        Shuffle(boxes);
        Giggle();
    }
    co_await Seconds(2);
    // Off before OpenGift starts, or a tap could open a second box at the same time.
    gameInputController::Instance->DisableInput();
    Run(OpenGift(hideout, false));
}

void FindPomboGiftScreen::Giggle()
{
    boxes[0]->Rattle(), boxes[1]->Rattle();
    PlayBeside(*this, Gift_Shake);
    PlayBeside(*this, shakeSoundCounter++ % 2 ? Gift_Shake_Haha_1 : Gift_Shake_Haha_2, 0.2f);
}

// ---- a box is opened

void FindPomboGiftScreen::OnGiftBoxClick(Ref<Object> touched)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInput();
    Stop(waiting);
    auto box = touched->Get<PresentBox>();
    // The count goes up with each tap that gets through. A first tap on a wrong box gives 1 and so
    // Zuli; a second gives 2, and Pombo jumps out of whichever box was touched.
    Run(OpenGift(box, ++userTouchCount == 1 && box != hideout));
}

Routine FindPomboGiftScreen::OpenGift(Ref<PresentBox> box, bool isZuli)
{
    hand->Stop();
    PlayBeside(*this, Box_Tap);
    PlayBeside(*this, Gift_Shake, 0.15f);
    box->Rattle();
    co_await Seconds(0.5f);

    box->Open();
    Create("Effects/Popper", *box->Inside);
    if (isZuli) co_await ShowZuli(box);
    else co_await ShowPombo(box);
}

Routine FindPomboGiftScreen::ShowZuli(Ref<PresentBox> box)
{
    auto zuli = Rabbit->object;
    PlayBeside(*this, Gift_OpenZuuli);
    zuli->MoveUnder(*box->PomboContainer, Keep::Local);
    zuli->position = hidden, zuli->scale = {size, size, 1};
    zuli->Show();
    Move(zuli, lookingOut, 0.44f).By(OutBackBy(1.2f));
    co_await Seconds(0.44f);

    Rabbit->Play("R_Saying_No");
    PlayBeside(*this, Zuuli_NoNo);
    co_await Seconds(2.06f);

    Rabbit->Play("idle", true);
    co_await Move(zuli, hidden, 0.3f).By(InQuad);
    box->CloseLid();
    PlayBeside(*this, Box_Close, 0.2f);
    co_await Seconds(1.2f);

    zuli->Hide();
    // The shuffle switches input on and starts a new Wait, which gives the child the next try;
    // hideout stays the same.
    co_await ShuffleGiftBoxes();
}

Routine FindPomboGiftScreen::ShowPombo(Ref<PresentBox> box)
{
    auto& host = *MainScreen_Pombo::Instance;
    PlayBeside(*this, Gift_OpenPombo);
    PlayBeside(*this, Cheering);
    PlayBeside(*this, Lion_Surprise, 0.3f);
    // The box need not be hideout: he is lent anew to the one that was opened.
    host.LendTo(*box->PomboContainer, hidden, size);
    auto pombo = host._PomboMain->object;
    host._PomboMain->Play("Intro/Po_Surprise");
    Move(pombo, lookingOut, 0.4f).By(OutBackBy(1.2f));
    Create("Effects/FlyingBalloons", *object).SetOrder(2);
    Create("Effects/Confetti", *object);
    co_await Seconds(1.4f);

    host._PomboMain->Play("cheer");
    co_await Seconds(1.6f);

    co_await Move(pombo, hidden, 0.3f).By(InQuad);
    box->CloseLid();
    PlayBeside(*this, Box_Close, 0.2f);
    co_await Seconds(0.5f);

    PlayBeside(*this, Box_Close_All);
    // The third starts at 0.24 and flies for 0.9 seconds, so boxes are still on their way when the
    // host takes over.
    for (size_t i = 0; i < boxes.size(); ++i) boxes[i]->Leave(0.12f * float(i));
    co_await Seconds(0.35f);                        // the game needs a moment to come, too

    host.Run(host.moveLionInside());
}
