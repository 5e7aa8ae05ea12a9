/*
 * Keeps the shown children of a strip side by side and slides the strip so that one of them fills
 * the window. Rebuild collects and places the pages. Timer, drag and selection all end in
 * GoToPage, which stops the running slide before it starts the next, so two never pull at the
 * strip together. The timer named "turn" is cancelled while a finger drags or a page is selected,
 * and started again afterwards.
 */
#include "game/outreach/BannerPagerController.h"
#include "game/frame/gameInputController.h"

REGISTER(BannerPagerController)

void BannerPagerController::Bind(Binder& b)
{
    b("viewport", viewport)("content", content)("dotsRoot", dotsRoot)("dotOn", dotOn)("dotOff", dotOff)("dotOnSize", dotOnSize)
     ("dotOffSize", dotOffSize)("holdSeconds", holdSeconds)("slideSeconds", slideSeconds)("dragThreshold", dragThreshold);
}

void BannerPagerController::WhenEnabled()
{
    direction = 1;
    currentPage = 0;
    Listen(Selectable::SelectionChanged, [this](Ref<Selectable> chosen) { FocusPage(chosen); });
    Rebuild(viewport->FullSize());
    StartAutoPlay();
}

void BannerPagerController::WhenDisabled()
{
    Cancel("turn");
    Stop(slide);
}

void BannerPagerController::Rebuild(Vec3 size)
{
    viewport->size = size;
    pages.clear();
    for (auto& page : content->Children()) {
        if (!page->IsShown()) continue;
        page->size = size;
        page->position = {size.x * float(pages.size()), 0};
        pages.push_back(*page);
    }
    // Fewer pages than before may leave the current one behind the end; without pages it becomes
    // 0.
    currentPage = std::clamp(currentPage, 0, std::max(0, int(pages.size()) - 1));
    Stop(slide);
    // The strip jumps to its page, because a slide still running would aim at a place computed
    // from the old width.
    content->position.x = -float(currentPage) * size.x;
    UpdateDots();
    // A timer that is already running is left alone, so repeated resizing doesn't put off the next
    // turn.
    if (!IsPending("turn")) StartAutoPlay();
}

// ---- they turn

void BannerPagerController::StartAutoPlay()
{
    Cancel("turn");
    if (pages.size() > 1) CallEvery(holdSeconds, holdSeconds + slideSeconds, [this] { StepPage(direction); }, "turn");
}

/// Behind the last page it goes back.
void BannerPagerController::StepPage(int step)
{
    int last = int(pages.size()) - 1, next = currentPage + step;
    if (last < 1) return;
    // Of three pages, a step on from page 2 would give 3, so the direction turns and page 1 comes
    // next.
    if (next > last) direction = -1, next = last - 1;
    if (next < 0) direction = 1, next = 1;
    GoToPage(next);
}

void BannerPagerController::GoToPage(int page)
{
    Stop(slide);
    currentPage = page;
    UpdateDots();
    slide = Move(content, {-float(page) * viewport->size.x, Same}, slideSeconds);
}

void BannerPagerController::UpdateDots()
{
    auto& dots = dotsRoot->Children();
    for (size_t i = 0; i < dots.size(); ++i) {
        bool isCurrent = int(i) == currentPage;
        dots[i]->Show(i < pages.size());
        dots[i]->Get<Image>()->sprite = isCurrent ? dotOn : dotOff;
        dots[i]->size = (isCurrent ? dotOnSize : dotOffSize) * dotScale;
    }
}

// ---- by a finger, or by the keys

void BannerPagerController::OnDragBegin(Pointer&)
{
    if (!gameInputController::Instance->canInput) return;
    Cancel("turn");
    Stop(slide);
    dragConsumed = false;
}

void BannerPagerController::OnDrag(Pointer& finger)
{
    float way = finger.place.x - finger.pressedAt.x;
    if (!gameInputController::Instance->canInput || dragConsumed || std::abs(way) < dragThreshold) return;
    // One drag turns one page, however far the finger goes on. Moving left brings the next page,
    // and the automatic turning keeps that direction.
    dragConsumed = true;
    direction = way < 0 ? 1 : -1;
    StepPage(direction);
    StartAutoPlay();
}

void BannerPagerController::OnDragEnd(Pointer&)
{
    if (dragConsumed) return;
    // The drag was too short to turn a page, but its start stopped any slide, so the page is
    // brought back into place.
    GoToPage(currentPage);
    StartAutoPlay();
}

/// What is chosen stays.
void BannerPagerController::FocusPage(Ref<Selectable> chosen)
{
    auto page = std::ranges::find_if(pages, [&](auto& p) { return chosen && p == chosen->object; });
    // The timer stays off while a page is selected; a selection elsewhere, or none, starts it
    // again.
    if (page != pages.end()) Cancel("turn"), GoToPage(int(page - pages.begin()));
    else if (!IsPending("turn")) StartAutoPlay();
}
