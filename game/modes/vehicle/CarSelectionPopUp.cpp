#include "game/modes/vehicle/CarSelectionPopUp.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "game/modes/vehicle/VehicleModeController.h"
#include "kit/files/prefs.h"
#include "kit/ui/input.h"

REGISTER(CarSelectionPopUp)

void CarSelectionPopUp::Bind(Binder& b)
{
    b("carList", carList)("trackList", trackList)("okButton", okButton)("OnClose", &CarSelectionPopUp::OnClose);
}

void CarSelectionPopUp::AtFirstFrame()
{
    auto& shared = CarModeManager::Instance();
    shared.AllowCarSelection = false;
    carList[size_t(shared.carType)]->Set(true, false);
    trackList[size_t(shared.trackType)]->Set(true, false);
    ExplicitKeyboardNavigation::Of(*object).Firstselectable = carList[size_t(shared.carType)];
    for (auto& toggle : carList) Listen(toggle->Changed, [this, toggle](bool on) { if (on) ToggleButton(toggle->object); });
    for (auto& toggle : trackList) Listen(toggle->Changed, [this, toggle](bool on) { if (on) ToggleTrack(toggle->object); });
}

static void Hop(Ref<Object> chosen)
{
    gamePlaySound::Click();
    StopTweens(chosen);
    chosen->scale = {1, 1, 1};
    Punch(chosen, &Object::scale, {0.08f, 0.12f}, 0.4f, 4);
}

void CarSelectionPopUp::ToggleButton(Ref<Object> toggle)
{
    int car = std::stoi(toggle->name);
    Hop(toggle);
    CarModeManager::Instance().carType = car;
    Prefs::Set("selectedCar", car);
    VehicleModeController::Instance->CarStylePicker(car);
}

void CarSelectionPopUp::ToggleTrack(Ref<Object> toggle)
{
    int track = std::stoi(toggle->name);
    Hop(toggle);
    CarModeManager::Instance().trackType = track;
    Prefs::Set("selectedTrack", track);
    VehicleModeController::Instance->TrackChange(track + 1);
}

/// The back key closes it, too.
void CarSelectionPopUp::EachFrame()
{
    if (Input::WentDown("Escape") && !LoadingScreen_CC::IsShowing()) OnClose();
}

void CarSelectionPopUp::OnClose()
{
    if (std::exchange(isClosing, true)) return;
    Hop(okButton);
    Fade(object, 0, 0.25f).After(0.6f);
    CallAfter(0.85f, [this] {
        VehicleModeController::Instance->OnStart();
        object->Destroy();
    });
}
