#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// Pombo in person. There is one of him: screens borrow him, and he comes back here to wait for the next.
class MainScreen_Pombo : public Known<MainScreen_Pombo> {
public:
    Ref<Skeleton> _PomboMain;
    bool isFromDemoScreen = false;                          // his older room shows the surprises: no game waits for their end
    static inline Event<> HasShown;                         // one of them there
    Ref<Object> LoadingScreen;

    /// Closes the curtain for three seconds. Input stays open: that is up to the caller. Ask ThemeLoadingScreenPresenter for it.
    void OnLoadingScreen();

    void LendTo(Object& borrower, Vec3 place, float size);
    void DisablePombo();                                    // takes him back, wherever he is
    static void TakeBackFrom(Object& borrower);             // he does not go with the screen that shows him
    /// He has performed: the game beside which he stands goes on.
    Routine moveLionInside();

private:
    void Bind(Binder& b) override { b("_PomboMain", _PomboMain)("LoadingScreen", LoadingScreen); }
    void AtCreation() override { if (!Instance) Known::AtCreation(); }
};
