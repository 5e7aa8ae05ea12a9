#include "game/outreach/Signature.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/Words.h"

REGISTER(Signature)

static constexpr const char* nameInIndia = "Your friends";          // in English

void Signature::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { Write(); });
    Write();
}

void Signature::Write()
{
    auto& texts = *LocaleManager::Instance;
    bool isIndia = texts.Code() == "EN" && ShopController::Instance->detectedCountryCode == "IN";
    auto name = isIndia ? nameInIndia : texts.GetTextFromID("txt_messagefromrilo1");
    WriteWords(*object->Get<Text>(), before + name + ' ' + texts.GetTextFromID("txt_founderof"));
}
