#include "game/modes/number_games/RowCard.h"
#include "game/frame/SmallMotions.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"

REGISTER(RowCard)

void RowCard::Show(int newNumber)
{
    number = newNumber;
    auto text = card->Get<Text>("Number");
    text->size = number < 10 ? 116 : 92;
    WriteNumber(*text, number);
    StopTweens(card);
    card->rotation = card->position = {};
    card->Show();
    gap->Hide();
}

void RowCard::Open(bool glows)
{
    auto language = LocaleManager::Code();
    bool mirrored = language == "AR" || language == "FA" || language == "UR";
    gap->Get<Text>("Mark")->text = mirrored ? "؟" : "?";
    gap->Get<Breathes>()->Enable(glows);
    gap->Show();
    card->Hide();
}

void RowCard::Fill(int newNumber)
{
    Show(newNumber);
    card->rotation = {0, -90};
    Rotate(card, {}, 0.5f).By(OutBackBy(2.5f));
}

void RowCard::Hop()
{
    Sequence(card).Next(Move(card, {Same, 30}, 0.16f).By(OutQuad)).Next(Move(card, {Same, 0}, 0.4f).By(OutBounce));
}
