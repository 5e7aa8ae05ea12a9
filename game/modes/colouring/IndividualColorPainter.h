#pragma once
#include "kit/draw/pixels.h"
#include "kit/kit.h"

/// One thing of a picture: a cloud, a fish, a digit. Its white regions take paint, each for itself, and its lines lie over it.
/// It stands on small tiles: only those that a brush touches are drawn anew.
class IndividualColorPainter : public Component {
public:
    static constexpr int brushSize = 15, onLine = -1;       // its radius in pixels

    /// Red numbers the regions, green is how much a line covers.
    void Show(Pixels drawn);
    /// 0 where the thing is not.
    int RegionAt(Vec3 world) const;
    void Paint(Vec3 world, int region, const Pixels& pattern);

private:
    struct Tile { int x, y; Sprite sprite; };

    Vec3 Pixel(Vec3 world) const;
    Sprite AddPicture(const char* name, Pixels pixels, int x, int y);

    Pixels map, paint;
    std::vector<Tile> tiles;
};
