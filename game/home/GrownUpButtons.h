#pragma once
#include "kit/kit.h"

/// On the home: leads to those who made the game. It has a mark until somebody has been there.
class StoryButton : public Component {
    void Bind(Binder& b) override { b("badge_animation", badge_animation)("OnWhyItsFreeButtonPressed", &StoryButton::OnWhyItsFreeButtonPressed); }
    void WhenEnabled() override;
    void OnWhyItsFreeButtonPressed();

    Ref<Object> badge_animation;
};

/// Leads to our other games. It has a mark at some starts, until one at which it was pressed has ended.
class ShopButton : public Component {
    void Bind(Binder& b) override { b("badge_animation", badge_animation)("onPomboFriendsBtnPressed", &ShopButton::onPomboFriendsBtnPressed); }
    void AtFirstFrame() override;
    void onPomboFriendsBtnPressed();

    static inline int pressedAt = 0;                        // the start at which that was first; the home may come anew before it ends
    Ref<Object> badge_animation;
};

/// Beside the logo, where the game is played with keys and the connection is lost.
class ConnectionMark : public Component {
    void Bind(Binder& b) override { b("onConnectionErrorButtonClick", &ConnectionMark::onConnectionErrorButtonClick); }
    void onConnectionErrorButtonClick();
};
