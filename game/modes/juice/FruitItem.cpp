/*
 * Handles one fruit from the moment it is taken until it is crushed. Letting go either claims a
 * place from the game and runs Fall, or sends the fruit home; the game hears of each step and
 * keeps the counts.
 */
#include "game/modes/juice/FruitItem.h"
#include "game/modes/juice/JuiceMakingMode_Gameplay.h"
#include "game/modes/juice/JuiceMakingTween.h"

REGISTER(FruitItem)

void FruitItem::Become(Sprite fruit, float width)
{
    picture->sprite = shadow->sprite = fruit;
    object->size = {width, width};
}

Ref<JuiceMakingMode_Gameplay> FruitItem::Game() const { return object->Above<JuiceMakingMode_Gameplay>(); }

bool FruitItem::MayBeTaken() { return !isInBlender && Game()->canDrag; }

void FruitItem::WhenTaken(Pointer&)
{
    shadow->object->Show();
    Game()->OnFruitTaken();
}

void FruitItem::WhenLetGo(Pointer& finger)
{
    auto game = Game();
    shadow->object->Hide();
    bool isOver = finger.IsOn(*game->blenderDropZone);
    // The place is claimed on letting go, not on landing, so two fruits that fall at once get
    // different places.
    if (isOver && !game->IsBlenderFull()) return void(Run(Fall(game->TakePlace())));
    game->OnFruitRefused();
    if (isOver) Run(BeRefused());
    else GoHome(0.35f);
}

Routine FruitItem::BeRefused()
{
    co_await GoHome(0.28f);
    co_await JuiceMakingTween::PunchScale(object, 0.05f, 0.15f);
}

/// First above the collar, then through it.
Routine FruitItem::Fall(Vec3 place)
{
    // Set before the first wait, so that the fruit cannot be taken again in mid-fall.
    isInBlender = true;
    auto game = Game();
    // A scale, not a width: a fruit 120 wide shrinks to 80 / 120, about 0.67.
    float size = (game->CurrentNumber() > 3 ? 66 : 80) / object->size.x;     // ten have room, and three fill the bottom
    Scale(object, {size, size, 1}, 0.5f).By(OutCubic);
    Rotate(object, {0, 0, Random(-25.0f, 25.0f)}, 0.35f).By(Linear);
    co_await MoveInWorld(object, game->blender->collar->WorldPosition(), 0.14f).By(OutQuad);

    StayIn(*game->blender->fruits);
    co_await Move(object, place, 0.36f).By(OutBounce);
    // Reported only after the bounce, since the blend button waits for fruits that have landed.
    game->OnFruitPlacedInBlender();
}

Routine FruitItem::CrushFruit(float delay)
{
    co_await Seconds(delay);
    co_await Fade(object, 0, 0.35f).By(InQuad);
    object->Hide();
}
