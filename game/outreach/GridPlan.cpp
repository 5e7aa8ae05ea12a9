/*
 * Chooses how many columns a grid of tiles gets and whether the banner covers its first places.
 * Find tries each allowed combination, Build computes the largest cell that fits both width and
 * height, and IsBetter compares the result with the best so far. The caption functions use the
 * same proportions, so names fit the gaps that were planned for them.
 */
#include "game/outreach/GridPlan.h"
#include <algorithm>
#include <cmath>
#include <limits>

// All in parts of a cell.
static constexpr float rowSpacing = 0.3995f, labelHeight = 0.2952f, leastSpread = 0.3f, mostRowSpacing = 0.75f;

static float ContentHeightFor(float cell, int rows, float rowGap)
{
    // Below the last row, half a gap and half a label are counted, as a name is centred in the gap
    // under its sign.
    return float(rows) * cell + float(rows - 1) * rowGap + 0.5f * rowGap + 0.5f * labelHeight * cell;
}

/// Rows move apart where much room would stay below them.
static float StretchRowGap(float cell, int rows, float rowGap, float height)
{
    if (rows < 2 || height - ContentHeightFor(cell, rows, rowGap) <= 0.1f * height) return rowGap;
    // This solves ContentHeightFor for the gap that fills the height. Two rows of 100 in a height
    // of 400 give (400 - 200 - 14.76) / 1.5 = 123.5, which is then held to 75.
    float full = (height - float(rows) * cell - 0.5f * labelHeight * cell) / (float(rows) - 0.5f);
    return full < rowGap ? rowGap : std::min(full, mostRowSpacing * cell);
}

float CaptionCentreFor(float cell, float rowGap) { return 0.5f * std::min(rowSpacing * cell, rowGap); }

float LabelHeightFor(float cell, float rowGap, float spare)
{
    // A label takes at most 86% of the gap it is centred in, so names don't touch the next row.
    float most = 0.86f * 2 * CaptionCentreFor(cell, rowGap), usual = std::min(labelHeight * cell, most);
    return std::max(usual, std::min(most, usual + 1.8f * std::max(0.0f, spare)));
}

float DeepestExtentFor(float cell, int rows, float rowGap)
{
    return float(rows) * cell + float(rows - 1) * rowGap + CaptionCentreFor(cell, rowGap) + 0.5f * LabelHeightFor(cell, rowGap, 0);
}

float GridPlan::RoomFor(bool wrap, float width, float scale)
{
    return width - (DesignBannerLeft + DesignGridRight + (wrap ? 0 : DesignBannerGap + DesignBannerWidth)) * scale;
}

GridPlan GridPlan::Build(bool wrap, int columns, int tiles, float width, float height, float scale, float largestCell)
{
    GridPlan plan{.wrap = wrap, .columns = columns};
    int places = tiles + (wrap ? 4 : 0);                                    // the banner takes four
    // Rounds up: 15 tiles and the banner's four make 19 places, which in six columns need four
    // rows, with one place taken in the last.
    plan.rows = (places + columns - 1) / columns;
    plan.lastRow = places - columns * (plan.rows - 1);
    float room = RoomFor(wrap, width, scale);
    if ((wrap && (columns < 3 || plan.rows < 2)) || room <= 1) return plan;

    bool isBounded = largestCell < std::numeric_limits<float>::max();
    float spread = isBounded ? leastSpread : CellSpacingRatio;
    // The first divisor is the content height counted in cells, so a cell of that size fills the
    // height; the second does the same for the width.
    plan.cell = std::min({height / (float(plan.rows) + rowSpacing * float(plan.rows - 1) + 0.5f * (labelHeight + rowSpacing)),
                          room / (float(columns) + spread * float(columns - 1)), largestCell});
    if (plan.cell < 1) return plan;
    plan.rowGap = rowSpacing * plan.cell;
    if (!isBounded) plan.rowGap = StretchRowGap(plan.cell, plan.rows, plan.rowGap, height);
    plan.bannerWidth = wrap ? (2 + CellSpacingRatio) * plan.cell : DesignBannerWidth * scale;
    // Half a unit of tolerance keeps rounding from rejecting a plan that fills the height exactly.
    plan.valid = ContentHeightFor(plan.cell, plan.rows, plan.rowGap) <= height + 0.5f;
    return plan;
}

/// Large signs first, then close rows, then a large banner.
bool GridPlan::IsBetter(const GridPlan& best, const GridPlan& candidate)
{
    if (!best.valid) return true;
    // Cells within about 5% count as equal: against 100, a cell of 106 wins at once, while 104
    // leaves the choice to the later tests.
    if (candidate.cell > 1.05f * best.cell) return true;
    if (candidate.cell < 0.95f * best.cell) return false;
    float gap = candidate.rowGap / candidate.cell, bestGap = best.rowGap / best.cell;
    if (std::abs(gap - bestGap) > 0.05f) return gap < bestGap;
    // The wrapped plan is preferred unless its banner is narrower than 85% of the other one.
    if (candidate.wrap != best.wrap)
        return candidate.wrap ? candidate.bannerWidth >= 0.85f * best.bannerWidth : 0.85f * candidate.bannerWidth > best.bannerWidth;
    float full = float(candidate.lastRow) / float(candidate.columns), bestFull = float(best.lastRow) / float(best.columns);
    if (std::abs(full - bestFull) > 0.1f) return full > bestFull;
    return candidate.bannerWidth > best.bannerWidth;
}

GridPlan GridPlan::Find(int tiles, float width, float height, float scale, float largestCell)
{
    GridPlan best;
    for (int columns = 6; columns >= 3; --columns)
        for (bool wrap : {false, true}) {
            if (wrap && columns < 4) continue;
            auto plan = Build(wrap, columns, tiles, width, height, scale, largestCell);
            if (plan.valid && IsBetter(best, plan)) best = plan;
        }
    // If nothing fits, this is still the default plan with valid false, so callers must check it
    // before using the sizes.
    return best;
}
