#include "game/outreach/SpotAdsController.h"
#include "game/grownups/ShopController.h"
#include "kit/device/device.h"

REGISTER(SpotAdsController)

static constexpr const char* campaign = "tallymoons";               // by it the store tells us who came from here

const std::vector<SpotAdsClass>& SpotAdsController::lstSpotAdsDisplay()
{
    static const std::vector<SpotAdsClass> apps = {
        {"Huemoons", "com.tallymoons.colours", "about/app_colours"},
        {"Tunemoons", "com.tallymoons.tunes", "about/app_tunes"},
        {"Shapemoons", "com.tallymoons.shapes", "about/app_shapes"},
        {"Jigglenook", "com.tallymoons.puzzles", "about/app_puzzles"},
        {"Petmoons", "com.tallymoons.animals", "about/app_animals"},
        {"Lettermoons", "com.tallymoons.letters", "about/app_letters", true},
        {"Clockmoons", "com.tallymoons.clocks", "about/app_clocks", true},
        {"Storymoons", "com.tallymoons.stories", "about/app_stories", true},
        {"Sleepymoons", "com.tallymoons.sleep", "about/app_sleep", true},
        {"Pairmoons", "com.tallymoons.pairs", "about/app_pairs", true}};
    return apps;
}

static const SpotAdsClass* Find(const std::string& name)
{
    auto& apps = SpotAdsController::lstSpotAdsDisplay();
    auto app = std::ranges::find(apps, name, &SpotAdsClass::ApplicationName);
    if (app != apps.end()) return &*app;
    Log::Fail("there is no app of ours called " + name);
    return nullptr;
}

void SpotAdsController::AtCreation()
{
    Known::AtCreation();
    Listen(World::Paused, [](bool paused) { if (!paused) OnInstallStateChanged.Raise(); });
}

bool SpotAdsController::isApplicationInstall(const std::string& ApplicationName)
{
    auto* app = Find(ApplicationName);
    return app && Device::IsInstalled(app->GooglePackageName);
}

void SpotAdsController::OpenApplicationInDevice(const std::string& ApplicationName)
{
    auto* app = Find(ApplicationName);
    if (!app || Device::Launch(app->GooglePackageName)) return;
    ShopController::OpenExternalURL("market://details?id=" + app->GooglePackageName + "&referrer=utm_source%3DSA%26utm_campaign%3D" + campaign);
}
