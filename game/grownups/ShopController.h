#pragma once
#include "kit/kit.h"

/// The way out to web pages and shops, and the country in which the device is.
class ShopController : public Component {
public:
    static inline Ref<ShopController> Instance;
    static inline bool IsValidCountryForShop = false;       // the shop with things to wear sends them there

    std::string detectedCountryCode;                        // "IN"; empty when the device cannot tell
    int CurrentAppLaunchForShop = 0;

    /// No link opens nothing.
    static void OpenExternalURL(const std::string& url);
    std::string ShopURL() const;
    std::string ShopURLBook() const;
    int ShopCount();                                        // one more visit, and how many there were

private:
    void AtCreation() override { if (!Instance) Instance = this; }
    void AtFirstFrame() override;
};
