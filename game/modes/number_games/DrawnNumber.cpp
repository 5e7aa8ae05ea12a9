#include "game/modes/number_games/DrawnNumber.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/Words.h"
#include "kit/files/pack.h"

REGISTER(DrawnNumber)

void DrawnNumber::Show(int number)
{
    bool inOwnDigits = ConstantData::isGameplayLocalized();
    written->object->Show(inOwnDigits);
    written->size = number < 10 ? 310 : 180;
    WriteNumber(*written, number);

    auto text = std::to_string(number);
    float left = 0;
    for (size_t i = 0; i < 2; ++i) {
        bool isUsed = !inOwnDigits && i < text.size();
        borders[i]->object->Show(isUsed);
        if (!isUsed) continue;
        auto name = std::string("digits/digit_") + text[i];
        digits[i]->sprite = Assets::FindSprite(name);
        borders[i]->sprite = Assets::FindSprite(name + "_border");
        digits[i]->SetNativeSize();
        borders[i]->SetNativeSize();
        borders[i]->object->position.x = left + borders[i]->object->size.x / 2;
        left += borders[i]->object->size.x - 20;            // their borders touch
    }
    float size = text.size() == 1 ? 0.78f : 0.42f;
    auto both = borders[0]->object->Parent();
    both->scale = {size, size, 1};
    both->position.x = -size * (left + 20) / 2;
}
