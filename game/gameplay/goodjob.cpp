#include "game/gameplay/goodjob.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/ScreenManager.h"

REGISTER(goodjob)

void goodjob::Bind(Binder& b)
{
    b("Ribbon", Ribbon)("BalloonPanel", BalloonPanel)("friends", friends)("lstBalloonImages", lstBalloonImages)("lstCharacterImages", lstCharacterImages)
     ("balloonpop", balloonpop)("balloonpopChar", balloonpopChar)("BalloonRealeaseSound", BalloonRealeaseSound)("shoutAudio", shoutAudio)
     ("Ribbon_Entry", Ribbon_Entry)("characterOut", characterOut)("appear", appear)
     ("PopBalloon", &goodjob::PopBalloon)("OnFriendClick", &goodjob::OnFriendClick)("PomboClick", &goodjob::PomboClick);
}

void goodjob::AtFirstFrame()
{
    gameInputController::instance->EnableInput();
    MakeBalloons();
    Run(ChangeBGMusic());
    Run(StartAnimation());
}

/// The next item brings the game's own tune back.
Routine goodjob::ChangeBGMusic()
{
    co_await Seconds(0.25f);
    BgmusicChange::instance->ChangeTo(gamePlaySound::instance->BGSoundStickerAndToy, 1, 0.9f, 0.55f);
}

Routine goodjob::StartAnimation()
{
    co_await Seconds(1);
    Ribbon->Show();
    PlayClip(Ribbon_Entry);
    co_await Seconds(0.4f);

    PlayClip(AssetBundleManager::LoadAudioFromAssetBundle("Good Job"));
    PlayClip(shoutAudio);
    auto& mascot = *LionScriptGamePlay::instance;
    mascot.Run(mascot.GoodJobAnimation());
    co_await Seconds(1.1f);

    for (auto& balloon : BalloonPanel->Children()) {                    // they come up one by one
        Vec3 place = balloon->position;
        balloon->position.y -= 560;
        balloon->Show();
        Move(*balloon, place, 0.7f).By(OutBackBy(0.9f));
        PlayClip(appear);
        co_await Seconds(0.15f);
    }
    for (auto& one : friends) {
        one->object->Show();
        Vec3 place = one->object->position;
        one->object->position.x += place.x < 0 ? -300 : 300;
        Move(one->object, place, 0.6f).By(OutBackBy(0.8f));
        Greet(one);
        co_await Seconds(0.3f);
    }
    WaitAgain();
}

// ---- balloons

void goodjob::MakeBalloons()
{
    std::vector<Vec3> places{{-315, 102}, {-161, 77}, {-2, 73}, {156, 77}, {318, 100}, {-260, -79}, {-97, -110}, {73, -104}, {241, -79}};
    Shuffle(lstBalloonImages);
    Shuffle(lstCharacterImages);
    Shuffle(places);
    for (size_t i = 0; i < places.size(); ++i) {
        Object& balloon = Create("UI/PartyBalloon", *BalloonPanel);
        balloon.position = places[i];
        balloon.Get<Image>("Balloon")->sprite = lstBalloonImages[i % lstBalloonImages.size()];
        auto head = balloon.Get<Image>("Balloon/Head");
        head->object->Show(i < 5);
        head->sprite = lstCharacterImages[i % lstCharacterImages.size()];
        balloon.Hide();
    }
}

/// A plain one bursts; from the others the head pops out and sails away.
void goodjob::PopBalloon(Ref<Object> balloon)
{
    if (!gameInputController::instance->canInput || !balloon->Find("Balloon")->IsShown()) return;
    if (!fromAutoNext) WaitAgain();
    ++popped;
    auto picture = balloon->Get<Image>("Balloon");
    BurstBalloon(*balloon, picture->sprite.name.substr(picture->sprite.name.rfind('_') + 1));
    if (auto head = balloon->Find("Balloon/Head"); head->IsShown()) {
        head->MoveUnder(*balloon, Keep::World);
        PlayClip(balloonpopChar);
        PlayClip(BalloonRealeaseSound, 0.2f);
        float side = balloon->position.x < 0 ? -1 : 1;
        Turn(head, {0, 0, -360 * side}, 0.9f).By(OutQuad);
        MoveAlong(head, {head->position + Vec3{20 * side, 60}, head->position + Vec3{160 * side, 90}, head->position + Vec3{620 * side, 420}}, 1.6f).By(InQuad);
    } else PlayClip(balloonpop);
    picture->object->Hide();
}

// ---- friends

void goodjob::Greet(Ref<Skeleton> who)
{
    who->Play("wave");
    who->Queue("idle", true);
}

void goodjob::Leave(Ref<Skeleton> who)
{
    Move(who->object, {who->object->position.x < 0 ? -900.0f : 900.0f, Same}, 0.6f).By(InQuad).After(1);
    PlayClip(characterOut, 1);
}

void goodjob::OnFriendClick(Ref<Object> tapped)
{
    if (!gameInputController::instance->canInput) return;
    for (size_t i = 0; i < friends.size(); ++i) {
        if (friends[i]->object != tapped || taps[i] >= 3) continue;
        gameInputController::instance->DisableInputForDelay(1.5f);
        WaitAgain();
        Greet(friends[i]);
        if (++taps[i] == 3) Leave(friends[i]);
    }
}

void goodjob::PomboClick()
{
    if (!gameInputController::instance->canInput) return;
    gameInputController::instance->DisableInputForDelay(1.5f);
    WaitAgain();
}

// ---- and on

void goodjob::WaitAgain()
{
    Stop("auto next");
    Run(OnAutoNextButton(), "auto next");
}

Routine goodjob::OnAutoNextButton()
{
    co_await Seconds(popped >= 8 ? 1 : 10);
    fromAutoNext = true;
    for (auto& balloon : BalloonPanel->Children()) {
        if (!balloon->Find("Balloon")->IsShown()) continue;
        PopBalloon(*balloon);
        co_await Seconds(0.1f);
    }
    co_await Seconds(1);
    for (size_t i = 0; i < friends.size(); ++i) {
        if (taps[i] >= 3) continue;
        Greet(friends[i]);
        Leave(friends[i]);
    }
    co_await Seconds(2);
    ScreenManager::Instance->OnCloseButtonPressed();
}
