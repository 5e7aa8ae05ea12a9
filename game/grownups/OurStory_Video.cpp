/*
 * Plays the film on a screen of its own and decides when more films are offered. The screen is a
 * small state machine: ChangeTo sets the state and the buttons that go with it, and PlayOrFetch
 * either plays the file or waits in Downloading until OnVideoDownloadCompleted calls it again.
 * ShowProgress notes how far the film got, and WhenDisabled uses that to decide about asking for a
 * rating. The offers of more films depend on a page address and on the launch count.
 */
#include "game/grownups/OurStory_Video.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/NativeShareController.h"
#include "game/grownups/OurStoryDownloadController.h"
#include "game/grownups/ShopController.h"
#include "game/keys/KeyboardNavigationController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(OurStory_Video)
REGISTER(YoutubeWatchVideoScreen)
REGISTER(StartVideoButton)
REGISTER(LoadingYoutube)

void OurStory_Video::Bind(Binder& b)
{
    b("thisVideoplayer", thisVideoplayer)("btn_Play", btn_Play)("btn_Pause", btn_Pause)("btn_Download", btn_Download)
     ("btn_Replay", btn_Replay)("btn_Motivations", btn_Motivations)("btn_share", btn_share)("btn_AllScreen", btn_AllScreen)
     ("FillBar", FillBar);
    b("onPlayButtonPressed", &OurStory_Video::onPlayButtonPressed)
     ("onPauseButtonPressed", &OurStory_Video::onPauseButtonPressed)
     ("onReplayButtonPressed", &OurStory_Video::onReplayButtonPressed)
     ("onCloseButtonPressed", &OurStory_Video::onCloseButtonPressed)
     ("onShareButtonClicked", &OurStory_Video::onShareButtonClicked)("onClickAnyPlace", &OurStory_Video::onClickAnyPlace);
}

static bool CanBeSeen()
{
    return OurStoryDownloadController::Instance->isVideoDownloadAtPath() || AllInOneAssetBundleManager::Instance->IsInternetAvailable();
}

void OurStory_Video::Open(bool isFromHelp)
{
    auto& screens = *StackManager::Instance;
    if (!CanBeSeen()) return void(screens.SpawnUIScreen("NoInternetConnectionErrorPopup"));
    auto film = screens.SpawnUIScreen("OurStory_Video").Get<OurStory_Video>();
    // ChangeTo reads isFromHelp for the share button, so it has to be set before the first
    // ChangeTo in AtFirstFrame. A film opened from help leads to no rating question on closing.
    film->isFromHelp = isFromHelp, film->mayAskToRate = !isFromHelp;
}

void OurStory_Video::WhenEnabled()
{
    BgmusicChange::Instance->PlayFor(*this);                // its own music is all that is heard
    Listen(OurStoryDownloadController::OnVideoDownloadCompleted, [this](bool isHere) { OnVideoDownloadCompleted(isHere); });
    Listen(OurStoryDownloadController::OnVideoDownloadProcess, [this](float progress) {
        btn_Download->Get<Image>("Bar_Progess")->amount = progress;
        btn_Download->Get<Text>("Bar_Text")->text = std::to_string(Round(progress * 100)) + "%";
    });
    Listen(thisVideoplayer->Finished, [this] { ChangeTo(Ended); });
    // Back in Waiting the play button shows again, so the user can try once more.
    Listen(thisVideoplayer->Failed, [this](std::string reason) { Log::Fail("OnVideoErrorReceived: " + reason), ChangeTo(Waiting); });
    CallEvery(0.1f, 0.1f, [this] { ShowProgress(); });
}

void OurStory_Video::AtFirstFrame()
{
    ChangeTo(Waiting);
    if (CanBeSeen()) PlayOrFetch();
}

/// Who has seen 15 s of it may have something to say.
void OurStory_Video::WhenDisabled()
{
    auto& reviews = NativeReview_Manager::Instance;
    if (!mayAskToRate || !reviews || !reviews->IsActive()) return;
    // Requested before the checks below because fetching takes a while; the question itself
    // follows a second later.
    reviews->RequestReviewFlow();
    // videoProgressTime is the furthest place reached, not the time spent: watching the first 10 s
    // twice leaves it at 10, and nobody is asked.
    if (reviews->IsReviewFlowCompleted() || videoProgressTime < 15 || ShopController::Instance->detectedCountryCode == "IN") return;
    Prefs::Set("ShouldShowNativeReview", 1);
    reviews->DisplayReviewConditions(1, NativeReview_Manager::Cause::Moment);
}

void OurStory_Video::ChangeTo(State next)
{
    state = next;
    btn_Play->Show(next == Waiting || next == Paused);
    btn_Download->Show(next == Downloading);
    btn_Replay->Show(next == Ended);
    btn_AllScreen->Show(next == Playing);
    btn_Motivations->Show(next == Waiting || next == Paused);
    btn_share->Show(UserDataManager::IsNativeShareEnable() && (next != Playing || isFromHelp));
    btn_Pause->Hide();
    ExplicitKeyboardNavigation::Of(*object).Firstselectable =
        (next == Playing ? btn_AllScreen : next == Ended ? btn_Replay : btn_Play)->Get<Selectable>();
    // The bar counts to 100 s whatever the film's length, so the end fills it outright. The short
    // block keeps a tap meant for the running film from landing on the replay button.
    if (next == Ended) FillBar->amount = 1, gameInputController::Instance->DisableInputForDelay(0.5f);
}

