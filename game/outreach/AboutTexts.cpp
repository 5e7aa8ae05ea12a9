#include "game/grownups/ShopController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"

// Texts on the pages about us that do more than follow the language.

namespace {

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

}
REGISTER(NameAsText)
REGISTER(CustomTextScript)
REGISTER(AboutUs_RTLEnableDisableLocaleWise)
REGISTER(SloganUpdate)
