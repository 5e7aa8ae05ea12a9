#pragma once
#include "kit/kit.h"

// What is asked while a language is on its way, and once it is there.

/// On a first start, when the pack takes long: wait, or go on in English?
class SlowInternetConnectionErrorPopup : public Component {
public:
    bool isHideWaitBtn = false;                             // the last time: who does not answer goes on in English

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void OnWaitButtonClick(Ref<Object> button);
    void OnSkipButtonClick(Ref<Object> button);
    void Close();

    Ref<Object> btn_Wait, btn_Skip, btnClose;
};

/// The language that a family did not wait for has come. Do they want it now?
class PreferedLangugaeDownloadedPopup : public Component {
public:
    /// It is there, nobody has been asked, and the home is on top.
    static bool IsShowLanguageReadyPopup();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void onOtherLanguageClick(Ref<Object> button);
    void onEnglishLanguageClick(Ref<Object> button);

    Ref<Text> buttonLeft_text_main, buttonLeft_text_sub;
    std::string downloadedLanguage;
};
