#pragma once
#include "game/gameplay/Dragged.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"

/// A game as small as can be: Pombo asks for a picnic, the hand shows how, and a child drags fruit into the basket.
class PicnicMode : public ModeBase {
public:
    static inline Ref<PicnicMode> instance;
    static void Open();

    void ShowHow();
    Ref<Object> tray, basket;
    Ref<HelpingHand> hand;

private:
    void Bind(Binder& b) override { b("tray", tray)("basket", basket)("hand", hand)("letsPlay", letsPlay); }
    void AtCreation() override { instance = this; }
    void AtFirstFrame() override;
    std::string ModeLocation() const override { return "Picnic"; }

    Clip letsPlay;
};

class PicnicFruit : public Dragged {
    void WhenTaken(Pointer&) override { PicnicMode::instance->hand->Stop(); }
    void WhenLetGo(Pointer& finger) override;
    void WhenHome() override { PicnicMode::instance->ShowHow(); }
};
