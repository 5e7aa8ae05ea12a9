#pragma once
#include "game/data/CoreLogic.h"
#include "game/localisation/ConstantData.h"
#include "kit/motion/skeleton.h"

/// The gate before all that is meant for grown-ups: it asks for a few digits, and opens its target after the right ones.
///     GrownUpScreen::Ask(ScreenToOpen::certificate, *this, [this] { NativeShareController::Instance().Print(*card, "Certificate"); });
class GrownUpScreen : public Component {
public:
    /// What a screen does itself once a grown-up has answered; nothing when the screen has gone by then.
    static void Ask(ScreenToOpen target, Component& who, std::function<void()> then);
    /// Screens that many others lead to bring a row, and are asked for by its target alone.
    ///     static const bool known = GrownUpScreen::Opens(ScreenToOpen::Home, [] { ... });
    static void Ask(ScreenToOpen target);
    static bool Opens(ScreenToOpen target, std::function<void()> open);
    static std::string Spelt(const std::vector<int>& digits, const std::string& language, std::string comma = ", ");       // "One, Two"

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override { Run(FatherMotherPosUpdate()); }
    void EachFrame() override;

    void AskQuestion();
    void SetPasswordOld();
    void AskAnew();
    void PlaceSlots(float first);
    void ShowTyped();

    void OnNumberClick(int digit);
    void OnInputBack();
    void OnCloseButtonPressed();
    Routine WrongPassword();
    void Rest();
    void ShowRest();
    Routine OnStringMatch();
    Routine FatherMotherPosUpdate();

    GateChallenge challenge;
    std::string typed;                           // what was typed, in usual digits
    bool isOpening = false;                                 // from the right answer on nothing more is taken
    Ref<Component> who;
    std::function<void()> then;

    static inline Ref<Running> rest;                        // after several wrong answers nothing is taken for a while
    static inline double restEnds = 0;

    Ref<Object> DefaulInput, NewInput, backBtn, pad;
    Ref<Text> RandomPassword, equation, MiniText;
    std::vector<Ref<Object>> slots;
    std::vector<Ref<Skeleton>> parents;
    float yPos = -30;                                       // to which the parents rise
};

/// A key of the number pad. It writes its digit as the language does, and tells OnNumberClick above it.
class NumberKey : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void OnPress() { CallHandler(*this, "OnNumberClick", std::to_string(digit)); }

    int digit = 0;
    Ref<Text> label, usual;
};

/// A round button for grown-ups: the gate stands before what it opens.
class GateButton : public Component {
    void Bind(Binder& b) override { b("opens", opens)("OnPress", &GateButton::OnPress); }
    void OnPress();

    ScreenToOpen opens = ScreenToOpen::Home;
};
