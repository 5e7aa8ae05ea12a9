#include "game/home/HomeMotion.h"
#include "game/frame/StackManager.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include <numbers>

REGISTER(HomeClock)
REGISTER(HomeMotion)
REGISTER(skyscript)
REGISTER(ButtonAnimation_Controller)

bool HomeClock::IsSeen() { return StackManager::Instance->IsHomeOnTop() && !LoadingScreen_CC::IsShowing(); }

void HomeClock::EachFrame()
{
    bool isCovered = !StackManager::Instance->IsHomeOnTop();
    if (Input::IsInUse() || isCovered) touched = Clock::Now();
    double still = Clock::Now() - touched, left = isCovered ? 0 : 30 - still, step = Clock::Now() - std::exchange(last, Clock::Now());
    now += step * std::clamp(left / 2, 0.0, 1.0);           // it runs down softly
    resting = left <= 0;
    alone = still > 180;
}

void HomeMotion::EachFrame()
{
    if (turns) object->rotation.z = std::fmod(HomeClock::Now() * turns, 360.0f);
}

Routine HomeMotion::Breathe()
{
    for (;;) {
        if (!HomeClock::IsAtRest())
            Throw(object, &Object::scale, 1.6f, [this](float way) {
                return Vec3{1, 1} * (grows / 2 * (1 - std::cos(way * 2 * std::numbers::pi_v<float>)));
            });
        co_await Seconds(6.4f);
    }
}

void skyscript::BeforeDrawing()
{
    float half = object->size.x / 2, way = object->Parent()->FullSize().x + 2 * half;
    object->position.x = std::fmod(from + half + HomeClock::Now() * speed, way) - half;
}

void Sway(Ref<Object> button)
{
    if (!HomeClock::IsAtRest()) Punch(button, &Object::rotation, {0, 0, 3}, 0.9f, 4, 0.8f);
}

Routine ButtonAnimation_Controller::setDisplayAnimation()
{
    for (;;) {
        co_await Seconds(1.5f);
        for (size_t i = 0; i < buttons.size(); ++i) {
            if (!buttons[i] || !buttons[i]->IsShown()) continue;
            co_await Seconds(1.5f);
            Sway(buttons[i]);
        }
    }
}
