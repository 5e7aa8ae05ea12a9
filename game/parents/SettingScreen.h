#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"

/// The settings: switches, and the way to everything that parents can look at or choose. All but the greeting belongs to the
/// child who plays.
class SettingScreen : public Component {
private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenResized() override { ManagePosition(); }
    void SetToggleValue();
    void SetLanguageTexts();
    void ManagePosition();

    void BGMusic(bool on);
    void BtnSound(bool on);
    void IsShowHintEveryTimeBtnON(bool on) { Keep("IsHintShowEverytime", on); }
    void IsVibrationEnabledBtnON(bool on) { Keep("IsVibrationEnabled", on); }
    void ReportcardGenerationFlag(bool on);
    void IsShowCharIntroOnLaunchBtn(bool on);
    void Keep(const std::string& key, bool on);

    void OpenPage(Ref<Object> sheet);
    void OnShareBtn(const std::string& app);                // our story, through this app

    Ref<Toggle> BGMusicBtn, Sound, IsHintShowEverytimeBtn, ReportGenerate, IsVibrationEnabledBtn, IsShowCharIntroOnLaunch;
    Ref<Text> txt_UserName;
    Ref<Text> TextCurrentLangLocal, systemLangTitle;        // the language as it calls itself, and what "language" is in that of the device
    Ref<Object> rows, sheets, bottom;
};
