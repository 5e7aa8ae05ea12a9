#include "game/home/XmlHandler.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/home/MainMenuLayout.h"
#include "game/home/MainScreen.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(XmlHandler)

void XmlHandler::Bind(Binder& b)
{
    b("MainscreeParent", MainscreeParent)("logo", logo)("buttons", buttons)("AdjustMainScreen", &XmlHandler::AdjustMainScreen)
     ("playBackgroundSound", &XmlHandler::playBackgroundSound);
}

void XmlHandler::AtCreation() { gameInputController::Instance->DisableInput(); }

void XmlHandler::WhenEnabled()
{
    Listen(AssetBundleManager::OnDownloadAssetBundle, [this](std::shared_ptr<Pack> pack) { onDownloadAssetBundle(pack); });
}

void XmlHandler::AtFirstFrame()
{
    if (!Prefs::GetInt("LanguageSelectionAssetUpdate")) {
        LocaleManager::Instance->ChangeLocale("EN");
        Prefs::Set("LanguageSelectionAssetUpdate", 1);
    }
    MainscreeParent->Hide();
    for (auto& button : buttons) button->Hide();
    CallAfter(0.1f, "AdjustMainScreen");
    CheckNewDay();
    UserDataManager::CheckforStickerReMove();
}

/// A day begins with the first start 24 hours or more after the last one began.
void XmlHandler::CheckNewDay()
{
    auto now = Calendar::Now();
    auto open = [now](int isNewDay) { Prefs::Set("IsNewDay", isNewDay), Prefs::Set("FirstTime", Calendar::Text(now)); };
    if (!Prefs::GetInt("IsNewDay")) open(1);
    if ((now - Calendar::Read(Prefs::GetText("FirstTime")).value_or(0)) / 3600 >= 24) open(0);
}

// ---- the home comes

void XmlHandler::AdjustMainScreen()
{
    for (auto& button : buttons) button->Show();
    MainscreeParent->Show();
    MainscreeParent->FindFirst<MainScreen>(Among::All)->Enable();
    gameInputController::Instance->DisableInputForDelay(SelectLangugaeFromSystemLangaugeController::Instance->ComesFirst() ? 1 : 0);
    Run(ComeIn());
}

Routine XmlHandler::ComeIn()
{
    float wait = 0;
    for (auto& tile : MainMenuLayout::Instance->VisibleTiles()) {
        if (!MainMenuLayout::Instance->IsInView(*tile)) continue;
        tile->alpha = 0;
        Throw(tile, &Object::scale, 0.35f, [](float t) { return Vec3{0.3f, 0.3f} * (OutBack(t) - 1); }).After(wait);
        Fade(tile, 1, 0.15f).After(wait);
        wait += 0.04f;
    }
    co_await Seconds(0.9f);
    MainCanvasDisableAnimator();
}

void XmlHandler::MainCanvasDisableAnimator()
{
    if (Prefs::GetInt("IsFirstTimeUserAdd") == 1) MainScreen::Instance->OnUserChange(true);
    logo->Show();
    CallAfter(0.1f, "playBackgroundSound");
}

void XmlHandler::playBackgroundSound() { BgmusicChange::BgSource->Enable(); }

// ---- a voice has come

void XmlHandler::onDownloadAssetBundle(std::shared_ptr<Pack> pack)
{
    if (!pack) return;
    if (auto language = Prefs::GetText("GameLanguageAfterDownload"); !language.empty()) LocaleManager::Instance->ChangeLocale(language);
}
