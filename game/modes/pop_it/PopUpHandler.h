#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "kit/ui/pointers.h"

/// A toy in the shape of a number, full of bubbles to be popped, by tapping or by drawing a finger along. That is how the
/// number is written, too.
class PopUpHandler : public ModeBase, public HandlesPress, public HandlesDrag {
    struct Bubble {
        Vec3 place;                                         // from the board's middle
        Ref<Object> pressed;                                // its look when it is popped
        bool isPopped = false;
    };

    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    Routine Begin();
    void AskAloud();
    void MakeBoard();
    Routine ShowBoard(bool isFromNext);

    void OnPress(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void popIt(Bubble& bubble);
    void Squash();
    Routine LevelCompletion();
    Routine OnNextButtonClick() override;
    Routine OnRetryButtonClick() override;

    void ShowHandHelp();
    void WaitForPops();
    void PlaySound(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> BoardParent, Board;
    Ref<HelpingHand> ClickHint;
    Clip Number_Change_Positive_impact, Re_Load, Tile_tap, Confetti_time_Kids_Cheers_and_Clap_in_Mode, Task_Completed_Tone;

    std::vector<Bubble> Bubbles;                            // from top to bottom
    int boardsBegun = 0;
    float reach = 0;                                        // of a bubble, for small fingers
    bool isLevelCompleted = false, isRetrying = false;
    Ref<Object> confetti;
    Ref<Running> idleHint;
};
