#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/colouring/RightColorPanel.h"
#include "kit/sound/sound.h"

/// A number in a picture, both to be painted. Next hangs it into the gallery and brings the next number.
class LetterColoringManager : public ModeBase {
public:
    static constexpr int letterColoringMaxNumbersAllowed = 30;
    static inline int LetterColoringCurrentLetter = 1;

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenEnabled() override;

    Routine Begin();
    void LetterSetup();
    void AnimateLettersAndBG(float liveliness, float seconds);
    void Rest();
    void AskAloud();
    void StartGameplay();
    void ShowHand();
    void NextButtonShow(bool on);
    void OnStroke(bool begins);

    void OnNextButtonClicked();
    Routine Celebrate();
    void ShowKnob(bool on);

    Ref<LetterColoring> letterColoring;
    Ref<RightColorPanel> rightColorPanel;
    Ref<Object> sheet, picture, NextButton, ArtGalleryButton;
    Ref<SoundSource> brushSound;
    Ref<HelpingHand> hand;
    std::vector<Clip> brushSounds;
    Clip bg_music, Goal_Completed_Happy_Kids_Voice, Coloring_Image_Going_to_Gellery, Picture_Confetti;

    struct Mover { Ref<Object> thing; Vec3 rest; };
    std::vector<Mover> movers;                              // what can dance; sky and ground cannot
    Ref<Running> idleHint;
    bool paintedSomething = false;
    static inline size_t count = 0;                         // of strokes: their sounds take turns
};
