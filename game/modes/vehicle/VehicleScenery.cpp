#include "game/modes/vehicle/VehicleScenery.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(SetupBackGround)
REGISTER(TrackManager)

void SetupBackGround::BeforeDrawing()
{
    static constexpr float width = 1422, unit = 64, calm = 2.26f;           // of a picture; in a unit of the world; where the camera mostly is
    Vec3 seen = cameraTransform->WorldPosition();
    float size = cameraTransform->Get<Camera>()->size / 5;
    object->position = {seen.x, seen.y};
    object->scale = {size / unit, size / unit, 1};
    for (size_t i = 0; i < layers.size(); ++i) {
        float way = seen.x * shares[i] * unit;
        layers[i]->position = {-(way - width * std::floor(way / width)), std::min(0.0f, (calm - seen.y) * shares[i] * unit / size)};
    }
}

void TrackManager::WhenEnabled()
{
    Listen(VehicleModeController::OnTrackSelection, [this](int track) { ChangeTracks(track); });
}

void TrackManager::ChangeTracks(int track)
{
    for (auto& picture : object->FindAll<Image>(Among::All)) picture->sprite = track == 1 ? track1 : track2, picture->color = track == 1 ? color1 : color2;
}
