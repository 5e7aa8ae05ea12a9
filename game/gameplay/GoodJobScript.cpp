#include "game/gameplay/GoodJobScript.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/PomboBeside.h"
#include "game/savedata/AudioManager.h"
#include "kit/files/prefs.h"

REGISTER(GoodJobScript)

void GoodJobScript::Bind(Binder& b)
{
    Finale::Bind(b);
    b("fireworks", fireworks)("balloons", balloons)("opening", opening)("startUpGudJob", startUpGudJob)("balloonTap", balloonTap)
     ("onBallonClicked", &GoodJobScript::onBallonClicked);
}

Routine GoodJobScript::Story()
{
    helpShowCount = Prefs::CountUp("Goodjob_HandAnima_Count");
    object->Above<PomboBeside>()->StepOut({0, 30}, 1 / GameplayPomboShrink);
    PlayBeside(*this, opening);
    PlayBeside(*this, startUpGudJob, 0.3f);
    co_await Seconds(0.25f);

    BgmusicChange::Instance->ChangeTo(gamePlaySound::Instance->BGSoundStickerAndToy, 1, 0.9f);
    co_await Seconds(1.75f);

    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.ShowingAlphabests());
    PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("Good Job"));
    co_await Seconds(1.8f);

    mascot.Run(mascot.GoodJobAnimation());
    co_await Seconds(0.2f);

    CloseAnim::Instance->OfferNext();
    fireworks->Show();
    if (AudioManager::IsBtnSound) fireworks->Get<SoundSource>()->Play();
    Create("Effects/Confetti", *object).Destroy(8);
    co_await Seconds(2.3f);

    bool knows = Prefs::GetInt("IsShownHandAnimation_Goodjob"), forgot = helpShowCount == 3 && !Prefs::GetInt("IsPopBalloonInSecondShow");
    if (knows && !forgot) co_return;
    if (auto balloon = balloons->FindNamed("Balloon")) hand->Tap(balloon->Find("Head"));        // one that is still there
}

void GoodJobScript::onBallonClicked(Ref<Object> balloon)
{
    if (!gameInputController::Instance->canInput) return;
    BurstBalloon(*balloon->Get<Image>("Balloon"));
    PlayBeside(*this, balloonTap);
    hand->Stop();
    Prefs::Set("IsShownHandAnimation_Goodjob", 1);
    if (helpShowCount == 2) Prefs::Set("IsPopBalloonInSecondShow", 1);
}
