#include "game/modes/vehicle/VehicleScenery.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(TrackManager)

void TrackManager::WhenEnabled()
{
    Listen(VehicleModeController::OnTrackSelection, [this](int track) { ChangeTracks(track); });
}

void TrackManager::ChangeTracks(int track)
{
    for (auto& picture : object->FindAll<Image>(Among::All)) picture->sprite = track == 1 ? track1 : track2, picture->color = track == 1 ? color1 : color2;
}
