#include "game/gameplay/GiftBoxScreen.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/frame/SmallMotions.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/PomboBeside.h"
#include "game/localisation/ConstantData.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include <set>

REGISTER(GiftBoxScreen)

void GiftBoxScreen::Bind(Binder& b)
{
    Finale::Bind(b);
    b("Ribbon", Ribbon)("box", box)("rays", rays)("ToyObj", ToyObj)("TapGift", TapGift)("GiftBoxOpen", GiftBoxOpen)("AudianceCheers", AudianceCheers)
     ("rattle", rattle)("giftBoxClick", &GiftBoxScreen::giftBoxClick);
}

Routine GiftBoxScreen::Story()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.Idol());
    object->Above<PomboBeside>()->StepOut({-350, 62});
    BgmusicChange::Instance->ChangeTo(gamePlaySound::Instance->BGSoundStickerAndToy, 0.6f, 0.6f);
    PickToy();
    co_await Seconds(1);

    hand->Tap(box, UserDataManager::GetPrefsValueInt("GiftHint", 0) ? 1 : 3);
    for (int i = 0; i < 2; ++i) {
        Punch(box, &Object::rotation, {0, 0, 4}, 0.4f, 4);
        PlayBeside(*this, rattle);
        co_await Seconds(2);
    }
    gameInputController::Instance->EnableInput();
    giftBoxClick(box);
}

/// One of 25 that the child does not have. Who has nearly all may get any of them once more.
void GiftBoxScreen::PickToy()
{
    std::set<std::string> collected;
    for (auto& had : UserDataManager::GetToyArrayData()) collected.insert(had.attribute("name").value());
    if (collected.size() > 22) collected.clear();
    do toy = Random(1, 26);
    while (collected.contains(std::to_string(toy)));
    ToyObj->sprite = Assets::FindSprite("toys/toy_" + std::to_string(toy));
}

void GiftBoxScreen::giftBoxClick(Ref<Object> tapped)
{
    if (!gameInputController::Instance->canInput || std::exchange(ConstantData::isGiftBoxPressed, true)) return;
    Stop(story);
    gameInputController::Instance->DisableInputForDelay(3);
    UserDataManager::Instance->SetPrefsValue("GiftHint", "1");
    UserDataManager::CollectToyInXml(std::to_string(toy));
    hand->Stop();
    PlayBeside(*this, TapGift);
    GiftBlast(tapped);
    Move(Ribbon, {Same, 200}, 0.7f).By(InBack);
    Tell(ToyParticle());
}

/// It ducks, and its lid flies off.
void GiftBoxScreen::GiftBlast(Ref<Object> tapped)
{
    tapped->Get<Breathes>()->Disable();
    StopTweens(tapped);
    tapped->rotation = {};
    Sequence(tapped).Next(Scale(tapped, {1.07f, 0.88f, 1}, 0.12f).By(OutQuad)).Next(Scale(tapped, {1, 1, 1}, 0.5f).By(OutElastic));
    auto lid = tapped->Find("Lid");
    MoveAlong(lid, {lid->position + Vec3{150, 260}, lid->position + Vec3{420, 240}, lid->position + Vec3{760, -260}}, 1.3f).By(OutQuad).After(0.12f);
    Turn(lid, {0, 0, -300}, 1.3f).By(OutQuad).After(0.12f);
}

Routine GiftBoxScreen::ToyParticle()
{
    PlayBeside(*this, GiftBoxOpen);
    co_await Seconds(0.12f);
    Create("Effects/Popper", *box).position = {0, 260};
    Create("Effects/FlyingBalloons", *box->Parent()).SetOrder(0);
    co_await Seconds(0.58f);

    auto toyPlace = ToyObj->object;
    toyPlace->Show();
    Scale(toyPlace, {1, 1, 1}, 0.7f).By(OutBack);
    Move(toyPlace, {Same, 400}, 0.7f).By(OutBackBy(2));
    PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("Wow"), 0.3f);
    co_await Seconds(0.4f);

    PlayBeside(*this, AudianceCheers);
    co_await Seconds(0.1f);

    Scale(rays, rays->scale * 1.35f, 0.8f).By(OutBack);
    co_await Seconds(0.7f);

    LionScriptGamePlay::Instance->GiftCollection();
    co_await Seconds(0.5f);

    Create("Effects/Confetti", *object).Destroy(8);
    co_await Seconds(1.1f);

    CloseAnim::Instance->OfferNext();
}
