#pragma once
#include "game/outreach/StarForRateUs.h"
#include "kit/motion/skeleton.h"

/// Asks a grown-up for up to five stars. Five are thanked for with confetti; who gives less can write what is missing.
class starforgame : public Component {
public:
    static inline Event<> FiveStars;                        // were given, and the popup has closed

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    Routine ShowTheWay();

    void eventGet(int stars);
    void Turn(Ref<Object> page);
    Routine Thank(std::string words, float seconds);
    Routine ThankForFive();

    void OnSendBtnClick(Ref<Object> button);
    Routine Send();

    void Close_Button_Pressed();
    void Close();
    void Keep(int stars);

    Ref<Object> MainContainer, ThankFor4Container, ThankFor5Container, fiveStars, heart, Confetti, hand;
    Ref<Text> title, txt_5starLoveGame;
    Ref<StarForRateUs> row;
    std::vector<Ref<Skeleton>> parents;
    Clip audio_ThumsUp;
    bool isClosePressed = false;                            // from then on no star counts
};
