/*
 * Routes drags between nested scroll views, and adjusts wheel steps and content measuring.
 * ScrollHandler decides once, when a drag begins, who gets it, and keeps to that until the drag
 * ends.
 */
#include "game/toolbox/Scrolling.h"

REGISTER(ScrollHandler)
REGISTER(ChangeScrollSpeed)
REGISTER(EnableContentSize)

void ScrollHandler::DoForParents(Pointer& finger, void (HandlesDrag::*phase)(Pointer&))
{
    for (Object* above = object->Parent(); above; above = above->Parent())
        for (auto& component : std::vector<std::shared_ptr<Component>>(above->Components()))
            if (auto* drags = dynamic_cast<HandlesDrag*>(component.get())) (drags->*phase)(finger);
}

void ScrollHandler::OnTouched(Pointer& finger)
{
    // The direction is not known yet, so both sides hear of the touch.
    DoForParents(finger, &HandlesDrag::OnTouched);
    ScrollView::OnTouched(finger);
}

void ScrollHandler::OnDragBegin(Pointer& finger)
{
    float across = std::abs(finger.step.x), upright = std::abs(finger.step.y);
    // In a list that only scrolls sideways, a first step of (3, 8) goes to the parents; equal
    // parts stay here.
    routeToParent = (!horizontal && across > upright) || (!vertical && across < upright);
    if (routeToParent) DoForParents(finger, &HandlesDrag::OnDragBegin);
    else ScrollView::OnDragBegin(finger);
}

void ScrollHandler::OnDrag(Pointer& finger)
{
    if (routeToParent) DoForParents(finger, &HandlesDrag::OnDrag);
    else ScrollView::OnDrag(finger);
}

void ScrollHandler::OnDragEnd(Pointer& finger)
{
    if (std::exchange(routeToParent, false)) DoForParents(finger, &HandlesDrag::OnDragEnd);
    else ScrollView::OnDragEnd(finger);
}

void ChangeScrollSpeed::AtFirstFrame()
{
    if (auto view = object->Get<ScrollView>()) view->notch = 30;
}

void EnableContentSize::WhenEnabled()
{
    if (!thiscontent) return;
    thiscontent->Disable();
    CallAfter(delay, [this] { thiscontent->Enable(); });
}
