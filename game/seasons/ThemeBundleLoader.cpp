#include "game/seasons/ThemeBundleLoader.h"
#include "game/content/AssetBundleManager.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"

REGISTER(ThemeBundleLoader)

void ThemeBundleLoader::AtCreation()
{
    Bundle.reset();
    if (EventThemeController::IsAnyThemeActive() && Delivery::IsHere(ThemeBundleName)) AssetBundleManager::Instance->OpenPack(ThemeBundleName);
    Take();
}

void ThemeBundleLoader::WhenEnabled()
{
    Listen(AssetBundleManager::OnPackChanged, [this](std::string) { Take(); });
}

/// Scenes that have no registry of packs of their own wear it, too.
void ThemeBundleLoader::Take()
{
    auto& packs = AssetBundleManager::Instance->dictDownloadedBundles;
    if (EventThemeController::IsAnyThemeActive() && packs.contains(ThemeBundleName)) Bundle = packs.at(ThemeBundleName);
}

void ThemeBundleLoader::AtFirstFrame()
{
    bool hasRoom = !ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden) || Prefs::GetInt(DownloadedPrefsKey) == 1;
    if (!EventThemeController::IsAnyThemeActive() || !hasRoom) return;
    auto& packs = *AssetBundleManager::Instance;
    packs.Run(packs.LoadModeBundle(ThemeBundleName, DownloadedPrefsKey));
}

const SeasonDress* SeasonDress::Now()
{
    static constexpr auto rgb = [](int r, int g, int b) { return Color{r / 255.0f, g / 255.0f, b / 255.0f}; };
    static const SeasonDress dresses[] = {
        {Themes::Autumn, "autumn", rgb(111, 100, 20), 0.8f}, {Themes::Halloween, "halloween", rgb(31, 90, 88), 0.55f},
        {Themes::Christmas, "christmas", rgb(74, 134, 192), 0.8f},
        {Themes::Easter, "easter", rgb(47, 122, 42), 0.8f}, {Themes::PomboValentine, "valentine", rgb(47, 122, 42), 0.8f},
        {Themes::BackToSchool, "school", rgb(47, 122, 42), 0.8f}};
    if (!ThemeBundleLoader::Bundle) return nullptr;
    auto found = std::ranges::find(dresses, ConstantData::ActiveEventTheme, &SeasonDress::theme);
    return found == std::end(dresses) ? nullptr : &*found;
}
