#pragma once
#include "game/localisation/LocaleManager.h"

struct GameRow;

/// The home screen: tiles that lead into the games. It is the lowest on the screen stack.
class MainScreen : public Known<MainScreen> {
public:
    void OpenTile(Ref<Object> tile);                        // of a game, here or in the booth
    void OnCarMode(Ref<Object> tile);                       // one for both: a ride, or a run where that has come
    void VisibleBtnPosition();                              // shows the tiles that a parent has not switched off
    void CheckMainScreenBtnOnOFF();                         // and the round buttons
    void OnUserChange(bool playsMusic);
    void StartMusic();

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void Press(Ref<Object> tile, const GameRow* game);
    void OnLanguageChanged();
    void ShowLanguageDownloadedScreen();

    Ref<Object> PomboFriendBtn, WhyItsFreeBtn, PomboRoomBtn;
};
