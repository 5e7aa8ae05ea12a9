#pragma once
#include "kit/draw/shaders.h"
#include "kit/draw/sheet.h"

/// Draws parts of a sheet with as few calls as can be, and without what lies under something opaque. The frame buffer is
/// bound, and cleared there.
class Printer {
public:
    void Print(const Sheet& sheet, const std::vector<Box>& parts, int width, int height, Color ground);
    void Forget() { cornersBuffer = trianglesBuffer = layout = behind = 0; }

private:
    /// What is to be drawn of a piece.
    struct Strip { const Sheet::Piece* piece; size_t first, count; };
    /// Strips that one call draws.
    struct Batch { const Sheet::Piece* like; Box box, part; std::vector<Strip> strips; size_t veil = 0; };

    void Look(const Sheet& sheet, Box part);
    bool AddVisible(const Sheet& sheet, const Sheet::Piece& piece, const std::uint32_t* quad, Box part);
    void Gather(Box part);
    bool AreUprightPictures(const Batch& batch) const;
    static Box Opening(const Sheet& sheet, const Batch& batch);
    void AddVeil(const Sheet& sheet, Batch& batch);
    void Draw(const Sheet& sheet, const Batch& batch, size_t first, size_t count, int width, int height);
    void Prepare();

    std::vector<char> covered;                      // which tiles of the part something opaque covers
    std::vector<size_t> newlyCovered;
    struct Seen { float left, right, bottom, top; };
    std::vector<Seen> seen;                         // of the rectangle that is looked at, in as few parts as can be
    int tile = 64;                                  // pixels
    int tileLeft = 0, tileBottom = 0, tilesWide = 0, tilesHigh = 0;
    std::vector<Strip> strips;
    std::vector<Batch> batches;
    std::vector<Sheet::Corner> corners;             // those of the sheet, and of what was cut
    std::vector<std::uint32_t> triangles, order;
    std::vector<Shaders::MaskPlace> masks;
    unsigned cornersBuffer = 0, trianglesBuffer = 0, layout = 0;
    unsigned behind = 0;                            // a copy of what lies behind something that fades as one
};