void OurStory_Video::PlayOrFetch()
{
    auto& film = *OurStoryDownloadController::Instance;
    if (!film.isVideoDownloadAtPath()) {
        // The state must change before the request, since OnVideoDownloadCompleted ignores a
        // result in any state but Downloading. If a fetch is already running, no second one starts
        // and its events serve this screen too.
        ChangeTo(Downloading);
        return film.DownloadVideoFromServer();
    }
    thisVideoplayer->film = film.videopath;
    thisVideoplayer->Play();
    ChangeTo(Playing);
}

/// The bar is full after 100 s.
void OurStory_Video::ShowProgress()
{
    if (state != Playing) return;
    FillBar->amount = std::min(1.0f, thisVideoplayer->Place() / 100);
    videoProgressTime = std::max(videoProgressTime, double(thisVideoplayer->Place()));
    // Half the bar is 50 s. The flag is exchanged only once that is reached, so the call happens a
    // single time.
    if (FillBar->amount >= 0.5f && !std::exchange(halfSeen, true)) NativeReview_Manager::Instance->CheckForShareorther();
}

void OurStory_Video::OnVideoDownloadCompleted(bool isHere)
{
    if (state != Downloading) return;
    ChangeTo(Waiting);
    if (!isHere) StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup");
    else if (StackManager::Instance->PeekScreen() == object) PlayOrFetch();
}

// ---- what fingers do

bool OurStory_Video::MayTap()
{
    // An accepted tap closes input for 0.5 s, so a handler must call this just once: a second call
    // in the same press would be refused.
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return false;
    gate.DisableInputForDelay(0.5f);
    return true;
}

void OurStory_Video::onPlayButtonPressed()
{
    if (!MayTap()) return;
    gamePlaySound::Click();
    if (CanBeSeen()) PlayOrFetch();
    else StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup");
}

void OurStory_Video::onPauseButtonPressed()
{
    if (!MayTap()) return;
    gamePlaySound::Click();
    thisVideoplayer->Pause();
    ChangeTo(Paused);
}

void OurStory_Video::onReplayButtonPressed()
{
    if (!MayTap()) return;
    gamePlaySound::Click();
    // Play alone also serves to go on after a pause, so a replay has to stop first.
    thisVideoplayer->Stop();
    PlayOrFetch();
}

void OurStory_Video::onClickAnyPlace()
{
    // With the keyboard one press pauses directly. This comes before MayTap because
    // onPauseButtonPressed calls it itself.
    if (state == Playing && KeyboardNavigationController::isKeyBoardNavigation) return onPauseButtonPressed();
    if (state != Playing || btn_Pause->IsShown() || !MayTap()) return;
    btn_Pause->Show();
    // Drops the timer of an earlier showing. Shown at 0 s, paused at 1 s and shown again at 2 s,
    // the button would otherwise vanish at 3 s and not at 5 s.
    Cancel("hide");
    CallAfter(3, [this] { btn_Pause->Hide(); }, "hide");
}

void OurStory_Video::onCloseButtonPressed()
{
    if (!MayTap()) return;
    gamePlaySound::Click();
    StackManager::Instance->Close();
}

void OurStory_Video::onShareButtonClicked(Ref<Object> button)
{
    if (state == Playing) thisVideoplayer->Pause(), ChangeTo(Paused);
    GameUIController::Instance().Press(button, 0, [this] {
        // From help the request goes through the gate first, and the action registered there for
        // OurStory makes the same call as the other branch.
        if (isFromHelp) GrownUpScreen::Ask(ScreenToOpen::OurStory);
        else NativeShareController::Instance().onNativeShare("General", nativeSharePlace::ourStory, "");
    });
}

// ---- more films, once there are some

static bool AreThereMore() { return !ShopController::pages["Youtube"].empty(); }

void StartVideoButton::AtFirstFrame() { yt_btn->Show(AreThereMore() && Prefs::GetInt("CurrentLaunchCountForInitalHelp") % 2 == 1); }
void LoadingYoutube::WhenEnabled() { video->Show(AreThereMore() && Prefs::GetInt("CurrentLaunchCountForInitalHelp") > 2); }

void YoutubeWatchVideoScreen::Bind(Binder& b)
{
    b("onBacktnClick", &YoutubeWatchVideoScreen::onBacktnClick)("onWatchButtonClick", &YoutubeWatchVideoScreen::onWatchButtonClick)
     ("onVideosButtonClick", &YoutubeWatchVideoScreen::onVideosButtonClick);
}

void YoutubeWatchVideoScreen::Offer()
{
    // On the second launch this can be due while the start button, shown on odd counts, and the
    // loading video, shown from the third, are both hidden.
    bool isDue = AreThereMore() && !Prefs::GetInt("IsYouTubeVideoWatched") && Prefs::GetInt("CurrentLaunchCountForInitalHelp") > 1;
    if (isDue) StackManager::Instance->CallAfter(0.5f, [] { StackManager::Instance->SpawnUIScreen("YoutubeWatchVideoScreen"); });
}

// Set by merely showing the screen, however it was opened: Offer is not due again even if no film
// was watched.
void YoutubeWatchVideoScreen::AtFirstFrame() { Prefs::Set("IsYouTubeVideoWatched", 1); }

void YoutubeWatchVideoScreen::onBacktnClick()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->Back();
}

void YoutubeWatchVideoScreen::onWatchButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { GrownUpScreen::Ask(ScreenToOpen::HomeYoutube); });
}

void YoutubeWatchVideoScreen::onVideosButtonClick(std::string url)
{
    if (!gameInputController::Instance->canInput) return;
    // HomeYoutube has a registered action, but here the address differs with each button, so the
    // action goes along and keeps its own copy of the url.
    GrownUpScreen::Ask(ScreenToOpen::HomeYoutubeVideo, *this, [url] { ShopController::OpenExternalURL(url); });
}
