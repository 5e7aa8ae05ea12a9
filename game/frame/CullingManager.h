#pragma once
#include "kit/kit.h"

/// Shows either the home or a game: their backgrounds and groups of buttons.
class CullingManager : public Known<CullingManager> {
public:
    void MainScreenwithBg(bool home, bool homeBackground = false);
    void MainScreenVisibility(bool home);                           // the buttons stay active, only unseen
    void MainScreenbuttonsOff(bool home);
    void GameplayBGVisibility(bool shown);

    /// There is one Pombo: while a popup has him in front, the one behind is not seen.
    void FriendCame() { ++friendsInFront, lionMainScreen->alpha = lionGameplay->alpha = 0; }
    void FriendWent() { if (!--friendsInFront) lionMainScreen->alpha = lionGameplay->alpha = 1; }

private:
    void Bind(Binder& b) override;

    Ref<Object> MainScreenBg, MainScreenButtons, MainScreenGameplayButtons, GameplayMainBg, lionMainScreen, lionGameplay;
    int friendsInFront = 0;                                         // popups may lie over each other
};

/// The home rests behind a full page, as soon as it is covered.
class CoversHome : public Component {
    void Bind(Binder& b) override { b("after", after); }
    void WhenEnabled() override;
    void WhenDisabled() override;

    float after = 0.3f;
    static inline int pages = 0;                                    // one may lie over another
};
