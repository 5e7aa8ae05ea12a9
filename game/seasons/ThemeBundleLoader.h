#pragma once
#include "game/seasons/EventThemeController.h"
#include "kit/files/pack.h"

/// The pictures and sounds of the seasons. On the first start they come after the home; from then on they lie on the device,
/// and are there before it.
class ThemeBundleLoader : public Component {
public:
    static constexpr const char *ThemeBundleName = "themebundle", *DownloadedPrefsKey = "ThemeBundleDownLoaded";
    /// None while it is not here, or while there is no season.
    static inline std::shared_ptr<const Pack> Bundle;

private:
    void AtCreation() override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void Take();
};

/// How a season dresses what all screens share: the landscape, and the curtain.
struct SeasonDress {
    Themes theme;
    const char* name;                                       // "themes/autumn_sky"
    Color curtainEdge;                                      // of the word on the curtain
    float haze;                                             // behind the tiles

    /// None while there is none to be had.
    static const SeasonDress* Now();
    Sprite Picture(const std::string& what) const { return ThemeBundleLoader::Bundle->FindSprite(std::string("themes/") + name + "_" + what); }
};
