#include "game/grownups/ShopController.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

REGISTER(ShopController)

// The pages of the shops, once there are some.
static constexpr const char* thingsToWear = "";
static constexpr const char* books = "";

static int CountUp(const std::string& key)
{
    int count = Prefs::GetInt(key) + 1;
    Prefs::Set(key, count);
    return count;
}

void ShopController::AtFirstFrame()
{
    detectedCountryCode = Capitals(Device::Country());
    if (detectedCountryCode == "US") IsValidCountryForShop = true;
    CurrentAppLaunchForShop = CountUp("CurrentLaunchCountForShop");
}

void ShopController::OpenExternalURL(const std::string& url) { if (!url.empty()) Device::OpenLink(url); }
std::string ShopController::ShopURL() const { return detectedCountryCode == "US" ? thingsToWear : ""; }
std::string ShopController::ShopURLBook() const { return books; }
int ShopController::ShopCount() { return CountUp("ShopOpenCount"); }
