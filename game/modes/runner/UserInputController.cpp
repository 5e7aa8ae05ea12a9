#include "game/modes/runner/UserInputController.h"
#include "game/modes/runner/CoursePieces.h"
#include "game/modes/runner/GameManager.h"
#include "game/modes/runner/PomboCollider.h"
#include "game/modes/runner/Runner.h"

REGISTER(UserInputController)

void UserInputController::WhenEnabled()
{
    for (auto opens : {&GameManager::continueRun, &PomboCollider::startInput}) Listen(*opens, [this] { allowInput = true; });
    for (auto closes : {&PomboCollider::stopinput, &PomboCollider::PomboEndAnimation}) Listen(*closes, [this] { allowInput = false; });
    Listen(PomboCollider::jetpackstart, [this] { inJetPackMode = true; });
    Listen(PomboCollider::jetpackend, [this] { inJetPackMode = false, allowInput = true; });
    Listen(PomboCollider::PauseGame, [this] { isPaused = true; });
    Listen(BridgeAnimator::BridgeCLosed, [this] { isPaused = false; });
    Listen(Runner::jumpCompleteEvent, [this] { CallAfter(0.3f, [this] { allowJump = true; }); });
    Listen(Runner::swipeCompleteEvent, [this] { swipeInAction = false; });
}

void UserInputController::OnPress(Pointer&)
{
    if (!allowJump || !allowInput || inJetPackMode || isPaused) return;
    allowJump = false;
    TapEvent.Raise();
}

void UserInputController::OnDragEnd(Pointer&)
{
    float way = endPos.y - startPos.y;
    if (swipeInAction || !inJetPackMode || !allowInput || std::abs(way) <= swipeThreshold) return;
    swipeInAction = true;
    (way > 0 ? swipeUpEvent : swipeDownEvent).Raise();
}
