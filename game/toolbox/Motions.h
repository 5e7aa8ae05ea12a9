#pragma once
#include "kit/motion/animator.h"
#include "kit/sound/sound.h"

// For templates: how things come and go, and what they do by themselves.

/// Slides a window in from the right over a backdrop that darkens, and out again.
class WindowTransition : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override { OnWindowSpawn(); }
    void OnWindowSpawn();
    void OnWindowDespawn();
    void Leave();

    Ref<Object> WindowContent;
    Ref<Image> imgBlackBG;                                  // there may be none
    bool doAnimateOnSpawn = true, doAnimateOnDespawn = false;
    bool doShowOpacityOnSpawn = true, doShowOpacityOnDespawn = true;
    bool RemoveOnDespawn = true;                            // else the screen is only hidden
};

/// Goes by itself, some time after it came.
class DeleteObject : public Component {
    void Bind(Binder& b) override { b("Delay", Delay); }
    void AtFirstFrame() override { object->Destroy(Delay); }

    float Delay = 0;
};

/// Goes by itself after twice its time: back to the shared effects, or for good.
class DestroyObject : public Component {
    void Bind(Binder& b) override { b("Delay", Delay)("despawn", despawn); }
    void WhenEnabled() override { Stop("DespawnObject"), Run(DespawnObject(), "DespawnObject"); }
    Routine DespawnObject();

    float Delay = 0;
    bool despawn = true;
};

/// Hides by itself, some time after it showed.
class DisableObject : public Component {
    void Bind(Binder& b) override { b("delay", delay); }
    void WhenEnabled() override { Cancel("hide"), CallAfter(delay, [this] { object->Hide(); }, "hide"); }

    float delay = 2;
};

/// Leaves that close over the screen and part again: their sounds, and their end.
class LeafAnim : public Component {
    void Bind(Binder& b) override { b("clip_close", clip_close)("clip_open", clip_open); }
    void AtFirstFrame() override { Run(Rustle()); }
    Routine Rustle();

    Clip clip_close, clip_open;
};

/// Flies to an object, in an arc of its own: each time another one.
class SlerpTest2 : public Component {
    void Bind(Binder& b) override { b("timeToTravel", timeToTravel)("startAnimation", &SlerpTest2::startAnimation); }
    void startAnimation(Ref<Object> to);

    float timeToTravel = 1;
};

/// Does one of several things, by chance, each time it shows.
class TriggerRandomAnimation : public Component {
    void Bind(Binder& b) override { b("lstTriggerNames", lstTriggerNames); }
    void WhenEnabled() override;

    std::vector<std::string> lstTriggerNames;
};

/// Stands in one of two ways, by chance, each time it shows.
class AnimationControlPomboMainScreen : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override { setAnimVariable(); }
    void setAnimVariable() { _currentAnimator->Set("AnimState", float(Random(1, 3))); }
    void ResetAnimVariable() { _currentAnimator->Set("AnimState", 0); }

    Ref<Animator> _currentAnimator;
};

/// Whenever the machine beside it comes to rest, it draws how: the number "RandomIdleIndex", from 1 to numberOfIdles.
class RandomIdleSelector : public Component, public HandlesStates {
    void Bind(Binder& b) override { b("state", state)("numberOfIdles", numberOfIdles); }
    void OnEnter(Animator& machine, const std::string& entered) override;

    std::string state = "idle";
    int numberOfIdles = 2;
};

/// A hand that shows how presses its button: an event of its own motion says when.
class HandHelp : public Component {
    void Bind(Binder& b) override { b("ButtonClick", ButtonClick)("onEventTriggerCalled", &HandHelp::onEventTriggerCalled); }
    void WhenDisabled() override;
    void onEventTriggerCalled();

    Ref<Object> ButtonClick;
};

/// Buttons and clips below it can start and stop sprays: click="startEmmit(../Sparks)". Those right below such an object follow it.
class Emitters : public Component {
    void Bind(Binder& b) override { b("startEmmit", &Emitters::startEmmit)("stopEmmit", &Emitters::stopEmmit); }
    void startEmmit(Ref<Object> spray);
    void stopEmmit(Ref<Object> spray);
};
