#include "game/parents/SpeechRow.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"

REGISTER(SpeechRow)

void SpeechRow::Bind(Binder& b)
{
    b("clip", clip)("Normal", Normal)("PlayMode", PlayMode)("btn_Play", btn_Play)("btn_Pause", btn_Pause)("DownloadProgress", DownloadProgress)
     ("CurrentTimeTxt", CurrentTimeTxt)("totalTimeTxt", totalTimeTxt)("progressBar", progressBar)("player", player)
     ("onSpeechNormalPlayButtonClicked", &SpeechRow::onSpeechNormalPlayButtonClicked)("Seek", &SpeechRow::Seek);
}

void SpeechRow::WhenEnabled()
{
    isDownloadingBundle = false;
    Listen(AssetBundleManager::OnDownloadSpeechAssetBundle, [this](std::shared_ptr<Pack> pack) {
        if (std::exchange(isDownloadingBundle, false) && pack) Open();
    });
    Listen(Selectable::SelectionChanged, [this](Ref<Selectable> chosen) {
        if (player->IsPlaying() && (!chosen || chosen->object->Above<SpeechRow>().Get() != this)) Pause(true);
    });
}

void SpeechRow::onSpeechNormalPlayButtonClicked()
{
    if (!gameInputController::Instance->canInput || isDownloadingBundle) return;
    gamePlaySound::Click();
    if (PlayMode->IsShown()) return Pause(player->IsPlaying());
    AssetBundleManager::Instance->isBundleContains("speechfounder") ? Open() : Fetch();
}

/// It comes even if nobody waits any more.
void SpeechRow::Fetch()
{
    isDownloadingBundle = true;
    auto& packs = *AssetBundleManager::Instance;
    packs.Run(packs.LoadSpeechBundle());
}

void SpeechRow::Open()
{
    player->clip = AssetBundleManager::LoadModeSpecificAudio(clip, "speechfounder");
    player->Play();
    progressBar->high = player->clip.seconds;
    Pause(false);
}

void SpeechRow::Pause(bool on)
{
    player->Pause(on);
    on ? BgmusicChange::Instance->EndFor(*this) : BgmusicChange::Instance->PlayFor(*this);
}

void SpeechRow::Close()
{
    player->Stop();
    player->clip = {};
    BgmusicChange::Instance->EndFor(*this);
}

static std::string Clock(float seconds)
{
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", int(seconds) / 60, int(seconds) % 60);
    return text;
}

void SpeechRow::EachFrame()
{
    float place = player->Place(), left = player->clip.seconds - place;
    if (player->clip && left <= 0.2f) Close();
    Normal->Show(!player->clip);
    PlayMode->Show(bool(player->clip));
    btn_Play->Show(!player->IsPlaying());
    btn_Pause->Show(player->IsPlaying());
    DownloadProgress->Show(isDownloadingBundle);
    DownloadProgress->FindFirst<Text>(Among::All)->text = std::to_string(int(AllInOneAssetBundleManager::Instance->downloadingProgress)) + "%";
    progressBar->Set(place, false);
    CurrentTimeTxt->text = Clock(place);
    totalTimeTxt->text = "- " + Clock(left);
}
