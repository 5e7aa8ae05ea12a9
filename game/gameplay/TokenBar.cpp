/*
 * Runs the bar that fills as tokens are caught, and the number shown and spoken with it. Begin
 * empties the bar, characterAnimationAtStart brings the number to its place, and a token then goes
 * through Fill, directly or by way of AnimateObjectToFillBar. collectCount rises at the catch, but
 * bar, button and Filled follow a second later. SayNumber and TakeTurn share spokenUntil, so that
 * voices queue.
 */
#include "game/gameplay/TokenBar.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CarModeManager.h"
#include "game/localisation/Words.h"

REGISTER(TokenBar)

static constexpr float first = 24;                          // where its marker begins

void TokenBar::Bind(Binder& b)
{
    b("bar", bar)("blueButton", blueButton)("numberGenerateParticle", numberGenerateParticle)("spawnParticle", spawnParticle)
     ("fillBar", fillBar)("txt_number", txt_number)("numberBarPosition", numberBarPosition)("numberTouch", numberTouch)
     ("numberTransition", numberTransition)("numberBar", numberBar);
}

void TokenBar::Begin(int tokens)
{
    winCount = tokens, collectCount = 0;
    // Tokens still on their way from the round before would otherwise fill the new bar.
    Cancel("arrives");
    StopTweens(fillBar), StopTweens(blueButton->Parent());
    fillBar->amount = 0;
    blueButton->Parent()->position.x = first;
    ShowNumber(0);
}

void TokenBar::ShowNumber(float alpha)
{
    WriteNumber(*numberBarPosition, CarModeManager::Instance().currentLetter());
    numberBarPosition->object->alpha = alpha;
}

float TokenBar::TakeTurn(float seconds)
{
    // At 10, with speech until 11.5, somebody who needs 2 seconds waits 1.5, and spokenUntil
    // becomes 13.5.
    float wait = std::max(0.0f, float(spokenUntil - Clock::Now()));
    spokenUntil = Clock::Now() + wait + seconds;
    return wait;
}

/// Of tokens in a row each chimes; of their words one is heard, and one more waits at most.
float TokenBar::SayNumber()
{
    PlayBeside(*this, numberTouch);
    // A number is already waiting for its turn, so this token adds no other and answers with the
    // time until the talking ends.
    if (Clock::Now() < numberStarts) return float(spokenUntil - Clock::Now());
    auto number = CarModeManager::Instance().NumberAudio();
    float wait = TakeTurn(number.seconds);
    numberStarts = Clock::Now() + wait;
    PlayBeside(*this, number, wait);
    return wait + number.seconds;
}

Routine TokenBar::characterAnimationAtStart()
{
    WriteNumber(*txt_number, CarModeManager::Instance().currentLetter());
    Object& number = *txt_number->object;
    number.position = {}, number.scale = {};
    number.Show();
    numberGenerateParticle->Show();
    SayNumber();
    co_await Scale(number, {1.3f, 1.3f, 1}, 0.5f).By(OutBack);
    co_await Seconds(1.5f);

    Scale(number, {1.4f, 1.4f, 1}, 0.2f).By(InBack);
    MoveInWorld(number, numberBarPosition->object->WorldPosition(), 1).By(InQuart);
    // Starts when the little swell is over and ends together with the flight, after one second.
    Scale(number, {0.2f, 0.2f, 1}, 0.8f).After(0.2f).By(InQuart);
    co_await Seconds(1);

    number.Hide();
    numberGenerateParticle->Hide();
    PlayBeside(*this, numberBar);
    ShowNumber(1);
    Punch(numberBarPosition->object->Parent(), &Object::scale, {0.3f, 0.3f}, 0.5f, 5);
}

void TokenBar::AnimateObjectToFillBar(Object& seen)
{
    spawnParticle->SetWorldPosition(seen.WorldPosition());
    Create("Effects/StarBurst", *spawnParticle).Destroy(2);

    Object& flying = Copy(seen, *blueButton);               // the token itself is ready for the next time
    // The copy hangs under the button, so place and size are converted to let it begin where the
    // token is seen.
    auto there = blueButton->ToWorld().Inverse() * seen.ToWorld();
    flying.SetLocalPosition(there.origin), flying.scale = there.Scale();
    PlayBeside(*this, numberTransition);
    MoveInParent(flying, {}, 1).By(InOutQuad);
    Scale(flying, {0.6f, 0.6f, 1}, 1).By(InQuad);
    flying.Destroy(1);
    Fill();
}

void TokenBar::Fill()
{
    // The count is fixed at the catch, so several tokens under way arrive with their own numbers.
    // The second matches the flight.
    CallAfter(1, [this, now = ++collectCount] {
        // Of 5 tokens each moves the button by 88, the fourth to 352; the fifth would come to 440
        // and stops at 380, while the bar is full at 5 / 5.
        float way = std::min(380.0f, float(352 / std::max(1, winCount - 1) * now)), part = float(now) / float(winCount);
        PlayBeside(*this, numberBar);
        Glide(Move(blueButton->Parent(), {first + way, Same}, 0.5f));
        Glide(Approach(fillBar, "amount", fillBar->amount, part, 0.5f));
        Punch(blueButton, &Object::scale, {0.25f, 0.25f}, 0.4f, 4);
        Filled.Raise(now);
    }, "arrives");
}
