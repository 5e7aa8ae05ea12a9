#pragma once
#include "kit/kit.h"

/// Counts the starts, and on the very first one offers the language of the device before the help is shown, once.
class SelectLangugaeFromSystemLangaugeController : public Known<SelectLangugaeFromSystemLangaugeController> {
public:
    int LaunchCountForInitalHelp = 0;                       // 1 on the first start
    bool isAppLaunchHelpShow = true;                        // the home may still say where the language is changed

    /// As found on the first start, or now if that is not known or no longer offered.
    static std::string DeviceLanguage();

    /// The very first choice is not over yet.
    bool IsFirstChoice() const;
    /// Within a second after the home it opens something there, before anything else is chosen.
    bool ComesFirst() const;
    /// The language is settled: whoever ended that step says so, and on the first start the help follows.
    void SetPrefsForSelectLanguageFlow();
    /// Opens the help if it has never been shown.
    void InvokeInvokeSpawnChangeLanguageInitialHelp();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void CheckForHelpFlow();
    static bool ExplainsKeys();
    static void EndFirstStart();
    Routine OfferLanguage();
    Routine SystemLanguageDetectFlow();
};
