#include "game/gameplay/CombinedModesController.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/localisation/ConstantData.h"
#include "kit/files/prefs.h"

void CombinedModesController::LoadcarScene() { Load("Scenes/Vehicle"); }

void CombinedModesController::Load(const std::string& scene, std::shared_ptr<const Pack> from)
{
    if (IsLoading()) return Log::Warn("A scene is on its way already: " + scene + " has to wait");
    Prefs::Set("BackToCarMode", 0);
    ConstantData::isLeafAnimation = true;                   // until the home is there again
    gameInputController::instance->DisableInput();          // the new scene has a gate of its own
    MainScreen_Pombo::Instance->OnLoadingScreen();
    CarModeManager::Instance().ChangeBool();
    asyncLoad = World::Current().LoadScene(scene, true, from);
}
