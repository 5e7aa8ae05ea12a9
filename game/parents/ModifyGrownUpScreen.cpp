#include "game/parents/ModifyGrownUpScreen.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"

REGISTER(ModifyGrownUpScreen)

static constexpr const char* sums[] = {"5 + 2 =", "3 - 1 =", "2 x 3 ="};

void ModifyGrownUpScreen::Bind(Binder& b)
{
    b("options", options)("slots", slots)("example", example)("childDefaultText", childDefaultText)("Choose", &ModifyGrownUpScreen::Choose);
}

void ModifyGrownUpScreen::Choose(int kind)
{
    if (!gameInputController::Instance->canInput || kind == Prefs::GetInt("GrownUpNumtype", 1)) return;
    gamePlaySound::Click();
    Prefs::Set("GrownUpNumtype", kind);
    ChoosePanel();
}

/// The example in the game's language, and below it in the device's, when that is another one.
void ModifyGrownUpScreen::ChoosePanel()
{
    int kind = Prefs::GetInt("GrownUpNumtype", 1);
    auto device = LocaleManager::Instance->getSystemLanguageCode(), code = LocaleManager::Code();
    auto words = [](auto& language) { return GrownUpScreen::Spelt({1, 2, 3, 4}, language); };
    WriteWords(*options[0]->Get<Text>("More"), words(code));
    for (size_t i = 0; i < options.size(); ++i) {
        options[i]->Get<Image>("Tick")->sprite = Assets::FindSprite(int(i) + 1 == kind ? "popups/tick_on" : "popups/tick_off");
        if (i) options[i]->Get<Text>("More")->text = WithGameDigits(sums[i - 1]);
    }
    bool asksWords = kind < 2 || kind > 4;
    if (asksWords) WriteWords(*example, words(code)), WriteWordsIn(device, *childDefaultText, "(" + words(device) + ")");
    else {
        example->text = WithGameDigits(sums[kind - 2]);
        childDefaultText->language = device;
        childDefaultText->text = "(" + WithDigitsOf(device, sums[kind - 2]) + ")";
    }
    childDefaultText->object->Show(device != code);
    for (size_t i = 0; i < slots.size(); ++i) slots[i]->Show(asksWords || i == 0);
}
