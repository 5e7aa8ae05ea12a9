#include "game/rewards/CertificatesManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/PicturePack.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/OurStory_Video.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(CertificatesManager)

static constexpr int maxCount = 20;
static bool CountsUp(int certificateID) { return certificateID >= 3; }       // tracing and counting keep lists

static pugi::xml_node RowOf(int certificateID)
{
    for (auto& row : UserDataManager::getCurrentChildElements())
        if (row.attribute("id").as_int() == certificateID) return row;
    return {};
}

bool CertificatesManager::isCertificateUnlock(int certificateID) const { return *RowOf(certificateID).attribute("completeDate").value(); }

std::string CertificatesManager::CertificateUnlockDate(int certificateID) const { return RowOf(certificateID).attribute("completeDate").value(); }

std::string CertificatesManager::getCertificateCompleteCount(int certificateID) const
{
    return RowOf(certificateID).attribute("completeCount").as_string("0");
}

/// "3,7,12" without one of them.
static std::string Without(const std::string& list, const std::string& done)
{
    std::string rest;
    bool found = false;
    for (size_t from = 0; from <= list.size();) {
        size_t to = std::min(list.find(',', from), list.size());
        auto item = list.substr(from, to - from);
        if (!found && item == done) found = true;
        else rest += (rest.empty() ? "" : ",") + item;
        from = to + 1;
    }
    return rest;
}

void CertificatesManager::updateCertificateStauts(int certificateID, const std::string& value)
{
    auto row = RowOf(certificateID);
    if (!row || isCertificateUnlock(certificateID)) return;
    std::string left = row.attribute("completeCount").value();
    bool complete;
    if (CountsUp(certificateID)) {
        int count = row.attribute("completeCount").as_int() + 1;
        left = std::to_string(count);
        complete = count == maxCount;
    } else {
        if (value.empty()) return;
        left = Without(left, value);
        complete = left.empty();
    }
    char month[40] = "";
    if (auto now = Calendar::Now(); complete) std::strftime(month, sizeof month, "%B/%Y", std::localtime(&now));
    if (complete && IsCertificateModuleEnable) Announce(certificateID);      // first: a kill between the two leaves no certificate unmarked
    UserDataManager::updateCertificateDataInStudentData(std::to_string(certificateID), month, left);
}

void CertificatesManager::Announce(int certificateID)
{
    Prefs::Set("isCertificateUnlockPopupShow", 1);
    Prefs::Set("isCertificateUnlockMaskPopupShow", 1);
    Prefs::Set("lastUnlockCertificateIndex", certificateID);
    UserDataManager::Instance->SetPrefsValue("isCertificateOpen", "0");
}

// ---- the large pictures

static const PicturePack pictures{"certificates_all", "CertificateBundleDownloadDataDetails", "certificates_", {1600, 1132}};
static constexpr int shipped = 2;

void CertificatesManager::AtFirstFrame() { pictures.ComeAgain(); }

bool CertificatesManager::isCertificateBundleDownloaded(int certificateID) const { return certificateID <= shipped || pictures.IsHere(); }

Sprite CertificatesManager::getSpriteFromDownloadAsset(int certificateID) const { return pictures.Show(certificateID); }

void CertificatesManager::DownloadAssetFromServer(int certificateID)
{
    if (downloading) return;
    downloading = certificateID;
    Run(CacheOrDownloadAssetBundleCall(certificateID));
}

/// It may have come in the meantime: that is a success, too.
Routine CertificatesManager::CacheOrDownloadAssetBundleCall(int certificateID)
{
    co_await AssetBundleManager::Instance->LoadPack(pictures.pack, AssetBundleManager::For::SomebodyWaiting);

    downloading = 0;
    if (pictures.IsHere()) pictures.NoteWanted(certificateID);
    OnCertificateDownloadCompleted.Raise(certificateID, isCertificateBundleDownloaded(certificateID));
}

// ---- grown-ups

void CertificatesManager::AskGrownUp(ScreenToOpen target, Component& who, std::function<void()> then)
{
    if (isOnceParentOpen) return then();
    GrownUpScreen::Ask(target, who, [this, then] { isOnceParentOpen = true, then(); });
}

/// A grown-up has just been there.
void CertificatesManager::EndVisit()
{
    if (std::exchange(isOnceParentOpen, false)) YoutubeWatchVideoScreen::Offer();
}
