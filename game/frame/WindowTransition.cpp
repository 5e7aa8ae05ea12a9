#include "game/frame/WindowTransition.h"

REGISTER(WindowTransition)

void WindowTransition::Bind(Binder& b)
{
    b("WindowContent", WindowContent)("imgBlackBG", imgBlackBG)("doAnimateOnSpawn", doAnimateOnSpawn)
     ("doAnimateOnDespawn", doAnimateOnDespawn)("doShowOpacityOnSpawn", doShowOpacityOnSpawn)
     ("doShowOpacityOnDespawn", doShowOpacityOnDespawn)("RemoveOnDespawn", RemoveOnDespawn)
     ("OnWindowDespawn", &WindowTransition::OnWindowDespawn);
}

void WindowTransition::OnWindowSpawn()
{
    if (doShowOpacityOnSpawn && imgBlackBG) Fade(imgBlackBG, 0.75f, 0.4f);
    if (!doAnimateOnSpawn) return;
    bool quick = object->name.find("ReviewAndRatePopup") != std::string::npos;
    WindowContent->position = {1200, 0};
    MoveInParent(WindowContent, {0, Same}, quick ? 0.2f : 0.4f);
}

void WindowTransition::OnWindowDespawn()
{
    if (doShowOpacityOnDespawn && imgBlackBG) Fade(imgBlackBG, 0, 0.4f);
    if (!doAnimateOnDespawn) return Leave();
    MoveInParent(WindowContent, {-1500, Same}, 0.5f).Then([this] { Leave(); });
}

void WindowTransition::Leave()
{
    if (RemoveOnDespawn) object->Destroy();
    else object->Hide();
}
