#include "game/localisation/TextFitSweeper.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/TextFit.h"

REGISTER(TextFitSweeper)

static std::string Trimmed(const std::string& text)
{
    auto from = text.find_first_not_of(" \n\t"), to = text.find_last_not_of(" \n\t");
    return from == text.npos ? "" : text.substr(from, to - from + 1);
}

Routine TextFitSweeper::LookAround()
{
    for (;;) {
        co_await RealSeconds(0.25f);
        try {
            Sweep();
        } catch (const std::exception& error) {
            Log::Warn(std::string("TextFitSweeper: ") + error.what());
        }
    }
}

void TextFitSweeper::Sweep()
{
    auto& code = LocaleManager::Code();
    if (code != locale) Rebuild(code);
    for (auto& text : Scene().FindAll<Text>()) {
        auto known = idOf.find(Trimmed(text->text));
        if (known == idOf.end() || text->object->Get<LocaleText_uGUI>()) continue;
        auto fit = text->object->Get<TextFit>();
        if (!fit || !fit->IsFor(text->text)) TextFit::Fit(*text, known->second);
    }
}

/// A single letter could be anything; what several ids say belongs to the first.
void TextFitSweeper::Rebuild(const std::string& code)
{
    locale = code;
    idOf.clear();
    for (auto& [id, words] : LocaleManager::Instance->GetTextsOf(code)) {
        auto plain = Trimmed(words);
        if (ToUtf32(plain).size() < 2) continue;
        idOf.emplace(plain, id);
        idOf.emplace(Trimmed(AsDrawn(words, code)), id);
    }
}
