#pragma once
#include "kit/kit.h"

/// The five certificates that each child can earn. The games report what was done; one that is complete is announced.
class CertificatesManager : public Component {
public:
    static inline Ref<CertificatesManager> Instance;

    /// One step towards a certificate. Some count up to twenty; for others each number is to be done once, and is named.
    void updateCertificateStauts(int certificateID, const std::string& value);
    bool isCertificateUnlock(int certificateID) const;
    std::string getCertificateCompleteCount(int certificateID) const;

private:
    void AtCreation() override { if (!Instance) Instance = this; }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void Announce(int certificateID);
};
