#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/slider.h"

/// Reads the letter aloud. It has to be fetched once. The music is silent meanwhile, and it pauses when something else
/// is touched.
class SpeechRow : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override { Close(); }
    void EachFrame() override;

    void onSpeechNormalPlayButtonClicked();
    void Fetch();
    void Open();
    void Pause(bool on);
    void Close();
    void Seek(float seconds) { player->SetPlace(seconds); }

    std::string clip;                                       // "Speech_0" of its pack
    Ref<Object> Normal, PlayMode, btn_Play, btn_Pause, DownloadProgress;
    Ref<Text> CurrentTimeTxt, totalTimeTxt;
    Ref<Slider> progressBar;
    Ref<SoundSource> player;
    bool isDownloadingBundle = false;                       // and plays then
};
