#include "game/gameplay/GardenBackground.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "kit/draw/order.h"

REGISTER(GardenBackground)

/// The upper part grows with the width, the grass takes what is left below. In a wide window it goes on under the edge.
void GardenBackground::Layout()
{
    Vec3 whole = object->FullSize();
    float height = topHeight * std::max(whole.x / 1136, 1.0f), overlap = 6;
    float grown = grass->sprite.picture ? grass->sprite.picture->size.y : 1;
    float tall = std::max(whole.y - height + overlap, grown);
    grass->pieceScale = tall / grown;
    top->size.y = height;
    grass->object->size.y = tall - whole.y;
    grass->object->position.y = (whole.y - tall) / 2 - height + overlap;
}

void GardenBackground::Scroll()
{
    StopScroll();
    Run(Slide(), "slide");
}

Routine GardenBackground::Slide()
{
    for (auto& part : object->Children()) parts.push_back({*part, part->position.x});
    LayNext();
    ScrollEndsAt = float(Clock::Now()) + slideSeconds;
    for (double begin = Clock::Now(); !Clock::HasCome(begin + slideSeconds); co_await Frames(1)) {
        float width = object->FullSize().x, way = std::fmod(width * slideScreens * float(Clock::Now() - begin) / slideSeconds, width);
        for (auto& [part, start] : parts) part->position.x = start - way;
        next->position = {width - way};
    }
    StopScroll();
}

void GardenBackground::LayNext()
{
    next = object->AddChild("GardenNext");
    next->anchor = {{0, 0}, {1, 1}};
    for (auto& [part, start] : parts) {
        Object& made = Copy(*part, *next);
        made.name = part->name;
        made.position.x = start;
    }
}

void GardenBackground::WhenResized()
{
    Layout();
    if (next) next->Destroy(), LayNext();
}

void GardenBackground::StopScroll()
{
    if (parts.empty()) return;
    ScrollEndsAt = 0;
    Stop("slide");
    if (next) next->Destroy();
    next = {};
    for (auto& [part, start] : std::exchange(parts, {})) part->position.x = start;
}

/// What has a layer, in the garden that follows too, stands in front of Pombo while he travels.
void GardenBackground::BeforeDrawing()
{
    bool front = LionScriptGamePlay::Travelling && LionScriptGamePlay::Instance && LionScriptGamePlay::Instance->object->IsActive();
    for (auto& bush : object->FindAll<Layer>(Among::All))
        if (bush->IsEnabled() != front) bush->Enable(front);
}
