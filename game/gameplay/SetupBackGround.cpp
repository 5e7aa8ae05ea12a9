/*
 * Keeps the backdrop centred on the camera and scaled with it, while each layer slides by its
 * share of the way.
 */
#include "game/gameplay/SetupBackGround.h"
#include "kit/kit.h"

REGISTER(SetupBackGround)

void SetupBackGround::BeforeDrawing()
{
    static constexpr float width = 1422, unit = 64;         // of a picture; in a unit of the world
    Vec3 seen = camera->object->WorldPosition();
    float size = camera->size / 5;
    object->position = {seen.x, seen.y};
    object->scale = {size / unit, size / unit, 1};
    for (size_t i = 0; i < layers.size(); ++i) {
        // Wrapped to one picture's width: at 1500 the layer stands at -78, and its second picture
        // fills the gap.
        float gone = (seen.x + way) * shares[i] * unit;
        layers[i]->position = {-(gone - width * std::floor(gone / width)), std::min(0.0f, (calm - seen.y) * shares[i] * unit / size)};
    }
}
