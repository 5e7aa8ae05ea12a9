/*
 * Runs a page with a scrolling story and a letter to parents. LayStory sizes the sections at the
 * first frame and after a resize. Before each drawing, the handle and the friends follow the
 * scroll place, or, while the scroll view is inactive, the promise is set below the letter.
 * Dragging in the column and choosing a section both go through PlaceOf, which turns a section
 * number into a scroll place.
 */
#include "game/outreach/AboutusNew.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/ShopController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"
#include "kit/motion/skeleton.h"

REGISTER(AboutusNew)
REGISTER(StoryColumn)
REGISTER(StoryFriend)

void AboutusNew::Bind(Binder& b)
{
    b("scroll", scroll)("scrollPositionManager", scrollPositionManager)("dots", dots)("handle", handle)
     ("ShareButton", ShareButton)("ForParentText", ForParentText)("promise", promise)
     ("OnCurrentValuechanged", &AboutusNew::OnCurrentValuechanged)("OnShareButtonClick", &AboutusNew::OnShareButtonClick)
     ("OnBtnCloseClick", &AboutusNew::OnBtnCloseClick);
}

void AboutusNew::WhenEnabled()
{
    ShareButton->Show(UserDataManager::IsNativeShareEnable());
    Listen(object->Get<ParentTabs>()->Opened, [this] { scroll->SetPlace({Same, 1}), scroll->velocity = {}; });
    AskForReviewLater();
}

// ---- the story

/// Two sections fill the view, whatever its shape, and thanks follow the last. Where the view is high, all of it is larger.
void AboutusNew::LayStory()
{
    // A parent 640 high gives 640 / 512 = 1.25, held to 1.2. The anchors then leave out 0.083 at
    // each edge, so the view spans 0.833 of its parent and, drawn 1.2 times larger, fills it.
    float larger = std::clamp(scroll->object->Parent()->FullSize().y / 512, 1.0f, 1.2f), edge = (1 - 1 / larger) / 2;
    scroll->object->scale = {larger, larger, 1}, scroll->object->anchor = {{edge, edge}, {1 - edge, 1 - edge}};
    float height = scroll->object->FullSize().y / 2;
    auto& sections = scroll->content->Children();
    for (size_t i = 0; i < sections.size(); ++i) {
        sections[i]->size.y = height;
        sections[i]->position.y = -height * float(i);
    }
    scroll->content->size.y = height * float(sections.size());
}

void AboutusNew::BeforeDrawing()
{
    if (scroll->IsActive()) return FollowStory();
    auto [left, low, width, height] = ForParentText->Area();
    promise->size = ForParentText->Layout().size;
    promise->object->position.y = ForParentText->object->position.y + low + height - ForParentText->Layout().height - 16
        - promise->object->size.y / 2;
}

/// The handle follows the story, and only friends that are seen move.
void AboutusNew::FollowStory()
{
    auto& page = *scroll->content;
    float view = scroll->object->FullSize().y, above = (1 - scroll->Place().y) * std::max(0.0f, page.size.y - view);
    for (auto& section : page.Children()) {
        float top = -section->position.y - above;
        section->Find("Friends")->Show(top < view - 20 && top + section->size.y > 20);
    }
    // A value of 2.25 puts the handle a quarter of the way from dots[2] to dots[3]. At the last
    // dot both ends are the same one, so the index stays in the list.
    float at = std::clamp(scrollPositionManager->SectionsBefore(above / page.size.y), 0.0f, float(dots.size() - 1));
    auto from = size_t(at), to = std::min(from + 1, dots.size() - 1);
    handle->position.y = std::lerp(dots[from]->position.y, dots[to]->position.y, at - float(from));
}

/// Where the story stands when so many sections are above it.
Vec3 AboutusNew::PlaceOf(float section) const
{
    auto places = scrollPositionManager->SectionPercents();
    auto from = size_t(section), to = std::min(from + 1, places.size() - 1);
    float page = scroll->content->size.y, hidden = page - scroll->object->FullSize().y;
    // Place 1 is the top and 0 the end. With a page of 1200 and a view of 400, 800 are hidden; a
    // section starting at 0.5 lies 600 down, so the place is 1 - 600 / 800 = 0.25. Sections nearer
    // the end than one view stop at 0.
    return {Same, 1 - std::min(std::lerp(places[from], places[to], section - float(from)) * page / hidden, 1.0f)};
}

void AboutusNew::ReadAt(float y)
{
    float top = dots.front()->position.y, bottom = dots.back()->position.y;
    scroll->velocity = {};
    // With six dots from 100 down to -100, y = 20 is 80 / 200 = 0.4 of the way, which is section 2
    // counted from 0.
    scroll->SetPlace(PlaceOf(std::clamp((top - y) / (top - bottom), 0.0f, 1.0f) * float(dots.size() - 1)));
}

void AboutusNew::OnCurrentValuechanged(int current)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    // Input stays off for as long as the scroll below runs, so a second choice can't start another
    // one meanwhile.
    gate.DisableInputForDelay(0.5f);
    scroll->velocity = {};
    Scroll(scroll, PlaceOf(float(current - 1)), 0.5f).By(InOutSine);
}

// ---- its buttons

void AboutusNew::OnShareButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { GrownUpScreen::Ask(ScreenToOpen::OurStory); });
}

void AboutusNew::OnBtnCloseClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}

// ---- who has read for a while may be asked for a rating

void AboutusNew::AskForReviewLater()
{
    using Reviews = NativeReview_Manager;
    if (Reviews::IsReviewFlowCompleted()) return;
    auto& reviews = *Reviews::Instance;
    if (!reviews.HasQuestion()) reviews.RequestReviewFlow();
    bool hasDateCome = Reviews::IsReviewFlowDateGateActive();
    // The name lets WhenDisabled cancel the call when the page goes away. Whether the date has
    // come is settled now, not when the time is up.
    CallAfter(hasDateCome ? 5 : 15, [this, hasDateCome] {
        if (hasDateCome) return Reviews::Instance->TryShowReviewFromForParents();
        if (StackManager::Instance->PeekScreen() != object || ShopController::Instance->detectedCountryCode == "IN") return;
        Prefs::Set("ShouldShowNativeReview", 1);
        Reviews::Instance->DisplayReviewConditions(0, Reviews::Cause::Moment);
    }, "review");
}

// ---- the friends

Routine StoryFriend::Live()
{
    auto friendly = object->Get<Skeleton>();
    friendly->Play(rests, true);
    co_await Seconds(after);
    for (;;) {
        friendly->Play(does);
        friendly->Queue(rests, true);
        // The wait covers the whole movement and then 3.5 seconds of the queued rest.
        co_await Seconds(friendly->LengthOf(does) + 3.5f);
    }
}
