#include "game/modes/fishing/FishModeController.h"
#include "game/frame/gameInputController.h"
#include "game/modes/fishing/FishingMode_GamePlay.h"

REGISTER(FishModeController)
REGISTER(FinBeat)
REGISTER(FishModeAnimationEventListener)

// ---- it swims

void FishModeController::StartMoving(int direction, float screenWidth)
{
    SwimDir = direction;
    exit = float(direction) * (screenWidth + 300) / 2;
    body->scale.x = fishType == Crab ? 1 : float(direction);
    if (AnsVal) AnsVal->position.x *= float(direction);
    SwimOn(fishType == Dark ? 29 : fishType == Crab ? 20 : 25);
}

void FishModeController::SwimOn(float seconds, float delay)
{
    StopSwimming();
    float beyond = fishType == Dolphin ? 100.0f * float(SwimDir) : 0;
    moveTween = Move(object, {exit + beyond, Same}, seconds).By(Linear).After(delay).Then([this] {
        if (!isCatched) object->Above<FishingMode_GamePlay>()->objContent->OnGone(*this);
    });
}

void FishModeController::SwimOnAt(float speed, float delay) { SwimOn(std::abs(exit + 100 * float(SwimDir) - object->position.x) / speed, delay); }

void FishModeController::LoseNumber(int next)
{
    TakeTaps(false);
    txtVal = next;
    if (AnsVal) Scale(AnsVal, {}, 0.3f);
    if (moveTween && fishType != Dark) moveTween->speed = 4;
}

Vec3 FishModeController::Mouth() const { return object->ToWorld() * Vec3{object->size.x * 0.42f * float(SwimDir), -5}; }

void FishModeController::OnFishButtonClick()
{
    if (gameInputController::Instance->canInput) object->Above<FishingMode_GamePlay>()->OnFishTap(*this);
}

void FinBeat::EachFrame()
{
    float swing = std::sin((beat + float(Clock::Now()) / seconds) * 6.2831855f);
    object->scale.x = 1 - squeeze * (1 + swing) / 2;
    object->rotation.z = degrees * swing;
}

// ---- the dolphin's tricks

DolphinState ChooseTrick(float x, int direction, float screenWidth)
{
    float half = screenWidth / 2, left = std::abs(float(direction) * (half + 50) - x);      // that it still has to swim
    auto either = [](DolphinState one, DolphinState other) { return Random(2) ? one : other; };
    if (direction < 0 && x > 150 && x < half - 200)
        return left <= half + 350 ? DolphinState::Dance : either(DolphinState::LowJump, DolphinState::Dance);
    if (direction < 0 ? left > half + 350 : left > half + 100 && x > -300) return DolphinState::LowJump;
    return left < 100 ? DolphinState::Rotate2 : either(DolphinState::Rotate1, DolphinState::Rotate2);
}

void FishModeAnimationEventListener::Dive(float first, float second)
{
    auto root = dolphin->object;
    Sequence(root).Next(Move(root, {Same, -50}, first)).Next(Move(root, {Same, -20}, second));
}

void FishModeAnimationEventListener::OnEnter(Animator& animator, const std::string& state)
{
    auto& sea = *object->Above<FishingMode_GamePlay>()->objContent;
    auto root = dolphin->object;
    if (state != "Swim") trail->Play();
    if (state == "LowJump") {
        sea.PlayDolphinSounds(DolphinState::LowJump);
        sea.PlayDolphinJumpSounds(0.1f, true);
        sea.Splash(Along(120).x);
        Move(root, Along(300), animator.LengthOf(state) / 2).By(Linear).Then([this, root] {
            auto& sea = *object->Above<FishingMode_GamePlay>()->objContent;
            sea.Splash(Along(60).x);
            sea.PlayDolphinJumpSounds(0, false);
            Move(root, {Same, -70}, 0.2f).Then([root] { Move(root, {Same, -20}, 0.5f).After(0.6f); });
            Move(root, Along(250), 0.5f).Then([this, root] { Move(root, Along(250), 0.5f).After(0.3f); });
        });
    } else if (state == "DanceP") {
        sea.PlayDolphinSounds(DolphinState::Dance);
        sea.PlayDolphinJumpSounds(0.3f, true);
        sea.Splash(Along(200).x);
        Move(root, Along(250), 0.3f);
        Move(root, {Same, 38}, 0.3f);
    } else if (state == "DanceR") sea.Splash(Along(50).x);
    else if (state == "Rotate1") {
        sea.PlayDolphinSounds(DolphinState::Rotate1);
        Move(root, Along(350), 1).By(OutQuad);
    } else if (state == "Rotate2") sea.PlayDolphinSounds(DolphinState::Rotate2);
}

void FishModeAnimationEventListener::OnLeave(Animator&, const std::string& state)
{
    auto root = dolphin->object;
    if (!root->IsActive()) return;
    if (state == "LowJump" || state == "DanceR") dolphin->SwimOnAt(150, 0.2f);
    else if (state == "Rotate1") dolphin->SwimOnAt(200);
    else if (state == "Rotate2") {
        Dive(0.25f, 0.4f);
        Move(root, Along(250), 0.7f).Then([this] { dolphin->SwimOnAt(150); });
    } else if (state == "DanceP") {
        Move(root, Along(-250), 5);                         // backwards, upright on its tail
    } else if (state == "Dance_EB") {
        StopTweens(root);
        object->Above<FishingMode_GamePlay>()->objContent->PlayDolphinJumpSounds(0, false);
        Move(root, Along(200), 0.6f).After(0.15f);
        Dive(0.25f, 0.3f);
    }
}
