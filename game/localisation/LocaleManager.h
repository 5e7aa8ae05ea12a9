#pragma once
#include "kit/kit.h"

/// A country in which a language is suggested, and at which place.
struct LangaugeRegion { std::string regionId; int langaugeOrder = 0; };

/// One language of the game.
struct Locale {
    std::string languageLocale = "EN";                      // its code: capitals, but for "ZHsi" and "ZHtr"
    std::string languageName, languageTitle;                // in English, and in itself
    std::vector<LangaugeRegion> regionData;
};

/// The languages, the current one, and its texts.
class LocaleManager : public Known<LocaleManager> {
public:
    static inline Event<Locale> OnLocaleChangedEvent;       // also when the language stays the same
    static inline std::string DeviceSystemLanguage;         // as found on the first start

    std::vector<Locale> locales;
    Locale currentLocale;
    static const std::string& Code();                       // of the current language; English before there is one

    /// A code that is not offered changes nothing.
    void ChangeLocale(const std::string& code);
    const Locale* GetLocaleFromCode(const std::string& code) const;
    const Locale* GetLocaleFromName(const std::string& name) const;             // in English: "Spanish"

    /// Empty when the language has no such text: the designer's then stays.
    std::string GetTextFromID(const std::string& id) const { return GetTextFromIDByLocaleCode(id, currentLocale.languageLocale); }
    /// The other way; empty when the language has no such text. Letter case plays no part.
    std::string GetIDFromText(const std::string& text) const;
    std::string GetTextFromIDByLocaleCode(const std::string& id, const std::string& code) const;
    static const std::map<std::string, std::string>& GetTextsOf(const std::string& code);       // by their ids

    /// The language of the device if the game offers it, else English.
    std::string getSystemLanguageCode() const;

    /// From a language to the pack with its voices, and back.
    static std::string GetAssetBundleNameFromCountryCode(const std::string& code);
    static std::string GetLocaleNameFromAssetBundle(const std::string& pack);

private:
    void AtCreation() override;
    void NoteFirstStart();
    void initLocale(const Locale& locale);
};
