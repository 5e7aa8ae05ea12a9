#include "game/modes/colouring/SelectColoringLetter.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/OwnDigits.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "game/modes/colouring/GalleryPopUp.h"
#include "game/modes/colouring/LetterColoringManager.h"
#include "game/modes/colouring/SvgHandler.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/ui/image.h"

REGISTER(SelectColoringLetter)

static constexpr auto openedKey = "isLetterColoringModeAvilable", newPagesKey = "IsLetterColoringNewNumbersBadge";
static bool HasNewPages() { return UserDataManager::GetPrefsValueString(newPagesKey) == "0"; }
static const bool hangs = GameRow::Add({.tile = "LetterColoringMode", .press = "OnLetterColoringModeButtonPressed",
    .screen = "LetterColoring", .location = "LetterColoring", .pack = SvgHandler::packName, .openedKey = openedKey,
    .badgeKey = "IsLetterColoringModeBadge", .parentsKey = "IsLetterColoringMode", .isNew = HasNewPages,
    .open = [] { StackManager::Instance->Run(SelectColoringLetter::Open(), "colouring"); }});

Routine SelectColoringLetter::Open()
{
    auto& stack = *StackManager::Instance;
    auto& packs = *AssetBundleManager::Instance;
    auto below = stack.PeekScreen();
    co_await packs.LoadModeBundle(SvgHandler::packName, openedKey);
    if (ConstantData::isGameplayLocalized() && !OwnDigits::AreHere()) {
        if (Device::HasNetwork()) {
            packs.CacheOrDownloadAssetBundleCall(LocaleManager::GetAssetBundleNameFromCountryCode(LocaleManager::Code()));
            for (float waited = 0; waited < 20 && !OwnDigits::AreHere(); waited += 0.25f) co_await RealSeconds(0.25f);
        }
        if (!OwnDigits::AreHere()) {
            stack.SpawnUIScreen("NoInternetConnectionErrorPopup");
            co_return;
        }
    }
    if (!packs.isBundleContains(SvgHandler::packName) || stack.PeekScreen() != below) co_return;       // the child went elsewhere
    stack.PushScreen(stack.SpawnPrefabFromResources("SelectColoringLetter", true, SvgHandler::Book()));
}

void SelectColoringLetter::Bind(Binder& b)
{
    b("Content", Content)("DummyLetter", DummyLetter)("ArtGalleryButton", ArtGalleryButton)("LetterClicked", &SelectColoringLetter::LetterClicked)
     ("CloseButtonClicked", &SelectColoringLetter::CloseButtonClicked)("ArtGalleryButtonClicked", &SelectColoringLetter::ArtGalleryButtonClicked);
}

void SelectColoringLetter::AtFirstFrame()
{
    if (HasNewPages()) UserDataManager::SetPrefsValue(newPagesKey, "1");
    WhenResized();
    static constexpr float tilts[] = {4, -4, 7};
    for (int i = 0; i < LetterColoringManager::letterColoringMaxNumbersAllowed; ++i) {
        Object& tile = Copy(*DummyLetter, *Content);
        tile.name = std::to_string(i + 1);
        tile.position = {float(i % 3 - 1) * 282, -140 - float(i / 3) * 212};
        tile.rotation.z = tilts[i % 3];
        tile.Get<Image>("Bg")->sprite = SvgHandler::Book()->FindSprite("colouring/small_" + std::to_string(SvgHandler::BackgroundOf(i + 1)));
        WriteNumber(*tile.Get<Text>("Number"), i + 1);
        tile.Show();
        Vec3 size = tile.scale;
        tile.scale = {};
        Scale(tile, size, 0.35f).By(OutBack).After(0.03f * float(std::min(i, 9)));
    }
    Content->size.y = 280 + 212 * 9;
    ArtGalleryButton->Show(!GalleryPopUp::Pictures().empty());
    auto close = object->Get<Selectable>("Close"), gallery = ArtGalleryButton->Get<Selectable>();
    auto tiles = Content->FindAll<Selectable>();
    ExplicitKeyboardNavigation::LinkGrid({close, gallery}, tiles, 3, close);
    ExplicitKeyboardNavigation::Of(*object).Firstselectable = tiles.front();
    AskAloud();
    Run(IdleHint([this] { AskAloud(); }, [] {}));
}

void SelectColoringLetter::AskAloud() { PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("select_letter"), 0.3f); }

void SelectColoringLetter::LetterClicked(Ref<Object> tile)
{
    GameUIController::Instance().Press(tile, 0.1f, [this, number = std::atoi(tile->name.c_str())] {
        LetterColoringManager::LetterColoringCurrentLetter = number;
        StackManager::Instance->Run(ChangeScreen());
    });
}

Routine SelectColoringLetter::ChangeScreen()
{
    auto selection = object;
    co_await OpenGame("LetterColoring");
    if (!selection) co_return;                              // the back key was quicker than the curtain
    StackManager::Instance->TakeOut(selection);
    selection->Destroy();
}

void SelectColoringLetter::CloseButtonClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}

void SelectColoringLetter::ArtGalleryButtonClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] {
        auto& stack = *StackManager::Instance;
        stack.Close();
        stack.PushScreen(stack.SpawnPrefabFromResources("GalleryPopUp", true, SvgHandler::Book()));
    });
}
