#pragma once
#include "kit/kit.h"

/// Another game of ours. Whoever publishes them writes their ids in SpotAdsController.cpp.
struct SpotAdsClass {
    std::string ApplicationName, GooglePackageName, sign;           // "Huemoons", its id in the store, "about/app_colours"
    bool isForParents = false;                                      // to be played together
};

/// Our other games: those on the device are started, the others are shown in the store.
class SpotAdsController : public Known<SpotAdsController> {
public:
    static inline Event<> OnInstallStateChanged;                    // one may have been installed or removed

    static const std::vector<SpotAdsClass>& lstSpotAdsDisplay();
    static bool isApplicationInstall(const std::string& ApplicationName);
    static void OpenApplicationInDevice(const std::string& ApplicationName);

private:
    void AtCreation() override;
};
