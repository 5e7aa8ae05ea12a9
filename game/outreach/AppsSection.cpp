/*
 * Fills a page with other apps and lays it out again whenever its size changes. At the first frame
 * each app becomes a banner page if its name is among the promoted ones, and otherwise a tile in
 * the grid. The layout asks GridPlan for the best arrangement, then places banner, tiles and names
 * from that one plan, so they agree on cell size and gaps. Labels on the banner's buttons depend
 * on whether the app is installed and are written again when that changes.
 */
#include "game/outreach/AppsSection.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/outreach/SpotAdsController.h"
#include "kit/files/pack.h"

REGISTER(AppsSection)

void AppsSection::Bind(Binder& b)
{
    b("GamesPage1", GamesPage1)("entry", entry)("promoted", promoted)("_bannerPager", _bannerPager)
     ("promotedApps", promotedApps)("pictures", pictures)("friends", friends)("twoLineTiles", twoLineTiles)
     ("boostedTiles", boostedTiles);
}

static bool IsAmong(const std::vector<std::string>& names, const std::string& name) { return std::ranges::find(names, name) != names.end(); }

/// "Number Garden" stands on two lines.
static std::string BreakAtLastSpace(std::string caption)
{
    // A space at either end doesn't count, since breaking there would leave an empty line, and a
    // caption that already has a break stays as it is.
    auto space = caption.rfind(' ');
    if (space != caption.npos && space > 0 && space + 1 < caption.size() && caption.find('\n') == caption.npos) caption[space] = '\n';
    return caption;
}

void AppsSection::AtFirstFrame()
{
    for (auto& app : SpotAdsController::lstSpotAdsDisplay()) {
        auto page = std::ranges::find(promotedApps, app.ApplicationName);
        page == promotedApps.end() ? AddTile(app) : AddPage(app, size_t(page - promotedApps.begin()));
    }
    // The layout comes before the labels: new pages enter the pager's list only when PlaceBanner
    // calls Rebuild, and the labels are written by walking that list.
    ApplyAppsSectionLayout();
    ApplyBannerCallToAction();
}

void AppsSection::AddTile(const SpotAdsClass& app)
{
    Object& tile = Copy(*entry, *GamesPage1);
    tile.name = app.ApplicationName;
    tile.Get<Image>()->sprite = Assets::FindSprite(app.sign);
    tile.Get<Text>("Text")->text = IsAmong(twoLineTiles, tile.name) ? BreakAtLastSpace(tile.name) : tile.name;
    tile.Show();
}

// The number is the app's place in promotedApps and also picks its picture and friend, so those
// three lists must keep the same order and length.
void AppsSection::AddPage(const SpotAdsClass& app, size_t number)
{
    Object& page = Copy(*promoted, *promoted->Parent());
    page.name = app.ApplicationName;
    page.Get<Image>("Card/Picture")->sprite = Assets::FindSprite(pictures[number]);
    page.Get<Image>("Card/Picture/Sign")->sprite = Assets::FindSprite(app.sign);
    page.Get<Text>("Card/Name")->text = page.name;
    setTextWithID(*page.Get<Text>("Card/Line"), "txtAbout" + page.name);
    page.Find("Card/Picture/" + friends[number])->Show();
    page.Show();
}

void AppsSection::WhenEnabled()
{
    Listen(SpotAdsController::OnInstallStateChanged, [this] { ApplyBannerCallToAction(); });
}

// ---- everything finds its place

void AppsSection::ApplyAppsSectionLayout()
{
    auto [width, height, depth] = object->FullSize();
    auto& tiles = GamesPage1->Children();
    // Without tiles there is nothing to plan, and LayoutTileLabels relies on there being a last
    // one.
    if (width <= 1 || height <= 1 || tiles.empty()) return;
    bool isNarrow = width / (height + 170) <= 1.15f;
    float scale = std::min(1.0f, width / DesignRefWidth), room = height - DesignGridTopInset * scale;
    // Only a narrow page limits the cell: at a width of 1000 it is at most 122. The largest float
    // stands for no limit, and GridPlan tests for it.
    auto plan = GridPlan::Find(int(tiles.size()), width, room, scale, isNarrow ? 0.122f * width : std::numeric_limits<float>::max());
    if (!plan.valid) return;

    float rows = float(plan.rows), columns = float(plan.columns);
    if (plan.rows > 1) {                                                    // what is left goes between the rows
        float names = CaptionCentreFor(plan.cell, plan.rowGap) + 0.5f * LabelHeightFor(plan.cell, plan.rowGap, 0);
        // The gap grows by 5% at most, from 40 to 42 for instance, and only by what the rows and
        // the last names leave free. It never shrinks.
        plan.rowGap = std::min(1.05f * plan.rowGap, std::max(plan.rowGap, (room - rows * plan.cell - names) / (rows - 1)));
    }
    float spacing = CellSpacingRatio * plan.cell, banner = plan.bannerWidth, free = GridPlan::RoomFor(plan.wrap, width, scale);
    // On a narrow page the free width is shared among the gaps. With 900 free and five cells of
    // 122, each gets (900 - 610) / 4 = 72.5, which lies within the limits of 36.6 and 97.6. A
    // found plan has at least three columns, so the divisor isn't zero.
    if (isNarrow) spacing = std::clamp((free - columns * plan.cell) / (columns - 1), 0.3f * plan.cell, 0.8f * plan.cell);
    if (isNarrow && plan.wrap)
        banner = std::max(banner, std::min((2 * plan.cell + plan.rowGap) / BannerAspect, 2 * (plan.cell + spacing) - 0.15f * plan.cell));
    float grid = columns * plan.cell + (columns - 1) * spacing;
    // Width left over is split evenly on both sides. With wrap the grid starts where the banner
    // starts, as the banner covers its first places; otherwise it starts after banner and gap.
    float left = DesignBannerLeft * scale + std::max(0.0f, (free - grid) / 2), gridLeft = left + (plan.wrap ? 0 : banner + DesignBannerGap * scale);

    PlaceBanner(left, banner, scale);
    PlaceTiles(plan, spacing, gridLeft);
    // The smaller of the two side margins counts, less 2 units, so names at either side stay
    // within the page.
    float overhang = std::max(0.0f, std::min(gridLeft, width - gridLeft - grid) - 2);
    LayoutTileLabels(plan, spacing, overhang, room - DeepestExtentFor(plan.cell, plan.rows, plan.rowGap));
}

