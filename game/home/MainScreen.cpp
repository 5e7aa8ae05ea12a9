#include "game/home/MainScreen.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/CullingManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/home/HomeTapEffect.h"
#include "game/home/MainMenuLayout.h"
#include "game/localisation/ConstantData.h"
#include "game/profiles/UserChangebtnMainScreen.h"
#include "game/profiles/UserContainEdit.h"
#include "game/savedata/AudioManager.h"

REGISTER(MainScreen)

void MainScreen::Bind(Binder& b) { b("OnTouchNumberMode", &MainScreen::OnTouchNumberMode)("StartMusic", &MainScreen::StartMusic); }

void MainScreen::AtCreation()
{
    if (!instance) instance = this;
    ConstantData::isLeafAnimation = false;
}

void MainScreen::WhenEnabled()
{
    AudioManager::initAudioStatus();
    CallAfter(0.15f, "StartMusic");
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { OnLanguageChanged(); });
    for (auto changed : {&UserContainEdit::OnChangeUser, &UserChangebtnMainScreen::OnChangeUser})
        Listen(*changed, [this](std::string, bool) { OnUserChange(false); });
    OnLanguageChanged();
}

void MainScreen::AtFirstFrame()
{
    StackManager::Instance->ChangeScreen = [this](std::string screen) { return ChangeScreen(std::move(screen)); };
    StackManager::Instance->PushScreen(*object);
}

void MainScreen::WhenDisabled()
{
    auto& music = BgmusicChange::instance;
    if (music && music->IsActive()) music->startGamePlayMusic();
}

void MainScreen::StartMusic()
{
    if (AudioManager::IsBGMusicOn) Run(BgmusicChange::instance->MainMenuMusic(0));
}

void MainScreen::OnUserChange(bool playsMusic)
{
    AudioManager::initAudioStatus();
    VisibleBtnPosition();
    if (playsMusic) StartMusic();
}

void MainScreen::OnLanguageChanged()
{
    ConstantData::isGameplayLocalizationSupported = ConstantData::IsLocalizedNumberLanguage();
    ConstantData::SetMaxNumberRange();
    VisibleBtnPosition();
}

void MainScreen::VisibleBtnPosition() { MainMenuLayout::Instance->Apply(); }

// ---- into a game

void MainScreen::OnTouchNumberMode(Ref<Object> tile) { OpenTile(tile, "TouchNumberScreen"); }

void MainScreen::OpenTile(Ref<Object> tile, std::string screen)
{
    auto& gate = *gameInputController::instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(2.2f);
    HomeTapEffect::Play(tile);
    if (StackManager::Instance->GetPeekScreenName() == "MainScreen") gamePlaySound::instance->PlayBtnClip(gamePlaySound::instance->modeBtnClick);
    next = std::move(screen);
    GameUIController::Instance().Popup_Open_Delay(tile, 0, [this] {
        if (!ConstantData::isLeafAnimation) Run(ChangeScreen(next));
    });
}

struct ClassicMode {
    const char *screen, *prefab, *location;                 // the location tells the close bar whom it serves
    float block;                                            // seconds without input while the mode arrives
};
static constexpr ClassicMode classicModes[] = {{"TouchNumberScreen", "UIPrefeb/Mode/TouchNumberMode", "TouchNumber", 3}};

static void Open(const ClassicMode& mode)
{
    auto& stack = *StackManager::Instance;
    stack.PushScreen(stack.SpawnPrefabFromResources(mode.prefab));
    if (mode.block > 0) gameInputController::instance->DisableInputForDelay(mode.block);
    stack.SpawnPrefabFromResources("UIPrefeb/GameplayClose");
    CloseAnim::instance->Location = mode.location;
    CullingManager::Instance->MainScreenwithBg(false, false);           // and this ends the routine that opened it
}

Routine MainScreen::ChangeScreen(std::string screen)
{
    ConstantData::isLeafAnimation = true;
    MainScreen_Pombo::Instance->OnLoadingScreen();
    co_await Seconds(0.86f);

    LetTilesBeTapped(screen == "MainScreen");
    if (screen == "MainScreen") {
        StackManager::Instance->isBackFromGamePlay = true;
        ConstantData::isLeafAnimation = false;
        CullingManager::Instance->MainScreenwithBg(true, true);
    }
    for (auto& mode : classicModes)
        if (screen == mode.screen) Open(mode);
}

void MainScreen::LetTilesBeTapped(bool on)
{
    for (auto& tile : object->Children())
        if (auto picture = tile->Get<Image>()) picture->takesTaps = on;
}
