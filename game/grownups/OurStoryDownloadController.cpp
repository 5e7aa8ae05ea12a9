/*
 * Brings the film to videopath in the background and reports progress and outcome through two
 * static events, so a screen can follow a download it did not start. The first frame sets the path
 * and fetches only if no file lies there. It also leads to the page with more films.
 */
#include "game/grownups/OurStoryDownloadController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/OurStory_Video.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/delivery.h"
#include "kit/files/files.h"
#include <filesystem>

REGISTER(OurStoryDownloadController)

static const bool behindTheGate = GrownUpScreen::Opens(ScreenToOpen::HomeYoutube, [] { OurStoryDownloadController::Instance->getYoutubeLink(); });

void OurStoryDownloadController::AtFirstFrame()
{
    videopath = DataFolder() + "quolmer-works-our-story-passion-project-kids-education.webm";
    if (!isVideoDownloadAtPath()) Run(Fetch());
    // Reading the flag also clears it, so one press leads to one offer even if this object is
    // created again.
    if (std::exchange(StartVideoButton::isPressed, false)) Run(OfferFilms());
}

/// Somebody has asked for them before the home came. A game that is chosen there meanwhile is not disturbed.
Routine OurStoryDownloadController::OfferFilms()
{
    co_await Seconds(3);
    co_await Until([] { return StackManager::Instance->IsHomeOnTop() && gameInputController::Instance->canInput; });
    StackManager::Instance->SpawnUIScreen("YoutubeWatchVideoScreen");
}

bool OurStoryDownloadController::isVideoDownloadAtPath() const
{
    std::error_code none;
    return std::filesystem::exists(videopath, none);
}

bool OurStoryDownloadController::isVideoDownloadAtPathForShare() const { return LocaleManager::Code() == "EN" && isVideoDownloadAtPath(); }

/// One that is on its way already serves everybody.
void OurStoryDownloadController::DownloadVideoFromServer() { if (!isFetching) Run(Fetch()); }

Routine OurStoryDownloadController::Fetch()
{
    isFetching = true;
    auto request = Delivery::Fetch("qweducation");
    for (bool asked = false; !request->done; co_await Seconds(0.1f)) {
        // The loop looks every 0.1 s, but the question about mobile data is put once per fetch.
        if (request->waitsForWifi && !std::exchange(asked, true)) Delivery::AskForMobileData();
        OnVideoDownloadProcess.Raise(request->progress);
    }
    auto film = request->pack ? request->pack->Read("qweducation.webm") : std::nullopt;
    // Cleared before the event, so a listener may start a new fetch at once after a failure. The
    // file is written before listeners hear of it; a missing pack, a missing entry and a failed
    // write all arrive as false.
    isFetching = false;
    OnVideoDownloadCompleted.Raise(film && WriteFile(videopath, *film));
}

void OurStoryDownloadController::getYoutubeLink()
{
    CallAfter(0.4f, [] { ShopController::OpenExternalURL(ShopController::pages["Youtube"]); });
}
