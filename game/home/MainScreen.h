#pragma once
#include "game/localisation/LocaleManager.h"

/// The home screen: tiles that lead into the games, and the way back from there. It is the lowest on the screen stack.
class MainScreen : public Component {
public:
    static inline Ref<MainScreen> instance;

    // The tiles. Each takes the one that was tapped.
    void OnTouchNumberMode(Ref<Object> tile);

    /// Goes on behind the curtain: to a game, or home ("MainScreen"). Run it on what outlives the screen that is left.
    Routine ChangeScreen(std::string screen);

    void VisibleBtnPosition();                              // shows the tiles that a parent has not switched off
    void OnUserChange(bool playsMusic);
    void StartMusic();

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void OnLanguageChanged();
    void OpenTile(Ref<Object> tile, std::string screen);
    void LetTilesBeTapped(bool on);

    std::string next;                                       // where the tapped tile leads
};
