#pragma once
#include "kit/kit.h"

/// On the home's language button, where the device speaks another language: a hand, whenever the home shows, until somebody has
/// been there.
class ManageHandOnOffStatus : public Component {
    void Bind(Binder& b) override { b("HelpButton", HelpButton)("ChangeLanguageHere", ChangeLanguageHere); }
    void WhenEnabled() override;
    void Follow();
    Routine OfferLanguages();

    Ref<Object> HelpButton, ChangeLanguageHere;
};

/// Says in the language of the device what the button is for.
class HelpTextChangeLanguage : public Component {
    void AtFirstFrame() override;
};

/// Writes the present language's name in its own letters: who can't read that language sees where another is chosen.
class MainMenuLanguageBubble : public Component {
    void Bind(Binder& b) override { b("title", title); }
    void WhenEnabled() override;

    Ref<Text> title;
};
