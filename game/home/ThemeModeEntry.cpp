#include "game/gameplay/CombinedModesController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LetterSelection.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "game/seasons/ThemedSession.h"
#include "kit/files/prefs.h"

// The tiles that stand on the home in one season only. Each opens a game in the season's dress.

static constexpr auto pack = ThemeBundleLoader::ThemeBundleName, packKey = ThemeBundleLoader::DownloadedPrefsKey;
static constexpr auto train = "AutumnTrainMode", writing = "HalloweenTracingMode", ride = "BackToSchoolMode";

static std::string OpenedKey(const std::string& tile) { return "is" + tile + "Opened"; }
static bool IsNew(const char* tile) { return !Prefs::GetInt(OpenedKey(tile)) && GameRow::With(&GameRow::tile, tile)->IsHere(); }

static void OpenTrain()
{
    Prefs::Set(OpenedKey(train), 1);
    StackManager::Instance->Run(OpenGame("TrainMode_GamePlay", AutumnThemedSession::Begin));
}

static void OpenWriting()
{
    Prefs::Set(OpenedKey(writing), 1);
    HalloweenThemedSession::Begin();
    LetterSelection::Open("GamePlay");
}

static void OpenRide()
{
    Prefs::Set(OpenedKey(ride), 1);
    CombinedModesController::LoadThemeModeScene();
}

static const bool hang =
    GameRow::Add({.tile = train, .press = "OnAutumnTrainMode", .pack = pack, .openedKey = packKey, .parentsKey = "IsTrainMode",
        .isNew = [] { return IsNew(train); }, .open = OpenTrain, .season = Themes::Autumn, .dresses = "box8"}) &&
    GameRow::Add({.tile = writing, .press = "OnHalloweenTracingMode", .pack = pack, .openedKey = packKey, .parentsKey = "IsTracingMode",
        .isNew = [] { return IsNew(writing); }, .open = OpenWriting, .season = Themes::Halloween, .dresses = "box1"}) &&
    GameRow::Add({.tile = ride, .press = "OnBackToSchoolMode", .pack = pack, .openedKey = packKey, .parentsKey = "IsCarMode",
        .isNew = [] { return IsNew(ride); }, .open = OpenRide, .season = Themes::BackToSchool, .dresses = "CarMode"});
