#include "game/garden/BackGroundMoving.h"
#include "kit/ui/canvas.h"

/// At the edge of the view the face of a friend who is beyond it. Tapped, it leads there.
class GardenArrows : public Component {
    void Bind(Binder& b) override { b("OnArrow", &GardenArrows::OnArrow); }
    void BeforeDrawing() override;
    void OnArrow(Ref<Object> arrow);
};
REGISTER(GardenArrows)

void GardenArrows::BeforeDrawing()
{
    static constexpr float rim = 74, apart = 94, top = 130, bottom = -200;         // the close button is above
    auto& meadow = *BackGroundMoving::Instance;
    float scale = object->Above<Canvas>()->PixelsPerUnit(), edge = object->FullSize().x / 2, bob = 6 * float(std::sin(Clock::Now() * 6));
    float right = edge - (float(Screen::width) - Screen::safe.x - Screen::safe.width) / scale - rim, left = -edge + Screen::safe.x / scale + rim;
    Ref<Object> other;
    for (auto& one : meadow.Friends()) {
        auto arrow = object->Find(one->object->name);
        Vec3 place = meadow.PlaceOf(*one->object);
        bool isAway = !meadow.IsInView(place.x, 100) && !one->IsCharacterDragging() && one->CurrentStatus != Status::Intro;
        arrow->Show(isAway);
        if (!isAway) continue;

        float side = place.x + meadow.Content->position.x > 0 ? 1 : -1;
        arrow->scale.x = side;
        arrow->position = {side > 0 ? right + bob : left - bob, std::clamp(place.y + 100, bottom, top)};
        if (other && other->scale.x == side && std::abs(other->position.y - arrow->position.y) < apart)
            arrow->position.y = other->position.y + (other->position.y + apart > top ? -apart : apart);
        other = arrow;
    }
}

void GardenArrows::OnArrow(Ref<Object> arrow)
{
    auto& meadow = *BackGroundMoving::Instance;
    for (auto& one : meadow.Friends()) {
        if (one->object->name != arrow->name) continue;
        if (one->CurrentStatus == Status::Walking) one->BecomeIdle();       // he waits for the child
        float place = meadow.PlaceOf(*one->object).x, middle = meadow.object->FullSize().x / 2 - meadow.Content->position.x;
        meadow.ScrollTo(place, std::max(0.5f, std::abs(place - middle) / 1500));
    }
}
