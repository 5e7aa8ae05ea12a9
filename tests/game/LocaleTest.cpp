#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <set>

struct Speaking {
    OwnData data;
    Play play;
    LocaleManager& Begin() { return play.scene.AddChild("Languages").Add<LocaleManager>(); }
};

TEST_CASE("every language has its digits and number words")
{
    Speaking speaking;
    auto& languages = speaking.Begin();
    CHECK(languages.locales.size() == 49);
    for (auto& locale : languages.locales)
        for (auto id : {"txt_0", "txt_1", "txt_2", "txt_3", "txt_4", "txt_5", "txt_6", "txt_7", "txt_8", "txt_9", "txt_10", "Zero",
                        "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "txtloading"}) {
            INFO(locale.languageLocale << " " << id);
            CHECK(languages.GetTextFromIDByLocaleCode(id, locale.languageLocale) != "");
        }
}

TEST_CASE("there are letters for all that the game says")
{
    Speaking speaking;
    for (auto& locale : speaking.Begin().locales) {
        pugi::xml_document texts;
        texts.load_string(std::string(*Assets::Read("Locales/strings-" + Capitals(locale.languageLocale))).c_str());
        for (auto& text : texts.select_nodes("//string")) {
            INFO(locale.languageLocale << " " << text.node().child_value());
            CHECK(Fonts::CanShow(text.node().child_value(), locale.languageLocale));
        }
        CHECK(Fonts::CanShow(locale.languageTitle, locale.languageLocale));
    }
}

TEST_CASE("the language stays what it was made, and an unknown code changes nothing")
{
    Speaking speaking;
    std::string heard;
    auto listening = LocaleManager::OnLocaleChangedEvent.Subscribe([&](Locale locale) { heard += locale.languageLocale + " "; });
    auto& languages = speaking.Begin();
    languages.ChangeLocale("ZHsi");
    languages.ChangeLocale("ZHSI");
    CHECK(heard == "EN ZHsi ");
    CHECK(languages.GetTextFromID("txtYes") == "是");
    CHECK(languages.GetTextFromID("nothing") == "");
    CHECK(Prefs::GetText("DisplayLoadingScreen") == "正在加载...");
    CHECK(Prefs::GetText("DisplayLoadingScreenLocale") == "ZHSI");

    languages.object->DestroyNow();
    CHECK(speaking.Begin().currentLocale.languageLocale == "ZHsi");
}

TEST_CASE("the first start finds the language of the device")
{
    struct { const char *device, *found; int help; } cases[] = {{"hi", "HI", 1}, {"en", "EN", 2}, {"id", "IN", 1}, {"zh-TW", "ZHtr", 1}, {"eu", "EN", 2}, {"", "EN", 2}};
    for (auto& [device, found, help] : cases) {
        Speaking speaking;
        INFO(device);
        Device::answers.language = device;
        speaking.Begin();
        CHECK(LocaleManager::DeviceSystemLanguage == found);
        CHECK(Prefs::GetInt("ShowChangeLanguageButtonHelp_1") == help);
        Device::answers = {};
    }
}

TEST_CASE("languages know the packs with their voices")
{
    CHECK(LocaleManager::GetAssetBundleNameFromCountryCode("fr") == "frenchsound");
    CHECK(LocaleManager::GetAssetBundleNameFromCountryCode("XX") == "englishsoundold");
    CHECK(LocaleManager::GetLocaleNameFromAssetBundle("NorwegianSound") == "NO");
    CHECK(LocaleManager::GetLocaleNameFromAssetBundle("englishsoundold") == "EN");
}

TEST_CASE("every language can say all numbers to a hundred, each in its own way")
{
    auto words = nlohmann::json::parse(*Assets::Read("DataFiles/NumberWords"));
    Speaking speaking;
    for (auto& locale : speaking.Begin().locales) {
        INFO(locale.languageLocale);
        std::set<std::string> own;
        for (std::string word : words[locale.languageLocale]) {
            own.insert(word);
            CHECK(Fonts::CanShow(word, locale.languageLocale));
        }
        CHECK(own.size() == 101);
    }
}
