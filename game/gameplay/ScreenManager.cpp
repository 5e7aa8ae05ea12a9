/*
 * Decides at the end of an item whether the next one follows or something else comes first.
 * RewardComesFirst clears away the last surprise, lets a certificate go ahead, then counts through
 * isNextScreenSpecialScreen and spawns a surprise if one is due. OnCloseButtonPressed ends a
 * surprise by pressing Next; when the question is asked again, specialScreenShown lets the game go
 * on.
 */
#include "game/gameplay/ScreenManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/localisation/LocaleManager.h"
#include "game/seasons/ThemedSession.h"
#include "kit/files/prefs.h"

REGISTER(ScreenManager)

/// While the close knob shows, the child may leave with the key, too.
static const bool holdsTheBackKey = (gameInputController::IsRewardShowing = [] {
    return ScreenManager::Instance && ScreenManager::Instance->checkPreiousScreen() && CloseAnim::Instance
        && !CloseAnim::Instance->Close_Right->IsShown();
}, true);

void ScreenManager::AtCreation()
{
    Known::AtCreation();
    ScreenNamesforGame = {"PomboSpecialScreen", "PomboSpecialScreen", "PomboSpecialScreen", "StickerCollect",
                          "CollectGiftScreen", "PomboBalloonPopScreen", "FindPomboGiftScreen", "GoodJob"};
    Shuffle(ScreenNamesforGame);
}

bool ScreenManager::RewardComesFirst()
{
    if (HalloweenThemedSession::IsActive()) return false;   // what is due waits for the everyday game
    auto& knob = CloseAnim::Instance->Close_Right;
    if (checkPreiousScreen()) {
        // The knob was hidden when the surprise was spawned, so it has to come back here.
        DestroyPreviousScreens();
        knob->Show();
    }
    if (Prefs::GetInt("isCertificateUnlockPopupShow") == 1) {
        StackManager::Instance->SpawnUIScreen("CertificateGetPopup");
        --CompletionCount;                                  // the item counts when Next is pressed again
        return true;
    }
    if (!isNextScreenSpecialScreen()) return false;
    SpawnSpecialScreen();
    knob->Hide();
    return true;
}

bool ScreenManager::isNextScreenSpecialScreen()
{
    // The call after a surprise only clears the flag and does not count, or the same item would
    // count twice.
    if (std::exchange(specialScreenShown, false)) return false;
    // 24 brings the eighth name, the last one. The call that finds 25 shuffles, starts from 0 and
    // counts itself as 1.
    if (CompletionCount >= 25) {
        CompletionCount = 0;
        Shuffle(ScreenNamesforGame);
    }
    // From 1 the count goes to 2 and then to 3, which is due; after that 6, 9 and so on.
    return ++CompletionCount % 3 == 0;
}

void ScreenManager::SpawnSpecialScreen()
{
    specialScreenShown = true;
    int third = CompletionCount / 3;
    // A count of 3 takes the first name and 24 the eighth; a third outside 1 to 8 falls back to
    // the first.
    Run(Surprise(ScreenNamesforGame[third >= 1 && third <= 8 ? third - 1 : 0]));
}

Routine ScreenManager::Surprise(std::string name)
{
    co_await Frames(1);
    if (name == "PomboBalloonPopScreen" && LocaleManager::Code() != "EN") name = "PomboSpecialScreen";
    bool hasTune = name == "GoodJob" || name == "StickerCollect" || name == "CollectGiftScreen";
    if (!hasTune) BgmusicChange::Instance->bgMusicFade(false);
    if (!CloseAnim::Instance) co_return;                    // the child has just left
    Ref<Object> surprise = StackManager::Instance->SpawnPrefabFromResources((name == "StickerCollect" ? "UIPrefeb/" : "UIScreens/") + name);
    shownSurprise = surprise;

    // Either the surprise has gone by itself, or the game was left and CloseAnim went with it.
    co_await Until([surprise] { return !surprise || !CloseAnim::Instance; });
    if (surprise) surprise->Destroy();                      // however the game was left, nothing of it stays over the home
}

void ScreenManager::OnCloseButtonPressed()
{
    if (MainScreen_Pombo::Instance->isFromDemoScreen) return MainScreen_Pombo::HasShown.Raise();
    // With no surprise up there is nothing to close, and Next is not pressed.
    if (!shownSurprise) return;
    CloseAnim::Instance->CanNext = true;
    CloseAnim::Instance->OnNext();
}

void ScreenManager::DestroyPreviousScreens()
{
    if (shownSurprise && CloseAnim::Instance) StackManager::Instance->Dismiss(*shownSurprise);
}
