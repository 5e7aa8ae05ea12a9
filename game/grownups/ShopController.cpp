#include "game/grownups/ShopController.h"
#include "game/data/XMLParser.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

REGISTER(ShopController)
REGISTER(PageButton)

static void ReadPages()
{
    auto table = XMLParser::ParseXML("DataFiles/Pages.xml", XMLParser::ApplicationResource).value();
    for (auto page : table.child("Pages")) ShopController::pages[page.attribute("name").value()] = page.attribute("address").value();
}

static const bool knowsPages = AtStartUp(ReadPages);        // the first screen may lead there, too

void ShopController::AtCreation()
{
    Known::AtCreation();
    ReadPages();
}

void ShopController::AtFirstFrame()
{
    detectedCountryCode = Capitals(Device::Country());
    if (detectedCountryCode == "US") IsValidCountryForShop = true;
    Prefs::CountUp("CurrentLaunchCountForShop");
}

void ShopController::OpenExternalURL(const std::string& url) { if (!url.empty()) Device::OpenLink(url); }
std::string ShopController::ShopURL() const { return detectedCountryCode == "US" ? pages["Things to wear"] : ""; }
std::string ShopController::ShopURLBook() const { return pages["Books"]; }
bool ShopController::IsToyModuleEnable() { return IsValidCountryForShop && (LocaleManager::Code() == "EN" || LocaleManager::Code() == "ES"); }
int ShopController::ShopCount() { return Prefs::CountUp("ShopOpenCount"); }

void PageButton::OnPress()
{
    GameUIController::Instance().Press(object, 0, [this] {
        if (tellsWhenOffline && !Device::HasNetwork()) return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
        auto open = [page = page] {
            ShopController::OpenExternalURL(ShopController::pages[page]);
            if (page == "Youtube") Prefs::Set("IsYouTubeVideoWatched", 1);
        };
        asks == ScreenToOpen{} ? open() : GrownUpScreen::Ask(asks, *this, open);
    });
}
