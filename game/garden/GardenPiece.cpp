#include "game/frame/gamePlaySound.h"
#include "game/gameplay/Dragged.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/BackGroundMoving.h"

/// The mushroom and the flower stand wherever the child puts them, in front of the toys there.
class GardenPiece : public Dragged {
    void WhenLetGo(Pointer&) override;
    Object& FreeStrip() const;
};
REGISTER(GardenPiece)

/// The first one below it on which no toy stands in its way; in front of the last one there is always room.
Object& GardenPiece::FreeStrip() const
{
    auto& meadow = *BackGroundMoving::Instance;
    Vec3 place = meadow.PlaceOf(*object);
    auto isTaken = [&](Object& strip) {
        auto toys = strip.FindAll<GardenStateInfo>();
        return std::any_of(toys.begin(), toys.end(), [&](auto& toy) {
            return std::abs(toy->object->position.x - place.x) < (toy->object->size.x + object->size.x) / 2;
        });
    };
    auto strip = &meadow.StripBelow(place);
    auto& all = strip->Parent()->Children();
    while (strip != all.back().get() && isTaken(*strip)) strip = all[size_t(strip->Order()) + 1].get();
    return *strip;
}

void GardenPiece::WhenLetGo(Pointer&)
{
    static constexpr float sinks = 6, leftEnd = 60;
    auto& meadow = *BackGroundMoving::Instance;
    StayIn(FreeStrip());
    object->rotation = {};
    Scale(object, {1, 1, 1}, 0.2f);
    Move(object, {std::clamp(object->position.x, leftEnd, meadow.Width() - leftEnd), -sinks}, 0.3f).By(InQuad).Then([this] {
        BackGroundMoving::RaiseDust(*object);
        PlayBeside(*BackGroundMoving::Instance, AudioControlNewCC::Find("Landing"));
        Punch(object, &Object::scale, {0.06f, -0.1f}, 0.4f, 3);
    });
}
