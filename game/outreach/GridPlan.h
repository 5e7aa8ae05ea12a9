#pragma once
#include <vector>

/// How signs of apps fill a page: in a grid, with a banner to its left or over its first two by two places. Lengths are in units.
struct GridPlan {
    bool wrap = false;                                      // the banner lies over the grid
    int columns = 0, rows = 0, lastRow = 0;                 // places taken in the last row
    float cell = 0, rowGap = 0;                             // of a sign; its name stands in the gap
    float bannerWidth = 0;
    bool valid = false;                                     // all of it fits

    /// The best one for so many signs.
    static GridPlan Find(int tiles, float width, float height, float scale, float largestCell);
    static GridPlan Build(bool wrap, int columns, int tiles, float width, float height, float scale, float largestCell);
    static bool IsBetter(const GridPlan& best, const GridPlan& candidate);

    /// What is left beside the banner.
    static float RoomFor(bool wrap, float width, float scale);
};

// Names below signs, for a cell and the gap below it.
float CaptionCentreFor(float cell, float rowGap);           // so far below the sign
float LabelHeightFor(float cell, float rowGap, float spare);
float DeepestExtentFor(float cell, int rows, float rowGap); // from the top of the grid to the end of the last name

// The page for which all lengths were drawn. Narrower ones are scaled.
inline constexpr float DesignRefWidth = 1386.67f, DesignBannerLeft = 16, DesignBannerGap = 21.7f, DesignBannerWidth = 430.8f, DesignGridRight = 27.9f,
                       DesignGridTopInset = 4.2f, BannerAspect = 0.9218107f, CellSpacingRatio = 0.4419f;
