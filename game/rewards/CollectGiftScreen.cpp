#include "game/rewards/CollectGiftScreen.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/SmallMotions.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/ScreenManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <set>

REGISTER(CollectGiftScreen)

void CollectGiftScreen::Bind(Binder& b)
{
    b("AllBoxParent", AllBoxParent)("titleHeader", titleHeader)("ToyObj", ToyObj)("rays", rays)("hand", hand)
     ("Gift_Entry", Gift_Entry)("Gift_Shake", Gift_Shake)("Gift_Open", Gift_Open)("Gift_Jump", Gift_Jump)("Gift_Tap", Gift_Tap)
     ("OnGiftBoxClick", &CollectGiftScreen::OnGiftBoxClick);
}

void CollectGiftScreen::AtFirstFrame()
{
    for (auto& box : AllBoxParent->FindAll<PresentBox>(Among::All)) boxes.push_back(box);
    SetToy();
    Run(StartPomboAnimation());
    Listen(World::Paused, [this](bool paused) { if (!paused && isTitleShown && !isGiftBoxClicked) WaitForTheChild(); });
}

// ---- the toy

/// The first five presents on a device hold the finest toys. Later ones hold what the child does not have, until it has nearly half
/// of them: then any may come again.
void CollectGiftScreen::SetToy()
{
    std::set<int> had;
    auto toys = UserDataManager::GetToyArrayData();
    if (toys.size() < 21)
        for (auto collected : toys) had.insert(collected.attribute("name").as_int());
    int given = Prefs::GetInt("ISToyEvent1");
    if (given < 5) {
        Prefs::Set("ISToyEvent1", given + 1);
        toy = Random(26, 46);
    } else
        do toy = Random(1, 46);
        while (had.contains(toy));
    ToyObj->sprite = Assets::FindSprite("toys/toy_" + std::to_string(toy));
}

void CollectGiftScreen::WriteToyData()
{
    UserDataManager::CollectToyInXml(std::to_string(toy));
    if (Prefs::GetInt("isToyUnlockMaskPopupShow")) return;
    Prefs::Set("isToyUnlockMaskPopupShow", 1);
    UserDataManager::SetPrefsValue("isToyOpen", "0");
}

// ---- three presents

Routine CollectGiftScreen::StartPomboAnimation()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    gameInputController::Instance->DisableInputForDelay(2);
    WaitForTheChild();
    BgmusicChange::Instance->ChangeTo(gamePlaySound::Instance->BGSoundStickerAndToy, 0.5f, 0.6f);
    for (size_t i = 0; i < boxes.size(); ++i) boxes[i]->Arrive(0.2f * float(i)), PlayBeside(*this, Gift_Entry, 0.42f + 0.2f * float(i));
    mascot.Run(mascot.DanceReverse());
    co_await Seconds(0.7f);

    titleHeader->Show();
    idle = Run(SetIdleState());
    mascot.Run(mascot.ShowingAlphabests());
    co_await Seconds(0.7f);

    isTitleShown = true;
}

/// One after another they rattle, and the hand points at them.
Routine CollectGiftScreen::SetIdleState()
{
    co_await Seconds(1.3f);
    for (;;) {
        Shuffle(boxes);
        for (auto& box : boxes) {
            box->Rattle();
            hand->Tap(box->object, 1);
            co_await Seconds(2);
        }
    }
}

void CollectGiftScreen::WaitForTheChild()
{
    Stop(patience);
    patience = Run(GiftOpenAfterFiveSeconds());
}

Routine CollectGiftScreen::GiftOpenAfterFiveSeconds()
{
    co_await Seconds(9.5f);
    auto box = boxes[Random(3)];
    Touch(*box);
    Run(OpenGift(box));
}

// ---- one is touched

void CollectGiftScreen::OnGiftBoxClick(Ref<Object> touched)
{
    if (!gameInputController::Instance->canInput || !isTitleShown || isGiftBoxClicked) return;
    auto box = touched->Get<PresentBox>();
    Touch(*box);
    if (Teases(*box)) WaitForTheChild();
    else Run(OpenGift(box));
}

void CollectGiftScreen::Touch(PresentBox& box)
{
    gameInputController::Instance->DisableInputForDelay(1);
    PlayBeside(*this, Gift_Tap);
    Create("Effects/StarBurst", *box.object).Destroy(2);
}

/// It stays shut, for fun: it shakes, or hops, which it does twice at most.
bool CollectGiftScreen::Teases(PresentBox& box)
{
    int whim = Random(3);
    if (whim == 0 || (whim == 2 && Counter > 1)) return false;
    ++Counter;
    PlayBeside(*this, whim == 1 ? Gift_Shake : Gift_Jump);
    whim == 1 ? box.Rattle() : box.Hop();
    return true;
}

/// The others hop away, and it comes to the middle.
Routine CollectGiftScreen::OpenGift(Ref<PresentBox> box)
{
    isGiftBoxClicked = true;
    Stop(patience), Stop(idle);
    hand->Stop();
    WriteToyData();
    float after = 0;
    for (auto& other : boxes)
        if (other != box) other->Leave(after), after += 0.15f;
    Move(titleHeader, {Same, 200}, 0.7f).By(InBack).After(0.9f);
    Move(box->object, {90, -84}, 0.4f).By(InOutQuad).After(0.5f);
    co_await Seconds(1);

    PlayBeside(*this, Gift_Shake);
    box->Rattle();
    co_await Seconds(0.5f);

    Run(ToyParticle(box));
    co_await Seconds(6.4f);

    ScreenManager::Instance->OnCloseButtonPressed();
}

Routine CollectGiftScreen::ToyParticle(Ref<PresentBox> box)
{
    PlayBeside(*this, Gift_Open);
    box->Open();
    co_await Seconds(0.12f);

    Create("Effects/Popper", *box->Inside);
    auto out = ToyObj->object;
    out->MoveUnder(*box->Inside, Keep::Local);
    out->position = {0, -60};
    out->Show();
    Scale(out, {1, 1, 1}, 0.7f).By(OutBack);
    Move(out, {Same, 187}, 0.7f).By(OutBackBy(2));
    LionScriptGamePlay::Instance->GiftCollection();
    co_await Seconds(0.2f);

    rays->Show();
    Create("Effects/FlyingBalloons", *object).SetOrder(3);
    co_await Seconds(0.6f);

    out->Add<Sways>();
    Create("Effects/Twinkle", *out);
    co_await Seconds(1.1f);

    Create("Effects/Confetti", *object);
}
