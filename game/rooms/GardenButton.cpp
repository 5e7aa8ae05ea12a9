#include "game/rooms/GardenButton.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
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
    if (Packs().isBundleContains(pack)) return void(StackManager::Instance->Run(GoOut()));
    if (Packs().IsRequested(pack)) return;
    if (!Device::HasNetwork()) return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
    if (ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden)) return void(StackManager::Instance->SpawnUIScreen("NewCCSpaceError"));
    Fetch();
}

/// White grows over the room. Behind it the meadow takes its place, with Pombo's own room as the first that is seen there; his older one
/// stays away.
Routine GardenButton::GoOut()
{
    auto& stack = *StackManager::Instance;
    Ref<Object> room = Canvas::ScreenOf(*object);
    Prefs::Set("ISPomboGardenOpen", 1);
    gameInputController::instance->DisableInputForDelay(1);
    Object& white = room->AddChild("White");
    white.size = {60, 60};
    white.SetWorldPosition(object->WorldPosition());
    white.Add<Image>().sprite = Binder::Parse<Sprite>("effects/dot");
    co_await Scale(white, {50, 50, 1}, 0.3f).By(Linear);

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
