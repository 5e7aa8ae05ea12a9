#pragma once
#include "game/localisation/ConstantData.h"
#include "kit/kit.h"

/// The five certificates that each child can earn. The games report what was done; one that is complete is announced.
/// Two can be printed at once; the large pictures of the others come in a pack.
class CertificatesManager : public Known<CertificatesManager> {
public:
    static constexpr int certificates = 5;
    bool IsCertificateModuleEnable = true;                          // else there are none to be seen, nor announced
    static inline int currentlyZoomCertificate = 1;                 // which one the next card shows

    /// One step towards a certificate. Some count up to twenty; for others each number is to be done once, and is named.
    void updateCertificateStauts(int certificateID, const std::string& value);
    bool isCertificateUnlock(int certificateID) const;
    std::string getCertificateCompleteCount(int certificateID) const;
    std::string CertificateUnlockDate(int certificateID) const;     // "March/2025"

    /// Whether its large picture is there.
    bool isCertificateBundleDownloaded(int certificateID) const;
    Sprite getSpriteFromDownloadAsset(int certificateID) const;     // none when it is not
    /// Brings all large pictures, and goes on when the cabinet is closed meanwhile.
    void DownloadAssetFromServer(int certificateID);
    int downloading = 0;                                            // for which one they are on their way; 0 is none
    static inline Event<int, bool> OnCertificateDownloadCompleted;

    /// Fetching, sharing and printing are for grown-ups. One answer holds until the certificates are closed.
    void AskGrownUp(ScreenToOpen target, Component& who, std::function<void()> then);
    void setParentFlag(bool asked) { isOnceParentOpen = asked; }
    void EndVisit();                                                // they are closed

private:
    void Bind(Binder& b) override { b("IsCertificateModuleEnable", IsCertificateModuleEnable); }
    void AtFirstFrame() override;
    void Announce(int certificateID);
    Routine CacheOrDownloadAssetBundleCall(int certificateID);

    bool isOnceParentOpen = false;
};
