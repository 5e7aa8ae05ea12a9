#pragma once
#include "kit/kit.h"

/// The first start on a device that speaks another language: Pombo offers English, Zuli that one. Her pack is fetched while
/// the child's parent still chooses.
class InitialLanguageSelect : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override;

    void setAllTexts();
    Routine Welcome();
    float SayHello(Object& box, const std::string& code);
    void EnglishlanguageSelect(bool on);
    void DeviceLanguageSelect(bool on);
    void Choose(const std::string& code, Object& box, Object& other);
    void ContinueTextSet();

    void OnContinueBtnClick(Ref<Object> button);
    void Continue();

    std::string DeviceSystemLanguage, tappedLanguage;
    Ref<Text> HeadingLocalized, HeadingEnglish;
    Ref<Object> LeftBox, RightBox, btnContinue;
    bool speaks = false;                                 // English is chosen already when the screen opens: that makes no sound
};
