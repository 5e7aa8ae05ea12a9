#include "game/grownups/ShopController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/LocaleParts.h"
#include "game/localisation/Words.h"

// For templates: what is only there, or is different, in some languages and stores.

namespace {

/// Shows one of the children "NumberImage_EN", "NumberImage_HI" ...: the one of the digits that games show.
class ImageLocalization : public Component {
    void WhenEnabled() override
    {
        Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { CallAfter(0, [this] { airplaneImageLocalize(); }); });
        Listen(GameplayLanguageContoller::gameplayLocalization, [this] { airplaneImageLocalize(); });
        airplaneImageLocalize();
    }

    void airplaneImageLocalize()
    {
        auto shown = "NumberImage_" + (ConstantData::isGameplayLocalized() ? LocaleManager::Code() : "EN");
        for (auto& child : object->Children())
            if (child->name.starts_with("NumberImage_")) child->Show(child->name == shown);
    }
};

/// Two groups of pictures: for the usual digits, and for the language's own.
class SetLogoBasedOnLanguage : public Component {
    void Bind(Binder& b) override
    {
        b("logos", logos)("nonEnglishLogos", nonEnglishLogos)("englishText", englishText)("nonEnglishText", nonEnglishText);
    }

    void AtCreation() override
    {
        bool own = ConstantData::isGameplayLocalized(), english = LocaleManager::Code() == "EN";
        for (auto& logo : logos) logo->Show(!own);
        for (auto& logo : nonEnglishLogos) logo->Show(own);
        if (englishText) englishText->Show(english);
        if (nonEnglishText) nonEnglishText->Show(!english);
    }

    std::vector<Ref<Object>> logos, nonEnglishLogos;
    Ref<Object> englishText, nonEnglishText;
};

/// Gives its rectangle another height in some languages: "HI 60; DE 80".
class langaugesWiseHeightChange : public Component {
    void Bind(Binder& b) override { b("heights", heights); }

    void AtFirstFrame() override
    {
        auto own = heights.find(LocaleManager::Code());
        if (own != heights.end() && own->second >= 1) object->size.y = own->second;
    }

    std::map<std::string, float> heights;
};

/// A text that is only seen in English.
class EnglishOnlyText : public Component {
    void WhenEnabled() override
    {
        auto refresh = [this] { object->Get<Text>()->Enable(LocaleManager::Code() == "EN"); };
        Listen(LocaleManager::OnLocaleChangedEvent, [refresh](Locale) { refresh(); });
        refresh();
    }
};

/// Writes what the thing above it is called.
class NameAsText : public Component {
    void AtCreation() override { object->Get<Text>()->text = object->Parent()->name; }
};

/// Can have other words in English, and be in capitals.
class CustomTextScript : public Component {
    void Bind(Binder& b) override { b("txtID", txtID)("AlternateEnglishText", AlternateEnglishText)("forceUpperCase", forceUpperCase); }

    void WhenEnabled() override
    {
        Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { Write(); });
        Write();
    }

    void Write()
    {
        bool isEnglish = LocaleManager::Code() == "EN";
        auto words = isEnglish && !AlternateEnglishText.empty() ? AlternateEnglishText : LocaleManager::Instance->GetTextFromID(txtID);
        WriteWords(*object->Get<Text>(), forceUpperCase ? Capitals(words) : words);
    }

    std::string txtID, AlternateEnglishText;
    bool forceUpperCase = false;
};

/// Shows only in the language whose code is its name; one with another name stands for all languages that read from the left.
class AboutUs_RTLEnableDisableLocaleWise : public Component {
    void AtFirstFrame() override
    {
        auto code = LocaleManager::Code();
        bool isForOne = ArabicLanguageController::IsReadFromRight(object->name);
        object->Show(ArabicLanguageController::IsFromRight(code) ? object->name == code : !isForOne);
    }
};

/// Three lines that take turns.
class SloganUpdate : public Component {
    void WhenEnabled() override { Run(ShowSlogans()); }
    void WhenDisabled() override { StopTweens(object), object->alpha = 0; }

    Routine ShowSlogans()
    {
        static constexpr std::pair<const char*, const char*> slogans[] = {      // in English, and the text that other languages have for it
            {"Check out our inspirational story.", "txtOurStoryBtnTxt"}, {"The story behind our journey.", "txtStoryTitle_1"},
            {"Why we create free apps without ads?", "txtWhyFreeTitle"}};
        object->alpha = 0;
        co_await Seconds(1.2f);
        for (size_t i = 0;; ++i) {
            auto [english, id] = slogans[i % 3];
            WriteWords(*object->Get<Text>(), LocaleManager::Code() == "EN" ? english : LocaleManager::Instance->GetTextFromID(id));
            co_await Fade(object, 1, 1).By(Linear);
            co_await Seconds(5);
            co_await Fade(object, 0, 1).By(Linear);
            co_await Seconds(0.8f);
        }
    }
};

/// Shows its object only in what is made for these stores.
class OSWiseSettingUpdate : public Component {
    void Bind(Binder& b) override { b("stores", stores); }
    void AtCreation() override { object->Show(std::ranges::find(stores, ConstantData::MarketPlace) != stores.end()); }

    std::vector<std::string> stores;
};

}
REGISTER(ImageLocalization)
REGISTER(SetLogoBasedOnLanguage)
REGISTER(langaugesWiseHeightChange)
REGISTER(EnglishOnlyText)
REGISTER(NameAsText)
REGISTER(CustomTextScript)
REGISTER(AboutUs_RTLEnableDisableLocaleWise)
REGISTER(SloganUpdate)
REGISTER(OSWiseSettingUpdate)
