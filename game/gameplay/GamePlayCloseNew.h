#pragma once
#include "game/gameplay/CloseAnim.h"

/// A game that is a scene of its own, as its bar knows it.
class SceneMode : public Component {
public:
    static inline Ref<SceneMode> current;

    virtual void RestartLevel() = 0;                        // a second after Next
    virtual void resetHelp() {}                             // the child has found the knob
    virtual void Leave() {}                                 // the curtain closes: nothing counts any more

protected:
    void AtCreation() override { current = this; }
};

/// Makes a bar the one of a scene: its knob leads home, and Next begins the next round in the same scene. The back key pressed
/// twice leads home at any time, also before the bar is there.
class GamePlayCloseNew : public Known<GamePlayCloseNew>, public WayOut {
public:
    static inline Event<> nextClickFlash;

    void EnableNextButton();
    void OnNextButtonClick() override;
    void OnTouched() override { SceneMode::current->resetHelp(); }
    void CloseScreen() override;
    static bool IsLeaving() { return Instance->isLeaving; }

private:
    void Bind(Binder& b) override { b("bar", bar)("warning", warning); }
    void AtCreation() override { Known::AtCreation(), bar->wayOut = this; }
    void EachFrame() override;

    Ref<CloseAnim> bar;
    Ref<Object> warning;
    bool isLeaving = false;
    double warnedUntil = 0;
};
