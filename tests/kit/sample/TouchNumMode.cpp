#include "TouchNumMode.h"
#include "Services.h"
#include "kit/draw/order.h"

REGISTER(TouchNumMode)

void TouchNumMode::Bind(Binder& b)
{
    b("balloons", balloons)("burstClips", burstClips)("ribbonNumber", ribbonNumber)("boardNumber", boardNumber)
     ("balloonScreen", balloonScreen)("boardScreen", boardScreen)("board", board)("boardShadow", boardShadow)
     ("ribbon", ribbon)("nextButton", nextButton)("rightTap", rightTap)("wrongTap", wrongTap)("growing", growing)
     ("rising", rising)("fitting", fitting)("boardTurn", boardTurn)("taskDone", taskDone)("cheers", cheers)
     ("OnAnyButtonClick", &TouchNumMode::OnAnyButtonClick);
}

// ---- the item

void TouchNumMode::StartItem()
{
    answered = false;
    ChooseNumbers();
    WriteLabels();
}

/// A target not yet asked in this cycle, and three others of its class: all up to 9, or all from 10.
void TouchNumMode::ChooseNumbers()
{
    if (unasked.empty())
        for (int n = 1; n <= 20; ++n) unasked.push_back(n);
    Shuffle(unasked);
    target = unasked.back();
    unasked.pop_back();

    std::vector<int> others;
    for (int n = target < 10 ? 1 : 10; n <= (target < 10 ? 9 : 20); ++n)
        if (n != target) others.push_back(n);
    Shuffle(others);
    numbers = {target, others[0], others[1], others[2]};
    std::sort(numbers.begin(), numbers.end());
}

void TouchNumMode::WriteLabels()
{
    ribbonNumber->text = std::to_string(target);
    for (size_t i = 0; i < balloons.size(); ++i)
        balloons[i]->Get<Text>("NumberText")->text = std::to_string(numbers[i]);
}

// ---- the tap

void TouchNumMode::OnAnyButtonClick(Ref<Object> balloon)
{
    if (!InputGate::instance->canInput) return;
    int tapped = std::stoi(balloon->Get<Text>("NumberText")->text);
    if (tapped == target && !answered) JudgeRight(*balloon);
    else JudgeWrong(*balloon);
}

void TouchNumMode::JudgeRight(Object& balloon)
{
    InputGate::instance->CloseFor(5);
    answered = true;
    rightBalloon = balloon;
    balloon.Get<Animator>()->Fire("Click");
    Play(rightTap);
    Stop(idleHint);
    SpawnEffect("balloon_select_effect", balloon);
    Run(RightAnswer(balloon));
}

void TouchNumMode::JudgeWrong(Object& balloon)
{
    InputGate::instance->CloseFor(0.7f);
    ++wrongTaps;
    balloon.Get<Animator>()->Fire("WrongBalloon");
    Play(wrongTap);
    Stop(idleHint);
    idleHint = CallEvery(10, 7, [this] { ShowIdleHint(); });
    SpawnEffect("balloon_back", balloon);
}

void TouchNumMode::ShowIdleHint()
{
    Say(target);
    for (size_t i = 0; i < balloons.size(); ++i)
        Scale(balloons[i]->Parent(), {1.25f, 1.25f, 1}, 0.75f).Swing(2).After(0.5f * i);
}

// ---- the right answer

Routine TouchNumMode::RightAnswer(Ref<Object> balloon)
{
    balloon->Get<Layer>()->Enable();
    co_await Seconds(0.6f);

    Move(balloon->Parent(), {}, 0.8f).By(OutExpo);
    co_await Seconds(0.4f);

    balloon->Get<Animator>()->Fire("RightBalloonClick");
    Run(BurstOthers(balloon->Get<Image>()->sprite.name));
    co_await Rise(balloon);

    boardNumber->text = std::to_string(target);
    co_await Seconds(1);

    objects = Create("NumbersOfObject/Content", *board);
    Run(CountObjects(objects));
}

Routine TouchNumMode::Rise(Ref<Object> balloon)
{
    Play(growing);
    CallAfter(1, [this] { Play(rising); });
    co_await Seconds(1.7f);

    Play(fitting);
    balloon->Get<Layer>()->Disable();
    co_await Seconds(0.23f);

    balloon->Hide();
    co_await Seconds(1.5f);

    MoveInWorld(ribbon, {Same, 8}, 1.5f).By(OutExpo);
    co_await Seconds(1.55f);

    balloonScreen->Hide();
    boardScreen->Show();
    Rotate(board, {}, 0.8f).By(OutExpo);
    Fade(boardShadow, 1, 0.7f).By(OutExpo);
    CallAfter(0.2f, [this] { Play(boardTurn); });
}

Routine TouchNumMode::BurstOthers(std::string colour)
{
    struct Burst { int balloon; float pause; };
    co_await Seconds(1.1f);
    for (auto [i, pause] : {Burst{0, 0.1f}, {3, 0.25f}, {2, 0.55f}, {1, 0.4f}}) {
        if (balloons[i]->Get<Image>()->sprite.name == colour) continue;
        co_await Seconds(pause);
        balloons[i]->Hide();
        Play(burstClips[i]);
    }
}

Routine TouchNumMode::CountObjects(Ref<Object> group)
{
    for (int counted = 1; counted <= target; ++counted) {
        group->Children()[counted - 1]->Show();
        Say(counted);
        co_await Seconds(1);
    }
    co_await Seconds(0.9f);

    Answered.Raise(target);
    co_await Seconds(1.8f);

    Play(taskDone);
    co_await Seconds(0.6f);

    Play(cheers);
    co_await Seconds(1.5f);
    co_await OfferNext();
}

Routine TouchNumMode::OfferNext()
{
    co_await Seconds(1);
    nextButton->Show();
    co_await MoveInWorld(nextButton, {Same, -4}, 2).By(OutExpo);
    wrongTaps = 0;
    nextButton->Get<Animator>()->Fire("NextHighlight");
}

// ---- the next item

/// Runs on the close bar, whose Next starts it, and ends with the bar.
Routine TouchNumMode::OnNextButtonClick()
{
    InputGate::instance->CloseFor(1.5f);
    Rotate(board, {90, 0, 0}, 1).By(InBack);
    co_await Seconds(2.4f);

    objects->Destroy();
    boardScreen->Hide();
    balloonScreen->Show();
    for (auto& balloon : balloons) balloon->Show();
    StartItem();
}
