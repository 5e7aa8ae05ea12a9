#include "game/rooms/GardenButton.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/ThroughWhite.h"
#include "game/localisation/ConstantData.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"
#include "kit/ui/canvas.h"

REGISTER(GardenButton)

static auto& Packs() { return *AssetBundleManager::Instance; }
static const std::string pack = AssetBundleManager::PomboGardenBundle;

void GardenButton::WhenEnabled()
{
    Listen(AssetBundleManager::OnPackChanged, [this](std::string) { ShowMarks(); });
    ShowMarks();
}

void GardenButton::ShowMarks()
{
    bool isHere = Packs().isBundleContains(pack), isOnItsWay = Packs().IsRequested(pack);
    isNew->Show(isHere && !Prefs::GetInt("ISPomboGardenOpen"));
    missing->Show(!isHere && !isOnItsWay);
    comes->Show(isOnItsWay);
}

/// So that the child needn't wait for it.
void GardenButton::AtFirstFrame()
{
    if (Device::HasNetwork() && !ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden)) Fetch();
}

void GardenButton::Fetch() { Packs().Run(Packs().LoadPomboGardenBundle()); }

void GardenButton::OnClickToyGarden()
{
    if (Packs().isBundleContains(pack)) return void(StackManager::Instance->Run(ThroughWhite(object, [this] { GoOut(); })));
    if (Packs().IsRequested(pack)) return;
    if (!Device::HasNetwork()) return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
    if (ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden))
        return void(StackManager::Instance->SpawnUIScreen("NewCCSpaceError"));
    Fetch();
}

/// The meadow takes the place of the room, with Pombo's own room as the first that is seen there; his older one stays away.
void GardenButton::GoOut()
{
    auto& stack = *StackManager::Instance;
    Ref<Object> room = Canvas::ScreenOf(*object);
    Prefs::Set("ISPomboGardenOpen", 1);
    stack.TakeOut(room);
    Object& garden = stack.SpawnPrefabFromResources("Screen-5", true, Packs().dictDownloadedBundles.at(pack));
    garden.name = "NewActivityCC";
    if (auto own = room->FindNamed("OwnRoom", Among::All)) {
        garden.Find("Room")->Show();
        own->MoveUnder(*garden.Find("Room"), Keep::Local);
    }
    room->Destroy();
    stack.PushScreen(garden);
}
