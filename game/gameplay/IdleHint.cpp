#include "game/gameplay/IdleHint.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/Dragged.h"
#include "game/savedata/UserDataManager.h"

bool MayHint() { return UserDataManager::GetPrefsValueInt("IsHintShowEverytime", 1) == 1; }

/// Who ponders with a thing in the hand does nothing either, but is helped only when it is put down. A thumb that rests on the rim,
/// since it holds the device, is no touch.
Routine IdleHint(Callback<void()> ask, Callback<void()> show, float patience, float again)
{
    constexpr float trembles = 20;                          // pixels
    double since = Clock::Now();
    Vec3 rested;
    for (float wait = patience;; co_await Frames(1)) {
        Vec3 fingers;
        for (auto& touch : Pointers::Touches()) fingers = fingers + touch.place;
        bool moves = (fingers - rested).Length() > trembles;
        if (moves) rested = fingers;
        if (moves || Input::WentAnyDown() || !gameInputController::instance->canInput) since = Clock::Now(), wait = patience;
        if (Clock::Now() < since + wait || Dragged::Taken() || gamePlaySound::instance->UntilQuiet() > 0) continue;
        ask();
        if (MayHint()) show();
        since = Clock::Now(), wait = again;
    }
}
