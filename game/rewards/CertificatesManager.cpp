#include "game/rewards/CertificatesManager.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"

REGISTER(CertificatesManager)

static constexpr int maxCount = 20;
static bool CountsUp(int certificateID) { return certificateID >= 3; }       // tracing and counting keep lists

void CertificatesManager::WhenEnabled() { Prefs::Set("lastUnlockCertificateIndex", -1); }
void CertificatesManager::WhenDisabled() { Prefs::Set("isCertificateUnlockMaskPopupShow", 0); }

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
    UserDataManager::updateCertificateDataInStudentData(std::to_string(certificateID), month, left);
    if (complete) Announce(certificateID);
}

void CertificatesManager::Announce(int certificateID)
{
    Prefs::Set("isCertificateUnlockPopupShow", 1);
    Prefs::Set("isCertificateUnlockMaskPopupShow", 1);
    Prefs::Set("lastUnlockCertificateIndex", certificateID);
    UserDataManager::Instance->SetPrefsValue("isCertificateOpen", "0");
}

// ---- the large pictures

static const std::string pack = "certificates_all";
static constexpr int shipped = 2;
static constexpr const char* fetched = "CertificateBundleDownloadDataDetails";      // "1,3": the first, and those for which the pack came

/// Who has had the pack before gets it again, without a word.
void CertificatesManager::AtFirstFrame()
{
    if (Prefs::GetText(fetched, "1").find(',') != std::string::npos) AssetBundleManager::Instance->Run(AssetBundleManager::Instance->LoadPack(pack));
}

bool CertificatesManager::isCertificateBundleDownloaded(int certificateID) const
{
    return certificateID <= shipped || AssetBundleManager::Instance->isBundleContains(pack);
}

Sprite CertificatesManager::getSpriteFromDownloadAsset(int certificateID) const
{
    if (!isCertificateBundleDownloaded(certificateID)) return {};
    auto& packs = AssetBundleManager::Instance->dictDownloadedBundles;
    auto name = "certificates_" + std::to_string(certificateID) + ".jpg";
    auto bytes = Assets::Read(name, certificateID > shipped ? packs.at(pack).get() : nullptr);
    auto pixels = bytes ? DecodePicture(*bytes) : std::nullopt;
    return pixels ? MakeSprite(name, std::move(*pixels)) : Sprite();
}

void CertificatesManager::DownloadAssetFromServer(int certificateID) { Run(CacheOrDownloadAssetBundleCall(certificateID)); }

/// It may have come in the meantime: that is a success, too.
Routine CertificatesManager::CacheOrDownloadAssetBundleCall(int certificateID)
{
    std::shared_ptr<Pack> loaded;
    auto* arrived = &loaded;
    if (!isCertificateBundleDownloaded(certificateID))
        co_await AllInOneAssetBundleManager::Instance->DownloadBundleFromCache(pack, [arrived](std::shared_ptr<Pack> got) { *arrived = got; });

    if (loaded) {
        AssetBundleManager::Instance->dictDownloadedBundles.emplace(pack, loaded);
        auto known = Prefs::GetText(fetched, "1");
        if (("," + known + ",").find("," + std::to_string(certificateID) + ",") == std::string::npos) Prefs::Set(fetched, known + "," + std::to_string(certificateID));
    }
    OnCertificateDownloadCompleted.Raise(certificateID, isCertificateBundleDownloaded(certificateID));
}

// ---- grown-ups

void CertificatesManager::AskGrownUp(ScreenToOpen target, Component& who, std::function<void()> then)
{
    if (isOnceParentOpen) return then();
    GrownUpScreen::Ask(target, who, [this, then] { isOnceParentOpen = true, then(); });
}
