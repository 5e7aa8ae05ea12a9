/*
 * Animates the jar: its button, lid, light, fruits and juice level. StartBlending is the main
 * course and runs Whirl, Crush and Fill so that they overlap, while ResetState brings button,
 * light and level back for the next round. The juice level lives in the image's material and runs
 * from 0 to 1.
 */
#include "game/modes/juice/BlenderController.h"
#include "game/modes/juice/FruitItem.h"
#include "game/modes/juice/JuiceMakingTween.h"

REGISTER(BlenderController)

static constexpr float widest = 50, lowest = 14;            // where the middle of a fruit can be in the jar

void BlenderController::Bind(Binder& b)
{
    b("collar", collar)("fruits", fruits)("button", button)("body", body)("light", light)("lid", lid)("juiceInBlender", juiceInBlender)
     ("buttonOff", buttonOff)("buttonOn", buttonOn);
}

void BlenderController::HighlightButton()
{
    button->Get<Image>()->sprite = buttonOn;
    Scale(button, {1.08f, 1.08f, 1}, 0.5f).By(InOutSine).Swing();
}

void BlenderController::Squash()
{
    // Fruits can land in quick succession, so the earlier squash is stopped before a new one
    // scales the same body.
    StopTweens(body);
    Sequence(body).Next(Scale(body, {1.02f, 0.96f, 1}, 0.07f)).Next(Scale(body, {1, 1, 1}, 0.2f).By(OutBack));
}

Motion BlenderController::Fill(float level, float seconds) { return Approach(juiceInBlender, "level", Level(), level, seconds).By(InOutSine); }
Motion BlenderController::Drain(float seconds) { return Fill(0, seconds); }

Routine BlenderController::StartBlending()
{
    float seconds = Random(2.5f, 3.0f);
    // Ends the endless swing from HighlightButton, which would go on changing the scale.
    StopTweens(button);
    button->scale = {1, 1, 1};
    Rotate(button, {0, 0, -90}, 0.3f);
    light->Show();
    for (auto& part : lid) {
        float rest = part->position.y;
        Sequence(part).Next(Move(part, {Same, rest + 25}, 0.15f).By(OutBack)).Next(Move(part, {Same, rest}, 0.12f).By(InQuad));
    }
    co_await Seconds(0.27f);

    // Kept before the slosh moves the juice, and put back once that has stopped.
    Vec3 rest = juiceInBlender->object->position;
    Ref<Tween> shake = JuiceMakingTween::ShakePosition(body, seconds, 4);
    Ref<Tween> slosh = JuiceMakingTween::LiquidWobbleLoop(juiceInBlender->object, 3, 1.5f);
    Whirl(0.7f * seconds);
    co_await Seconds(0.15f * seconds);

    // With 3 seconds in all, the whirl ends at 2.1, crushing and filling start at 0.45, the jar is
    // full at 2.7 and the shake ends at 3.
    Crush(0.75f * seconds);
    co_await Fill(1, 0.75f * seconds);
    Rotate(button, {}, 0.3f);
    button->Get<Image>()->sprite = buttonOff;
    light->Hide();
    co_await shake;
    Stop(slosh);
    juiceInBlender->object->position = rest;
    juiceInBlender->object->rotation = {};
}

/// Round and round, ever faster, closer and deeper.
void BlenderController::Whirl(float seconds)
{
    for (auto& fruit : fruits->Children()) {
        Vec3 start = fruit->position;
        float leans = fruit->rotation.z;
        // The angle whose cosine gives the fruit's present x, so that it starts without a jump;
        // the clamp keeps acos within its domain. The sign sends odd ones left first and even ones
        // right.
        float angle = std::acos(std::clamp(start.x / widest, -1.0f, 1.0f)) * (fruit->Order() % 2 ? 1 : -1);
        Ref<Object> whirled = *fruit;
        Animate(whirled, 0, 1, seconds, [=](float share) {
            float eased = InOutSine(share), turned = angle + 3.1416f * (1 + 0.8f * eased) * share * seconds;
            // The circle shrinks to 65 percent, and the fruit sinks by 80 but not below lowest:
            // from 136 to 56, from 16 to 14.
            whirled->position = {std::cos(turned) * widest * (1 - 0.35f * eased), start.y + (std::max(lowest, start.y - 80) - start.y) * eased};
            whirled->rotation.z = leans - 1.5f * (turned - angle) * 57.3f;
        }).By(Linear);
    }
}

/// The lowest ones first.
void BlenderController::Crush(float seconds)
{
    auto inside = fruits->FindAll<FruitItem>();
    std::ranges::sort(inside, {}, [](auto& fruit) { return fruit->object->position.y; });
    // Starts are spread evenly: three fruits in 2.1 seconds begin at 0, 0.7 and 1.4.
    for (size_t i = 0; i < inside.size(); ++i) inside[i]->Run(inside[i]->CrushFruit(float(i) * seconds / float(inside.size())));
}

void BlenderController::ResetState()
{
    StopTweens(button);
    button->scale = {1, 1, 1};
    button->rotation = {};
    button->Get<Image>()->sprite = buttonOff;
    light->Hide();
    Level() = 0;
}
