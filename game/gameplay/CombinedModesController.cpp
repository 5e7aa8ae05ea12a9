#include "game/gameplay/CombinedModesController.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/ThemeLoadingScreenPresenter.h"
#include "game/localisation/ConstantData.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "kit/files/prefs.h"

/// Each scene has its own gate. The one before has gone closed, and nobody else would let taps through again.
class ArrivesBehindCurtain : public Component {
    void AtFirstFrame() override
    {
        if (!CombinedModesController::arrives) return;
        gameInputController::Instance->EnableInput();
        ThemeLoadingScreenPresenter::Show();
    }
};
REGISTER(ArrivesBehindCurtain)

void CombinedModesController::LoadcarScene() { Enter("Scenes/Vehicle"); }

void CombinedModesController::LoadrunScene()
{
    Enter("Scenes/Runner", AssetBundleManager::Instance->dictDownloadedBundles.at("runmode"));
}

void CombinedModesController::LoadThemeModeScene()
{
    auto& pack = ThemeBundleLoader::Bundle;
    if (!pack) return Log::Fail("[CombinedModesController] Theme bundle unavailable; cannot load the themed scene.");
    auto paths = pack->Paths();
    auto scene = std::ranges::find_if(paths, [](auto& path) { return path.starts_with("Scenes/"); });
    if (scene == paths.end()) return Log::Fail("[CombinedModesController] Theme bundle contains no scenes.");
    Enter(*scene, pack);
}

void CombinedModesController::Enter(const std::string& scene, std::shared_ptr<const Pack> from)
{
    if (IsLoading()) return Log::Warn("Another scene is on its way already: " + scene + " has to wait");
    Prefs::Set("BackToCarMode", 0);
    Load(scene, from);
    ConstantData::isLeafAnimation = true;                   // until the home is there again
    auto& shared = CarModeManager::Instance();
    shared.ChangeBool();
    if (auto pressed = Selectable::Selected()) shared.tile = pressed->object->name;
}

void CombinedModesController::GoHome()
{
    Prefs::Set("BackToCarMode", 1);
    goesHome = true;
    Load("Scenes/Main");
}

void CombinedModesController::Load(const std::string& scene, std::shared_ptr<const Pack> from)
{
    asyncLoad = World::Current().LoadScene(scene, true, from);         // one that can't be read closes nothing
    gameInputController::Instance->DisableInput();
    ThemeLoadingScreenPresenter::Show();
}
