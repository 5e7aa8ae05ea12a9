#include "game/content/AssetBundleManager.h"
#include "game/gameplay/GameRow.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"

/// The games, Pombo's rooms and the garden come by themselves while the home opens, where there is room for them.
class PacksAtStart : public Component {
    void WhenEnabled() override { CallAfter(0.5f, [this] { Fetch(); }); }

    void Fetch()
    {
        auto& packs = *AssetBundleManager::Instance;
        bool hasRoom = !ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden);
        packs.Run(packs.LoadPomboRoomRevampBundle());
        if (hasRoom || Delivery::IsHere(AssetBundleManager::PomboGardenBundle)) packs.Run(packs.LoadPomboGardenBundle());
        for (auto& game : GameRow::All()) {
            bool comesByItself = !game.pack.empty() && game.season == Themes::Regular;
            if (comesByItself && (hasRoom || Delivery::IsHere(game.pack) || Prefs::GetInt(game.openedKey) == 1)) packs.Run(packs.LoadModeBundle(game.pack, game.openedKey));
        }
    }
};
REGISTER(PacksAtStart)
