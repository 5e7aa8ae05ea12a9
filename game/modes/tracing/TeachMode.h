#pragma once
#include "kit/kit.h"
#include <set>

/// For parents: which numbers their child shall practise. Each kind of digits has marks of its own.
class TeachMode : public Component {
public:
    void accidentalBackPress();                             // keeps whether there is anything to practise, however the page is left

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void ChooseDigits(bool own);
    void LayNumbers();
    void OnNumberSelection(Ref<Object> button);
    void ShowStart();
    void OnStartButtton();
    Routine GoBehindLeaves();

    std::set<int>& Marked();
    bool IsAnyMarked() const { return !chosen.empty() || !chosenInOwnDigits.empty(); }

    Ref<Object> Title, gameplayLocalizationButtons, english, own, _LetterContainer, number;
    Ref<Button> StartButton;
    std::set<int> chosen, chosenInOwnDigits;
};
