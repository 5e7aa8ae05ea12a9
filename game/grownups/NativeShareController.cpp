/*
 * Sends pictures and the film to other apps or to the printer. Sharing always ends in
 * onNativeShare: given a path, it copies the file under a neutral name, composes the message and
 * starts Device::Share; given none, it takes the film or photographs the friends and calls itself
 * again with that path. Printing hands over the original file without a copy. TellFailure watches
 * both kinds of errand, while NativeReview_Manager is told as soon as one is started, whatever
 * comes of it.
 */
#include "game/grownups/NativeShareController.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/CameraScript.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/OurStoryDownloadController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/files.h"
#include <filesystem>

REGISTER(NativeShareController)
REGISTER(ShareButton)
namespace fs = std::filesystem;

static const bool behindTheGate = GrownUpScreen::Opens(ScreenToOpen::OurStory, [] {
    NativeShareController::Instance().onNativeShare("General", nativeSharePlace::ourStory, "");
});

static void Notice(const std::string& popup) { StackManager::Instance->SpawnUIScreen(popup); }
static std::string GameName() { return LocaleManager::Instance->GetTextFromIDByLocaleCode("txt_gamename", "EN"); }

Routine NativeShareController::TellFailure(std::shared_ptr<Errand> errand, std::string notice)
{
    // The routine outlives its caller, so it takes errand and text by value. The bare pointer
    // stays valid because the routine's own errand keeps the object alive.
    auto* outcome = errand.get();
    co_await Until([outcome] { return outcome->done; });
    if (!outcome->error.empty()) Notice(notice);
}

// ---- sharing

/// Whoever gets it needs not know what the child's files are called. Each share has a file of its own: an app may read it late.
std::string NativeShareController::Copy(const std::string& filePath)
{
    auto bytes = ReadFile(filePath);
    if (!bytes) return {};
    std::error_code none;
    // Takes the first free number: with 1 and 2 present the copy gets 3, and a number freed by
    // ForgetOld is used again. An empty result, from a failed read or write, becomes
    // ShareFailedPopup in onNativeShare.
    for (int number = 1;; ++number) {
        auto copy = DataFolder() + "shared/" + GameName() + ' ' + std::to_string(number) + fs::path(filePath).extension().string();
        if (!fs::exists(copy, none)) return WriteFile(copy, *bytes) ? copy : "";
    }
}

void NativeShareController::ForgetOld()
{
    std::error_code none;
    // Paths are gathered first, since it is unspecified whether a directory_iterator notices files
    // removed while it runs. If the folder is not there yet, the error code gives an empty loop
    // instead of an exception.
    std::vector<fs::path> old;
    for (auto& file : fs::directory_iterator(DataFolder() + "shared", none))
        if (fs::file_time_type::clock::now() - file.last_write_time(none) > std::chrono::hours(1)) old.push_back(file.path());
    for (auto& file : old) fs::remove(file, none);
}

/// Empty when it is not installed, or means any.
static std::string PackageOf(const std::string& ApplicationName)
{
    // The order counts: with both WhatsApp packages installed, com.whatsapp wins. "General" is not
    // listed, so its package stays empty and the user chooses.
    static const std::map<std::string, std::vector<std::string>> packages = {
        {"Facebook", {"com.facebook.katana", "com.facebook.lite"}},
        {"FacebookMessenger", {"com.facebook.orca", "com.facebook.mlite"}},
        {"WhatsApp", {"com.whatsapp", "com.whatsapp.w4b"}},
        {"Twitter", {"com.twitter.android", "com.twitter.android.lite"}},
        {"Email", {"com.google.android.gm"}}};
    if (auto app = packages.find(ApplicationName); app != packages.end())
        for (auto& package : app->second)
            if (Device::IsInstalled(package)) return package;
    return {};
}

static std::string MessageFrom(nativeSharePlace from)
{
    auto& texts = *LocaleManager::Instance;
    if (from != nativeSharePlace::certificate) return texts.GetTextFromID("txtOurStory_message");
    auto message = texts.GetTextFromID("txtCertiShare" + std::to_string(Random(1, 4)));
    // Only the first ### gives way to the name, and the 3 is its length; a text without it goes
    // out unchanged.
    if (auto place = message.find("###"); place != message.npos) message.replace(place, 3, GameName());
    return message;
}

void NativeShareController::onNativeShare(const std::string& ApplicationName, nativeSharePlace from, const std::string& filePath)
{
    if (filePath.empty()) {
        auto& film = OurStoryDownloadController::Instance;
        // True only if a file exists at videopath, so the second call has a path and cannot come
        // back to this branch.
        if (film && film->isVideoDownloadAtPathForShare()) return onNativeShare(ApplicationName, from, film->videopath);
        return void(Run(ShareFriends(ApplicationName, from)));
    }
    ForgetOld();
    auto copy = Copy(filePath);
    if (copy.empty()) return Notice("ShareFailedPopup");
    auto subject = LocaleManager::Instance->GetTextFromID("txtOurStory_subject");
    Run(TellFailure(Device::Share({copy, GameName(), subject, MessageFrom(from) + ' ' + ConstantData::RATE_US,
        PackageOf(ApplicationName)}), "ShareFailedPopup"));
    NativeReview_Manager::Instance->CheckForShareorther();
}

/// They stand beside the screen until they have been photographed.
Routine NativeShareController::ShareFriends(std::string ApplicationName, nativeSharePlace from)
{
    Ref<Object> friends = Create("UI/SharePicture", StackManager::Instance->CanvasUI());
    friends->position.x = 5000;
    co_await Frames(2);

    auto picture = CameraScript::loadScreenForCapture(*friends);
    friends->Destroy();
    picture ? onNativeShare(ApplicationName, from, *picture) : Notice("ShareFailedPopup");
}

void NativeShareController::Share(Object& shown, nativeSharePlace from)
{
    auto picture = CameraScript::loadScreenForCapture(shown);
    picture ? onNativeShare("General", from, *picture) : Notice("ShareFailedPopup");
}

// ---- printing

void NativeShareController::PrintButtonClicked(const std::string& screenType, const std::string& filePath, bool landscape)
{
    // With the error code, an empty path, a missing file or a folder all give false and lead to
    // the notice, not to an exception.
    std::error_code none;
    if (!fs::is_regular_file(filePath, none)) return Notice("PrintFailedPopup");
    Run(TellFailure(Device::Print(filePath, GameName() + ' ' + screenType, landscape), "PrintFailedPopup"));
    NativeReview_Manager::Instance->CheckForShareorther();
}

void NativeShareController::Print(Object& shown, const std::string& screenType)
{
    auto picture = CameraScript::loadScreenForCapture(shown);
    picture ? PrintButtonClicked(screenType, *picture) : Notice("PrintFailedPopup");
}

// Decided once, at creation: a later change of the setting shows only on a button created
// afterwards.
void ShareButton::AtCreation() { object->Show(UserDataManager::IsNativeShareEnable()); }

void ShareButton::OnPress()
{
    GameUIController::Instance().Press(object, 0, [] {
        NativeShareController::Instance().onNativeShare("General", nativeSharePlace::addEditUser, "");
    });
}
