/*
 * Gives each image it finds under its object the sprite and colour of the selected track, whenever
 * a track selection is announced.
 */
#include "game/modes/vehicle/VehicleScenery.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(TrackManager)

void TrackManager::WhenEnabled()
{
    Listen(VehicleModeController::OnTrackSelection, [this](int track) { ChangeTracks(track); });
}

void TrackManager::ChangeTracks(int track)
{
    auto& pictures = track == 1 ? track1 : track2;
    // With one picture, a lot of 1 still picks index 1 % 1 = 0.
    auto sprite = pictures.empty() ? Sprite() : pictures[lot % pictures.size()];
    for (auto& picture : object->FindAll<Image>(Among::All)) picture->sprite = sprite, picture->color = track == 1 ? color1 : color2;
}
