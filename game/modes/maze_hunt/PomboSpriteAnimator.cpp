/*
 * Draws a walking figure by taking a picture from the list for its direction, by the way covered
 * so far. SetMotion adds each step, and EachFrame goes back to the first picture after a rest;
 * hops and shakes move the same image as tweens.
 */
#include "game/modes/maze_hunt/PomboSpriteAnimator.h"

REGISTER(PomboSpriteAnimator)

void PomboSpriteAnimator::Bind(Binder& b)
{
    b("image", image)("downFrames", downFrames)("upFrames", upFrames)("rightFrames", rightFrames)("stride", stride)("idleDelay", idleDelay);
}

void PomboSpriteAnimator::Turn(const std::vector<Sprite>& way, float towards)
{
    frames = &way;
    image->object->scale.x = towards;
}

// With a stride of 22, a way of 50 gives picture 2; a way of 100 gives 4, which in a list of four
// is picture 0 again.
void PomboSpriteAnimator::Apply() { image->sprite = (*frames)[size_t(walked / stride) % frames->size()]; }

void PomboSpriteAnimator::SetMotion(Vec3 step)
{
    if (step.Length() < 0.01f) return;
    if (std::abs(step.x) >= std::abs(step.y)) Turn(rightFrames, step.x > 0 ? 1 : -1);
    else Turn(step.y > 0 ? upFrames : downFrames, 1);
    walked += step.Length();
    lastMoveTime = Clock::RealNow();
    Apply();
}

void PomboSpriteAnimator::EachFrame()
{
    if (walked == 0 || Clock::RealNow() - lastMoveTime <= idleDelay) return;
    walked = 0;
    Apply();
}

void PomboSpriteAnimator::FaceFront()
{
    // This comes first, or a hop still running would overwrite the place set below.
    StopTweens(image->object);
    image->object->position = {};
    image->object->rotation = {};
    walked = 0;
    Turn(downFrames, 1);
    Apply();
}

void PomboSpriteAnimator::PlaySadShake()
{
    if (IsMoving(image->object)) return;
    // The last factor falls from 1 to 0, so the swing ends upright without a reset.
    Animate(image->object, 0, 0.42f, 0.42f, [this](float t) { image->object->rotation.z = std::sin(28 * t) * 8 * (1 - t / 0.42f); }).By(Linear);
}

void PomboSpriteAnimator::Beckon()
{
    if (IsMoving(image->object)) return;
    Sequence(image->object).Next(Move(image->object, {0, 26}, 0.18f).By(OutQuad)).Next(Move(image->object, {}, 0.35f).By(OutBounce));
}

void PomboSpriteAnimator::Rejoice()
{
    FaceFront();
    Move(image->object, {0, 34}, 0.24f).By(OutQuad).Swing();
}
