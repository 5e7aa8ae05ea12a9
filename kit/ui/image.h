#pragma once
#include "kit/draw/painter.h"
#include "kit/ui/painted.h"

/// A packaged picture on the object's rectangle; without a picture, the plain rectangle in its colour.
class Image : public Painted {
public:
    enum class Kind { Simple, Sliced, Tiled, Filled };
    enum class Fill { Right, Left, Up, Down, Clockwise, Anticlockwise };       // the way in which it grows

    Sprite sprite;
    Kind kind = Kind::Simple;
    bool keepsAspect = false;                       // as large as the rectangle allows
    float amount = 1;                               // how much of a filled one shows
    Fill fill = Fill::Right;
    float start = 90;                               // degrees at which a circle begins; 90 is the top
    float pieceScale = 1;                           // of tiles, and of the rim of a sliced one
    Material material;                              // <Image sprite="juice" shader="wave" numbers="level 0.4; waves 2"/>

    /// Gives its object the size of the picture.
    void SetNativeSize();

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override;

private:
    void AddSlices(const Picture& picture, Rect area) const;
    void AddTiles(const Picture& picture, Rect area) const;
    void AddFilled(const Picture& picture, Rect area) const;
    void AddSector(const Picture& picture, Rect area, float sweep) const;
};
constexpr auto Names(Image::Kind) { return std::array{"simple", "sliced", "tiled", "filled"}; }
constexpr auto Names(Image::Fill) { return std::array{"right", "left", "up", "down", "clockwise", "anticlockwise"}; }
