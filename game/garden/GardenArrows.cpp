#include "game/garden/BackGroundMoving.h"
#include "kit/ui/canvas.h"

/// At the edge of the view the face of a friend who is beyond it. Tapped, it leads there.
class GardenArrows : public Component {
    void Bind(Binder& b) override { b("OnArrow", &GardenArrows::OnArrow); }
    void BeforeDrawing() override;
    void OnArrow(Ref<Object> arrow);
};
REGISTER(GardenArrows)

/// Down in the grass, side by side: there they cover neither toys nor the drawing board.
void GardenArrows::BeforeDrawing()
{
    static constexpr float rim = 74, apart = 108, above = 66;
    auto& meadow = *BackGroundMoving::Instance;
    float scale = object->Above<Canvas>()->PixelsPerUnit(), half = object->FullSize().x / 2, bob = 6 * float(std::sin(Clock::Now() * 6));
    float right = half - (float(Screen::width) - Screen::safe.x - Screen::safe.width) / scale - rim, left = -half + Screen::safe.x / scale + rim;
    for (auto& one : meadow.Friends()) {
        auto arrow = object->Find(one->object->name);
        float place = meadow.PlaceOf(*one->object).x;
        bool isAway = !meadow.IsInView(place, 100) && !one->IsCharacterDragging() && one->CurrentStatus != Status::Intro;
        arrow->Show(isAway);
        if (!isAway) continue;
        bool isRight = place + meadow.Content->position.x > 0;
        arrow->scale.x = isRight ? 1 : -1;
        arrow->position = {isRight ? right + bob : left - bob, above - object->FullSize().y / 2};
        (isRight ? right : left) += isRight ? -apart : apart;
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
