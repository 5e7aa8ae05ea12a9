#include "game/content/AssetBundleManager.h"
#include "game/gameplay/GameRow.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"

/// The games, Pombo's rooms and the garden come by themselves while the home opens. With little room only those do that are here, and games
/// that have come once and were never opened. Colouring comes again also after that, and the garden comes with fishing.
class PacksAtStart : public Component {
    void WhenEnabled() override { CallAfter(0.5f, [this] { Fetch(); }); }

    void Fetch()
    {
        auto& packs = *AssetBundleManager::Instance;
        bool hasRoom = !ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden);
        auto comes = [hasRoom](const std::string& pack, const GameRow& game) {
            int state = Prefs::GetInt(game.openedKey);
            return hasRoom || Delivery::IsHere(pack) || state == 1 || (state == 2 && game.tile == "LetterColoringMode");
        };
        packs.Run(packs.LoadPomboRoomRevampBundle());
        if (comes(AssetBundleManager::PomboGardenBundle, *GameRow::With(&GameRow::tile, "box7"))) packs.Run(packs.LoadPomboGardenBundle());
        for (auto& game : GameRow::All())
            if (!game.pack.empty() && game.season == Themes::Regular && comes(game.pack, game))
                packs.Run(packs.LoadModeBundle(game.pack, game.openedKey));
    }
};
REGISTER(PacksAtStart)
