#pragma once
#include "kit/text/text.h"

/// The ribbon above the things that are counted: the number in a badge, and what it counts. The badge stands where the language says
/// the number: "5 apples", "matofaa 5", "사과 5 개".
class CountedRibbon : public Component {
public:
    void Write(int number, bool inOwnDigits);               // alone, with room beside it
    void Name(int number);                                  // and the things of that number

    void ComeDown();                                        // over the board
    void GoUp();                                            // out of the picture, however high that is

private:
    void Bind(Binder& b) override { b("badge", badge)("number", digits)("words", words); }

    float Outside() const;

    Ref<Object> badge;
    Ref<Text> digits, words, unit;                          // a unit follows the number where the thing stands before it
};
