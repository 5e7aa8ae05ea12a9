#include "game/modes/maze_hunt/MazeToken.h"
#include "game/localisation/LocaleParts.h"
#include "game/localisation/Words.h"
#include "kit/draw/order.h"

REGISTER(MazeToken)

void MazeToken::Setup(int value, const BadgeStyle& look)
{
    Value = value;
    WriteNumber(*numberText, value);
    numberText->color = look.numberColor;
    badgeImage->sprite = shine->Get<Mask>()->shape = look.sprite;
}

void MazeToken::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { WriteNumber(*numberText, Value); });
    Listen(GameplayLanguageContoller::gameplayLocalization, [this] { WriteNumber(*numberText, Value); });
    Scale(object, {1.05f, 1.05f, 1}, Random(0.8f, 1.2f)).By(InOutSine).Swing();
}

void MazeToken::SetShine(bool on)
{
    Stop("shine");
    shine->Show(on);
    if (on) Run(Shine(), "shine");
}

Routine MazeToken::Shine()
{
    auto light = shine->Find("Light");
    co_await Seconds(Random(0.0f, 0.9f));
    for (;;) {
        light->position.x = -64;
        co_await Move(light, {64, Same}, 0.75f).By(InOutSine);
        co_await Seconds(Random(1.25f, 2.75f));
    }
}

void MazeToken::PlayCollect(Ref<Object> goal)
{
    IsCollected = true;
    SetShine(false);
    StopTweens(object);
    object->SetOrder(1000);
    Sequence(object)
        .Next(Scale(object, {1.4f, 1.4f, 1}, 0.19f).By(OutBack)).With(Rotate(object, {0, 0, 20}, 0.19f))
        .Next(MoveInWorld(object, goal->WorldPosition(), 0.45f).By(InOutQuad))
            .With(Scale(object, {0.5f, 0.5f, 1}, 0.45f).By(InQuad)).With(Rotate(object, {0, 0, -20}, 0.45f))
        .Call([this] { object->Destroy(); });
}

bool MazeToken::TryPlayWrongShake(float cooldownSeconds)
{
    if (Clock::RealNow() - lastWrongTime < cooldownSeconds) return false;
    lastWrongTime = Clock::RealNow();
    Shake(object, &Object::position, {8, 0}, 0.42f, 14, 0).Then([this] { object->position = LocalPosition; });
    return true;
}
