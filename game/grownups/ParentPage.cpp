#include "game/grownups/ParentPage.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/Words.h"
#include "kit/files/pack.h"

REGISTER(ParentPage)
REGISTER(NumberToMark)

void ParentPage::OnBack()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->Back();
}

float RowHeight(float lowest, float room)
{
    constexpr float peeking = 0.3f;
    return room / (std::floor(room / lowest - peeking) + peeking);
}

void Offer(Button& wide, bool canBePressed)
{
    wide.interactable = canBePressed;
    wide.object->alpha = canBePressed ? 1 : 0.5f;
    wide.object->FindFirst<Text>(Among::All)->outline = canBePressed ? 4 : 0;
}

void NumberToMark::Write(int number) { WriteNumber(*Number, number); }
void NumberToMark::Write(int number, bool inOwnDigits) { WriteNumber(*Number, number, inOwnDigits); }

void NumberToMark::Mark(bool on)
{
    object->Get<Image>()->sprite = Assets::FindSprite(on ? "parents/number_on" : "parents/number");
    Number->color = on ? Color{1, 1, 1} : plain;
}
