#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

/// Pages side by side in a window of one page. They turn by themselves, to the last and back again, and a finger turns one at a time.
class BannerPagerController : public Component, public HandlesDrag {
public:
    void Rebuild(Vec3 size);                                // of a page
    const std::vector<Ref<Object>>& Pages() const { return pages; }
    int CurrentPage() const { return currentPage; }
    float dotScale = 1;

    void OnDragBegin(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer& finger) override;

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override;

    void StartAutoPlay();
    void StepPage(int step);
    void GoToPage(int page);
    void FocusPage(Ref<Selectable> chosen);
    void UpdateDots();

    Ref<Object> viewport, content, dotsRoot;
    Sprite dotOn, dotOff;
    Vec3 dotOnSize{26, 14}, dotOffSize{14, 14};
    float holdSeconds = 3, slideSeconds = 0.5f, dragThreshold = 40;         // the last in pixels

    std::vector<Ref<Object>> pages;
    int currentPage = 0, direction = 1;
    bool dragConsumed = false;                              // this drag has turned a page
    Ref<Tween> slide;
};
