#include "game/garden/BalloonBunch.h"
#include "game/frame/gamePlaySound.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/BackGroundMoving.h"
#include "game/gameplay/BalloonBurst.h"
#include "kit/motion/skeleton.h"

REGISTER(BalloonBunch)

/// A rope has its line, and its end with the balloon.
std::vector<Ref<Image>> BalloonBunch::All() const
{
    std::vector<Ref<Image>> all;
    for (auto& rope : object->Children()) all.push_back(rope->Find("End")->Children().front()->Get<Image>());
    return all;
}

bool BalloonBunch::IsInView() const { return BackGroundMoving::Instance->IsInView(BackGroundMoving::Instance->PlaceOf(*object).x, 200); }

void BalloonBunch::EachFrame()
{
    double breath = Clock::Breaths(Clock::Now());           // so gently that they move in the frames in which friends breathe
    if (breath == std::exchange(lastBreath, breath) || !IsInView()) return;
    float wind = float(Clock::Now());
    for (auto& rope : object->Children()) {
        float own = float(rope->Order());
        rope->rotation.z = 3 * std::sin(wind * (1.1f + own / 9) + own * 1.7f);
    }
}

// ---- they pop

void BalloonBunch::Begin()
{
    hasBegun = true;
    lastPop = Clock::Now();
}

void BalloonBunch::Prick()
{
    Pop(first);
    CallAfter(0.3f, [this] { isTheChildsTurn = !isPopping; });
}

void BalloonBunch::OnTap(Pointer& finger)
{
    if (isTheChildsTurn) Pop(finger.hit->Get<Image>());
}

void BalloonBunch::Pop(Ref<Image> balloon)
{
    auto popped = std::ranges::find(whole, balloon);
    if (popped == whole.end()) return;
    whole.erase(popped);
    lastPop = Clock::Now();
    if (IsInView()) PlayBeside(*this, AudioControlNewCC::AnyOf("Balloon_pop"));
    BurstBalloon(*balloon);
    Scale(balloon->object->Find("../../Line"), {Same, 0}, 0.25f).By(InQuad);
    if (whole.empty()) Run(BringNewBalloons());
}

void BalloonBunch::PopAllTheBallons()
{
    if (Clock::HasCome(lastPop + 10)) PopBallonsInBetween();
}

void BalloonBunch::PopBallonsInBetween()
{
    if (!hasBegun || isPopping) return;
    isPopping = true, isTheChildsTurn = false;
    Run(PopTheRest());
}

Routine BalloonBunch::PopTheRest()
{
    while (!whole.empty()) {
        co_await Seconds(0.1f);
        if (!whole.empty()) Pop(whole.front());
    }
}

// ---- and come again

Routine BalloonBunch::BringNewBalloons()
{
    co_await Seconds(1);
    hasBegun = isTheChildsTurn = isPopping = false;
    co_await Seconds(10);

    whole = All();
    for (auto& balloon : whole) balloon->object->Show(), balloon->object->Find("../../Line")->scale = {1, 1, 1};
    object->scale = {};
    Create("Effects/StarBurst", *object->Parent()).Destroy(2);
    if (IsInView()) PlayBeside(*this, AudioControlNewCC::Find("Balloon_Appear_1"));
    co_await Scale(object, {1, 1, 1}, 0.5f).By(OutBack).After(0.2f);
    Back.Raise();
}
