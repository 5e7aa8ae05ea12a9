#include "game/gameplay/IdleHint.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/savedata/UserDataManager.h"

bool MayHint() { return UserDataManager::GetPrefsValueInt("IsHintShowEverytime", 1) == 1; }

/// Who ponders with a thing in the hand does nothing either, but is helped only when it is put down.
Routine IdleHint(Callback<void()> ask, Callback<void()> show, float patience, float again)
{
    double since = Clock::Now();
    Vec3 finger;
    for (float wait = patience;; co_await Frames(1)) {
        Vec3 before = finger;
        if (auto& touches = Pointers::Touches(); !touches.empty()) finger = touches.front().place;
        if (finger != before || Input::WentAnyDown() || !gameInputController::instance->canInput) since = Clock::Now(), wait = patience;
        if (Clock::Now() < since + wait || Input::IsAnyDown() || gamePlaySound::instance->UntilQuiet() > 0) continue;
        ask();
        if (MayHint()) show();
        since = Clock::Now(), wait = again;
    }
}
