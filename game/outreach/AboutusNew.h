#pragma once
#include "game/grownups/ParentTabs.h"
#include "game/outreach/ScrollPositionManager.h"
#include "kit/ui/scroll.h"

/// Who made the game: a story in six pictures with living friends, and a letter to parents.
class AboutusNew : public Component {
public:
    void ReadAt(float y);                                   // of the column beside the story

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override { LayStory(); }
    void WhenResized() override { LayStory(); }
    void WhenDisabled() override { Cancel("review"); }
    void BeforeDrawing() override;

    void LayStory();
    void FollowStory();
    Vec3 PlaceOf(float section) const;
    void OnCurrentValuechanged(int current);
    void OnShareButtonClick(Ref<Object> button);
    void OnBtnCloseClick(Ref<Object> button);

    void AskForReviewLater();

    Ref<ScrollView> scroll;
    Ref<ScrollPositionManager> scrollPositionManager;
    std::vector<Ref<Object>> dots;                          // one for each section
    Ref<Text> ForParentText, promise;                       // a letter, and its last words right below
    Ref<Object> handle, ShareButton;                        // the handle stands at the one that is read
};

/// The column beside the story: a finger takes the handle along it.
class StoryColumn : public Component, public HandlesDrag {
    void OnDrag(Pointer& finger) override { object->Above<AboutusNew>()->ReadAt(finger.In(*object).y); }
};

/// A friend in a picture: now and then he does something, and rests in between.
class StoryFriend : public Component {
    void Bind(Binder& b) override { b("does", does)("rests", rests)("after", after); }
    void WhenEnabled() override { Run(Live()); }
    Routine Live();

    std::string does = "wave", rests = "idle";
    float after = 0.5f;
};
