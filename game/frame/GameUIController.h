#pragma once
#include "kit/kit.h"

/// What every button does when it is pressed.
class GameUIController : public Singleton<GameUIController> {
public:
    /// The pressed control gives way and springs back.
    void Object_Scale_Animation(Ref<Object> pressed, float delay = 0);
    /// Calls back once the press has been seen: after the delay and another 0.35 s.
    void Popup_Open_Delay(Ref<Object> pressed, float delay, Callback<void()> then);
    /// A round button, whole: unless input is closed it clicks and gives way, bars further taps for 0.9 s, and calls back.
    void Press(Ref<Object> button, float delay, Callback<void()> then);
};
