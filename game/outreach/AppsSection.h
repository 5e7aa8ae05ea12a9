#pragma once
#include "game/outreach/BannerPagerController.h"
#include "game/outreach/GridPlan.h"
#include "game/outreach/SpotAdsController.h"

/// Our other games: some on a banner that turns its pages, the others as signs in a grid that fills any shape of screen.
class AppsSection : public Component {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenEnabled() override;
    void WhenResized() override { ApplyAppsSectionLayout(); }

    void AddTile(const SpotAdsClass& app);
    void AddPage(const SpotAdsClass& app, size_t number);
    void ApplyAppsSectionLayout();
    void PlaceBanner(float left, float width, float scale);
    void PlaceTiles(const GridPlan& plan, float spacing, float left);
    void LayoutTileLabels(const GridPlan& plan, float spacing, float overhang, float spare);
    void ApplyBannerCallToAction();

    Ref<Object> GamesPage1, entry, promoted;                // the signs, and the patterns of a sign and of a page
    Ref<BannerPagerController> _bannerPager;
    std::vector<std::string> promotedApps, pictures;        // what the banner shows, and its backgrounds
    std::vector<std::string> friends;                       // and who stands there
    std::vector<std::string> twoLineTiles, boostedTiles;    // whose names are broken, and larger
};
