#include "game/gameplay/CombinedModesController.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/localisation/ConstantData.h"
#include "kit/files/prefs.h"

/// Each scene has its own gate. The one before has gone closed, and nobody else would let taps through again.
class ArrivesBehindCurtain : public Component {
    void AtFirstFrame() override
    {
        if (!CombinedModesController::arrives) return;
        gameInputController::instance->EnableInput();
        MainScreen_Pombo::Instance->OnLoadingScreen();
    }
};
REGISTER(ArrivesBehindCurtain)

void CombinedModesController::LoadcarScene() { Enter("Scenes/Vehicle"); }

void CombinedModesController::LoadrunScene()
{
    Enter("Scenes/Runner", AssetBundleManager::Instance->dictDownloadedBundles.at("runmode"));
}

void CombinedModesController::Enter(const std::string& scene, std::shared_ptr<const Pack> from)
{
    if (IsLoading()) return Log::Warn("Another scene is on its way already: " + scene + " has to wait");
    Prefs::Set("BackToCarMode", 0);
    ConstantData::isLeafAnimation = true;                   // until the home is there again
    CarModeManager::Instance().ChangeBool();
    Load(scene, from);
}

void CombinedModesController::GoHome()
{
    CarModeManager::Instance().CarModeActive = false;
    Prefs::Set("BackToCarMode", 1);
    goesHome = true;
    Load("Scenes/Main");
}

void CombinedModesController::Load(const std::string& scene, std::shared_ptr<const Pack> from)
{
    gameInputController::instance->DisableInput();
    MainScreen_Pombo::Instance->OnLoadingScreen();
    asyncLoad = World::Current().LoadScene(scene, true, from);
}
