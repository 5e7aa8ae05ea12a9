#pragma once
#include "game/gameplay/HelpingHand.h"

/// Below the settings: our story, a rating, and where we have a shop, the ways to follow us. A hand points there until somebody has.
class SettingBottomPanel : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override { EndHint(); }
    bool MayHint() const;
    void followUsShow();
    void EndHint();

    void OpenStory(Ref<Object> button);
    void OnRateButtonPressed(Ref<Object> button);

    Ref<Object> Rate_Us, SocialPanel, Instagram, instaNotification;
    Ref<HelpingHand> FollowUSHandClick;
    bool hasShownNews = false;               // in this visit
};

/// Words that roll by, slowly.
class RollingText : public Component {
    void Bind(Binder& b) override { b("speed", speed); }
    void EachFrame() override;

    float speed = 40;                                       // units a second
};
