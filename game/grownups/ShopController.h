#pragma once
#include "game/localisation/ConstantData.h"
#include "kit/kit.h"

/// The way out to web pages and shops, and the country in which the device is.
class ShopController : public Known<ShopController> {
public:
    static inline bool IsValidCountryForShop = false;       // the shop with things to wear sends them there

    /// The addresses of our pages elsewhere, by their names in DataFiles/Pages.xml. What would lead to an empty one is hidden.
    static inline std::map<std::string, std::string> pages;

    std::string detectedCountryCode;                        // "IN"; empty when the device cannot tell

    /// No link opens nothing.
    static void OpenExternalURL(const std::string& url);
    std::string ShopURL() const;
    std::string ShopURLBook() const;
    static bool IsToyModuleEnable();                        // the shop sends toys there, and speaks the game's language
    int ShopCount();                                        // one more visit, and how many there were

private:
    void AtCreation() override;
    void AtFirstFrame() override;
};

/// Leads to one of our pages. While that has no address there is no button.
class PageButton : public Component {
public:
    std::string page;                                       // "Pinterest"
    ScreenToOpen asks{};                                    // what the gate is asked for; none is behind it

private:
    void Bind(Binder& b) override { b("page", page)("asks", asks)("tellsWhenOffline", tellsWhenOffline)("OnPress", &PageButton::OnPress); }
    void AtCreation() override { object->Show(!ShopController::pages[page].empty()); }
    void OnPress();

    bool tellsWhenOffline = false;                          // the browser would, too
};
