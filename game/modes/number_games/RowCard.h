#pragma once
#include "kit/kit.h"

/// A place in the row on the board: a card with its number, or the gap where one is missing.
class RowCard : public Component {
public:
    Ref<Object> card, gap;
    int number = 0;

    void Show(int number);
    void Open(bool glows);                                  // the card is missing
    void Fill(int number);                                  // here it turns over
    void Hop();

private:
    void Bind(Binder& b) override { b("card", card)("gap", gap); }
};