/// The card is drawn for one size, and scaled as a whole.
void AppsSection::PlaceBanner(float left, float width, float scale)
{
    Object& pager = *_bannerPager->object;
    pager.position = {left, -std::max(0.0f, 1.3f * scale)};
    pager.size = {width, width * BannerAspect};
    // Must be set before Rebuild, which sizes the dots with it.
    _bannerPager->dotScale = scale;
    _bannerPager->Rebuild(pager.size);
    for (auto& page : _bannerPager->Pages()) page->Find("Card")->scale = Vec3{1, 1, 1} * (width / DesignBannerWidth);
    pager.Find("Dots")->position.y = -(pager.size.y / 2 + 18 * scale);
}

void AppsSection::PlaceTiles(const GridPlan& plan, float spacing, float left)
{
    // With wrap the first two rows start at the third column, leaving two by two places to the
    // banner. From the third row on, tiles start at the left again.
    int first = plan.wrap ? 2 : 0, column = first, row = 0;
    for (auto& tile : GamesPage1->Children()) {
        tile->size = {plan.cell, plan.cell};
        tile->position = {left + float(column) * (plan.cell + spacing) + plan.cell / 2, -(plan.cell / 2 + float(row) * (plan.cell + plan.rowGap))};
        if (++column < plan.columns) continue;
        ++row;
        column = row < 2 ? first : 0;
    }
}

/// Larger names take some of the room around them. Those at the sides may stand out a little.
void AppsSection::LayoutTileLabels(const GridPlan& plan, float spacing, float overhang, float spare)
{
    float centre = CaptionCentreFor(plan.cell, plan.rowGap), height = LabelHeightFor(plan.cell, plan.rowGap, spare),
        usual = LabelHeightFor(plan.cell, plan.rowGap, 0);
    // A name at the side may pass its cell by the overhang on both sides, but gets no wider than
    // the names inside.
    float width = std::min(1.2915f * plan.cell, 0.96f * (plan.cell + spacing)), atSide = std::min(width, plan.cell + 2 * overhang);
    float size = std::max(2.0f, std::nearbyint(0.1753f * plan.cell));
    float liftInside = std::min(0.13f * height, 1.2f * std::max(0.0f, plan.rowGap - centre - height / 2));
    float liftBelow = std::min(0.13f * height, 1.2f * std::max(0.0f, std::max(0.0f, spare) - (height - usual) / 2));
    auto& tiles = GamesPage1->Children();
    float leftmost = 1e9f, rightmost = -1e9f, lowest = tiles.back()->position.y;
    for (auto& tile : tiles) leftmost = std::min(leftmost, tile->position.x), rightmost = std::max(rightmost, tile->position.x);
    for (auto& tile : tiles) {
        bool isLarger = IsAmong(boostedTiles, tile->name), isAtSide = tile->position.x <= leftmost + 1 || tile->position.x >= rightmost - 1;
        auto name = tile->Get<Text>("Text");
        name->object->position.y = -centre;
        // Larger names in the lowest row grow into the spare room below the grid, those above only
        // into what the row gap leaves. One unit of tolerance absorbs rounding in the positions.
        float lift = !isLarger ? 0 : tile->position.y <= lowest + 1 ? liftBelow : liftInside;
        name->object->size = {isAtSide || !isLarger ? atSide : width, height + lift};
        name->size = name->maxSize = isLarger ? std::ceil(1.13f * size) : size;
        name->minSize = std::max(1.0f, std::nearbyint(0.55f * size));
    }
}

// ---- the banner's buttons

void AppsSection::ApplyBannerCallToAction()
{
    // AddPage named each page after its app, so the page's name serves as the key for the lookup.
    for (auto& page : _bannerPager->Pages())
        setTextWithID(*page->Get<Text>("Card/Cta/Label"), SpotAdsController::isApplicationInstall(page->name) ? "txt_Play_nowCap" : "Download");
}
