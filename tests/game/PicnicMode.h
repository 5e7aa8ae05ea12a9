#pragma once
#include "game/gameplay/Dragged.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"

/// A game as small as can be: Pombo asks for a picnic, the hand shows how, and a child drags fruit into the basket.
class PicnicMode : public Known<PicnicMode, ModeBase> {
public:
    void ShowHow();
    Ref<Object> tray, basket;
    Ref<HelpingHand> hand;

private:
    void Bind(Binder& b) override { b("tray", tray)("basket", basket)("hand", hand)("letsPlay", letsPlay); }
    void AtFirstFrame() override { Run(Begin()); }
    Routine Begin();

    Clip letsPlay;
};

class PicnicFruit : public Dragged {
    void WhenLetGo(Pointer& finger) override;
    void WhenHome() override { PicnicMode::Instance->ShowHow(); }
};
