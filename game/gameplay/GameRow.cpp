#include "game/gameplay/GameRow.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/CullingManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/ModeBase.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/gameplay/ThemeLoadingScreenPresenter.h"
#include "game/localisation/ConstantData.h"
#include "game/savedata/UserDataManager.h"
#include "game/seasons/ThemedSession.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"

static constexpr float closing = 0.86f, untilItParts = 2.14f;           // seconds of the curtain

static auto& Rows()
{
    static std::list<GameRow> rows;
    return rows;
}

const std::list<GameRow>& GameRow::All() { return Rows(); }

bool GameRow::Add(GameRow game)
{
    if (game.prefab.empty()) game.prefab = game.screen;
    if (game.parentsKey.empty()) game.parentsKey = "Is" + game.tile;
    auto leave = [screen = game.screen] {
        auto& stack = *StackManager::Instance;
        stack.Run(stack.CanvasUI().Find(screen)->Get<ModeBase>()->CloseScreen());
    };
    if (!game.screen.empty()) ModeExit::Add({game.screen, closing + untilItParts, leave, game.rewards});
    Rows().push_back(std::move(game));
    return true;
}

const GameRow* GameRow::With(std::string GameRow::*field, std::string_view value)
{
    for (auto& game : Rows())
        if (game.*field == value) return &game;
    return nullptr;
}

const GameRow* GameRow::Played()
{
    if (!StackManager::Instance) return nullptr;            // the scene ends
    auto is = std::ranges::find_if(Rows(), [](auto& game) { return !game.screen.empty() && StackManager::Instance->CanvasUI().Find(game.screen); });
    return is == Rows().end() ? nullptr : &*is;
}

/// Of a game that ships with the program there is none.
static std::shared_ptr<Pack> PackOf(const GameRow& game)
{
    auto& packs = AssetBundleManager::Instance->dictDownloadedBundles;
    auto found = packs.find(game.pack);
    return found == packs.end() ? nullptr : found->second;
}

bool GameRow::IsHere() const
{
    auto plain = With(&GameRow::tile, dresses);
    return (pack.empty() || PackOf(*this) || Delivery::IsHere(pack)) && (!plain || plain->IsHere());
}

bool GameRow::IsComing() const
{
    auto plain = With(&GameRow::tile, dresses);
    return !IsHere() && (AssetBundleManager::Instance->IsRequested(pack) || (plain && plain->IsComing()));
}

void GameRow::Open() const
{
    if (ConstantData::isLeafAnimation) return;              // another one is opening
    if (!IsHere()) return Fetch();
    if (open) return open();
    StackManager::Instance->Run(OpenGame(screen));
}

/// The tile tells how far it is, and hops when the game has come: then the next tap opens it.
void GameRow::Fetch() const
{
    auto& stack = *StackManager::Instance;
    gameInputController::Instance->EnableInput();           // closed for a game that opens
    if (!Device::HasNetwork()) return void(stack.SpawnUIScreen("NoInternetConnectionErrorPopup"));
    if (!IsComing() && ConstantData::ISRunningLowMemory(ConstantData::storageReuiredPomboGarden)) return void(stack.SpawnUIScreen("NewCCSpaceError"));
    auto& packs = *AssetBundleManager::Instance;
    for (auto* game : {this, With(&GameRow::tile, dresses)})
        if (game && !game->pack.empty()) packs.Run(packs.LoadModeBundle(game->pack, game->openedKey));
}

// ---- behind the curtain

Routine Curtain()
{
    ConstantData::isLeafAnimation = true;
    ThemeLoadingScreenPresenter::Show();
    co_await Seconds(closing);
    gameInputController::Instance->DisableInputForDelay(untilItParts);
}

Routine OpenGame(std::string screen, Callback<void()> putOnDress)
{
    auto& game = *GameRow::With(&GameRow::screen, screen);
    auto& stack = *StackManager::Instance;
    if (!game.pack.empty() && !PackOf(game)) {
        auto below = stack.PeekScreen();
        co_await AssetBundleManager::Instance->LoadModeBundle(game.pack, game.openedKey);
        if (!PackOf(game) || stack.PeekScreen() != below || ConstantData::isLeafAnimation) co_return;      // the child went elsewhere
    }
    co_await Curtain();
    ConstantData::isLeafAnimation = false;
    if (putOnDress) putOnDress();

    Object& made = stack.SpawnPrefabFromResources(game.prefab, true, PackOf(game));
    made.name = screen;
    if (auto booth = stack.CanvasUI().Find("FunModePopUp")) stack.TakeOut(booth), booth->Destroy();
    stack.PushScreen(made);
    made.Get<ModeBase>()->EnableGamePlayClose();
    if (game.inGarden) CullingManager::Instance->MainScreenwithBg(false);
    else CullingManager::Instance->MainScreenbuttonsOff(false);

    if (!game.openedKey.empty()) Prefs::Set(game.openedKey, 2);
    if (!game.badgeKey.empty()) UserDataManager::SetPrefsValue(game.badgeKey, "1");
}

Routine GoHome()
{
    co_await Curtain();
    ConstantData::isLeafAnimation = false;
    AutumnThemedSession::End();
    HalloweenThemedSession::End();
    StackManager::Instance->isBackFromGamePlay = true;
    CullingManager::Instance->MainScreenbuttonsOff(true);
    CullingManager::Instance->MainScreenwithBg(true, true);
    NativeReview_Manager::NotifyReturnedFromGameplay();
}
