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

/// Beside CloseAnim it makes that bar the one of a scene: the knob, or the back key pressed twice, leads home, and Next
/// begins the next round in the same scene.
class GamePlayCloseNew : public Component, public WayOut {
public:
    static inline Ref<GamePlayCloseNew> Instance;
    static inline Event<> nextClickFlash;

    void EnableNextButton();
    void OnNextButtonClick() override;
    void OnTouched() override { SceneMode::current->resetHelp(); }
    void CloseScreen() override;

private:
    void Bind(Binder& b) override { b("warning", warning); }
    void AtCreation() override { Instance = this, object->Get<CloseAnim>()->wayOut = this; }
    void EachFrame() override;

    Ref<Object> warning;
    bool isLeaving = false;
    double warnedUntil = 0;
};
