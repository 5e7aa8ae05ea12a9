#include "game/savedata/AudioManager.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"

static bool IsOn(const char* key) { return UserDataManager::GetPrefsValueInt(key, 1) == 1; }

static void Keep(const char* key, bool on) { UserDataManager::Instance->SetPrefsValue(key, on ? "1" : "0"); }

void AudioManager::initAudioStatus()
{
    SetBGMusicStatus(IsOn("isBgMusic"));
    SetBtnSoundStatus(IsOn("isBgSound"));
    SetBtnSoundStatus(IsOn("isSound"));                     // the settings screen writes this one: it has the last word
    isSaveXml = true;
}

void AudioManager::SetBGMusicStatus(bool on)
{
    IsBGMusicOn = on;
    if (isSaveXml) Keep("isBgMusic", on);
    OnMusicStatusChangedEvent.Raise(on);
}

void AudioManager::SetBtnSoundStatus(bool on)
{
    IsBtnSound = on;
    if (isSaveXml) Keep("isBgSound", on);
    OnBgSound.Raise(on);
}

void AudioManager::StopBackgroundMusicinOurStory() { OnMusicStatusChangedEvent.Raise(false); }

void AudioManager::StartBackgroundMusicinOurStory()
{
    isSaveXml = false;
    SetBGMusicStatus(IsOn("isBgMusic"));
    isSaveXml = true;
}

bool AudioManager::IsNewLocalizationLanguage(const std::string& language)
{
    auto code = Capitals(language);
    for (auto old : {"EN", "ES", "MR", "DE", "PT", "RU", "FR", "HI"})
        if (code == old) return false;
    return true;
}
