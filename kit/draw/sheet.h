#pragma once
#include "kit/draw/order.h"
#include "kit/draw/painter.h"

/// A rectangle of whole pixels.
struct Box {
    int left = 0, bottom = 0, right = 0, top = 0;

    bool IsEmpty() const { return left >= right || bottom >= top; }
    long Area() const { return IsEmpty() ? 0 : long(right - left) * (top - bottom); }
    bool Touches(const Box& o) const { return left < o.right && o.left < right && bottom < o.top && o.bottom < top; }
    Box With(const Box& o) const;
    Box Within(const Box& o) const;
    bool operator==(const Box&) const = default;
};

/// All triangles of one picture, in pixels, taken down from the components that show.
class Sheet : public Painter {
public:
    struct Corner { float x, y, u, v; std::uint32_t color; float extra[3]; };
    struct Piece {
        const void* whose;                          // the component that painted it
        std::shared_ptr<Texture> texture;
        const Material* material;
        int cut;
        std::uint32_t firstIndex, indices, firstCorner, corners;
        Box box;
        std::uint64_t ground;                       // all that its look depends on but for the corners
        std::uint64_t look;                         // equal looks draw equal pixels
        std::uint64_t trueLook;                     // the same, unless it was left as it was
        bool isPlain;                               // white and opaque: the texture as it is
        float fade = 1;                             // of all as one: its triangles are opaque, and what lies behind shines through
        int rests = 0;                              // for so many pictures
    };

    std::vector<Piece> pieces;
    std::vector<Corner> corners;
    std::vector<std::uint32_t> triangles;
    std::vector<Cut> cuts;

    /// Where the world lies on the picture: its origin and the pixels a unit.
    void Take(const DrawingOrder& order, Vec3 origin, float scale, Box view);
    using Painter::Mesh;
    void Mesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles,
              const Material* material) override;

    /// What of the picture has changed since the one before, in a few boxes. What has moved by no more than `unseen`, in pixels,
    /// is left as it was until it is more, or until it rests: then it is drawn where it is, as sharp as it can be. For this picture
    /// so is what has moved by less than `slow` and touches nothing faster.
    std::vector<Box> ChangesSince(const Sheet& before, float unseen = 0, float slow = 0);

    Vec3 ToPixel(Vec3 place) const { return {origin.x + place.x * scale, origin.y + place.y * scale}; }
    /// The pixels to which a cut lets anything through.
    Box Opening(int cut) const;
    /// The innermost one at or around a cut that is more than a rectangle along the edges of the screen; -1 is none.
    int Shaped(int cut) const;

private:
    /// A piece that is new, gone or looks different, and how far its corners have moved.
    struct Change {
        Piece* now;
        const Piece* then;
        float way;
        bool HangsOn(const Change& other) const;
    };
    std::vector<Change> Compare(const Sheet& before);
    float Way(const Piece& piece, const Piece& was, const Sheet& before) const;

    Vec3 origin;
    float scale = 1;
    Box view;
    const DrawingOrder* order = nullptr;            // while it is taken down
    const Sight* sight = nullptr;
};
