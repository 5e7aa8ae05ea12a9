#pragma once
#include "game/localisation/LocaleManager.h"
#include "kit/draw/painter.h"
#include "kit/motion/animator.h"
#include "kit/sound/sound.h"
#include "kit/ui/arrange.h"
#include "kit/ui/scroll.h"

// Small behaviours that any template can put on an object.

/// Each click shows the next of its pictures; a clip event can sound its clips in turn.
class ChangeSpriteOnEvent : public Component {
    void Bind(Binder& b) override;
    void OnImageChangebuttonClick();
    void PlayClip();

    std::vector<Sprite> lstofImages;
    int CurrentIndex = 0;
    Ref<Image> target;
    Ref<SoundSource> audioSource;
    std::vector<Clip> clips;
};

/// Has another picture or size from its first frame on.
class SetLocalizedImage : public Component {
    void Bind(Binder& b) override { b("IsUpdateSprite", IsUpdateSprite)("newSprite", newSprite)("IsUpdateSize", IsUpdateSize)("newSize", newSize)("IsNativeSize", IsNativeSize); }
    void AtFirstFrame() override;

    bool IsUpdateSprite = false, IsUpdateSize = false, IsNativeSize = false;
    Sprite newSprite;
    Vec3 newSize;
};

/// Puts a picture on its object when it shows: once, or each time.
class LoadWebpImage : public Component {
public:
    void ResetImagesAfterSet(Sprite sprite);

private:
    void Bind(Binder& b) override { b("AssignSprite", AssignSprite)("isCheckEnableEveryTime", isCheckEnableEveryTime); }
    void WhenEnabled() override;

    Sprite AssignSprite;
    bool isCheckEnableEveryTime = false, isCheckedEnable = false;
};

/// Shows two of its pieces of scenery, by chance, each time.
class RepeatingBgMoveSetup : public Component {
    void Bind(Binder& b) override { b("UIElements", UIElements); }
    void WhenEnabled() override;

    Ref<Object> UIElements;
};

/// Goes by itself, some time after it came.
class DeleteObject : public Component {
    void Bind(Binder& b) override { b("Delay", Delay); }
    void AtFirstFrame() override { object->Destroy(Delay); }

    float Delay = 0;
};

/// Leaves that close over the screen and part again: their sounds, and their end.
class LeafAnim : public Component {
    void Bind(Binder& b) override { b("clip_close", clip_close)("clip_open", clip_open); }
    void AtFirstFrame() override { Run(Rustle()); }
    Routine Rustle();

    Clip clip_close, clip_open;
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

/// Measures its content anew a moment after it showed, when texts have found their size.
class EnableContentSize : public Component {
    void Bind(Binder& b) override { b("thiscontent", thiscontent)("delay", delay); }
    void WhenEnabled() override;

    Ref<ContentFitter> thiscontent;
    float delay = 0.5f;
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

/// Lets a wheel move the list beside it by as much as everywhere.
class ChangeScrollSpeed : public Component {
    void AtFirstFrame() override;
};

/// Tells how many frames a second the device manages.
class MobileUtilsScript : public Component {
    void Bind(Binder& b) override { b("frequency", frequency)("fpxtext", fpxtext); }
    void AtCreation() override { Run(Count()); }
    Routine Count();

    float frequency = 0.1f;
    Ref<Text> fpxtext;
};

/// Gives a text its own sizes in some languages: "TA 10 30; JA 20 40", the smallest and the largest.
class LocaleWiseFontSizeUpdate : public Component {
    void Bind(Binder& b) override { b("FontSizeSettings", FontSizeSettings); }
    void WhenEnabled() override;
    void OnLocaleChanged(const Locale& locale);

    std::map<std::string, Range> FontSizeSettings;
};

/// Moves in an arc of its own: each time another one.
class SlerpTest2 : public Component {
public:
    void startAnimation(Vec3 from, Vec3 to, float seconds = 0);

private:
    void Bind(Binder& b) override { b("timeToTravel", timeToTravel); }
    float timeToTravel = 1;
};

/// On the home: when somebody was last busy there, by finger or by key. After ten quiet seconds it counts anew.
class PomboAndFriendsAutoSliding : public Component {
public:
    static inline Ref<PomboAndFriendsAutoSliding> Instance;
    double lastActivityTime = 0;

private:
    void AtCreation() override { if (!Instance) Instance = this; }
    void WhenEnabled() override { lastActivityTime = Clock::Now(); }
    void EachFrame() override { if (!Pointers::Touches().empty() || Clock::Now() - lastActivityTime >= 10) lastActivityTime = Clock::Now(); }
};

/// Scrolls one way only, and leaves a drag the other way to all that scrolls above it.
class ScrollHandler : public ScrollView {
    void OnTouched(Pointer& finger) override;
    void OnDragBegin(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer& finger) override;
    void DoForParents(Pointer& finger, void (HandlesDrag::*phase)(Pointer&));

    bool routeToParent = false;
};

/// A panel that is too wide for the canvas becomes smaller, and leaves a margin.
class FitToCanvasWidth : public Component {
    void Bind(Binder& b) override { b("margin", margin)("designScale", designScale); }
    void BeforeDrawing() override;

    float margin = 16, designScale = 1;
};

/// A rim of eight shifted copies round the picture or text beside it. A coloured picture darkens it; a black one stays black.
class UIOutline8 : public MeshEffect {
public:
    Color effectColor{0, 0, 0, 1};
    float size = 2;

private:
    void Bind(Binder& b) override { b("effectColor", effectColor)("size", size); }
    void Change(MeshBuilder& mesh) override;
};

/// Buttons and clips below it can start and stop sprays: click="startEmmit(../Sparks)". Those right below such an object follow it.
class Emitters : public Component {
    void Bind(Binder& b) override { b("startEmmit", &Emitters::startEmmit)("stopEmmit", &Emitters::stopEmmit); }
    void startEmmit(Ref<Object> spray);
    void stopEmmit(Ref<Object> spray);
};

/// Whenever the machine beside it comes to rest, it draws how: the number "RandomIdleIndex", from 1 to numberOfIdles.
class RandomIdleSelector : public Component, public HandlesStates {
    void Bind(Binder& b) override { b("state", state)("numberOfIdles", numberOfIdles); }
    void OnEnter(Animator& machine, const std::string& entered) override;

    std::string state = "idle";
    int numberOfIdles = 2;
};

/// A dot for each page of a strip; that of the page in view is another picture.
class PageDots : public Component {
    void Bind(Binder& b) override { b("scroll", scroll)("activeDot", activeDot)("inactiveDot", inactiveDot)("spacing", spacing); }
    void BeforeDrawing() override;

    Ref<ScrollView> scroll;
    Sprite activeDot, inactiveDot;
    float spacing = 8;
};
