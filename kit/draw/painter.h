#pragma once
#include "kit/scene/transform.h"
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

class Texture;
struct Picture;

/// How triangles are coloured: a shader by its name, with values of its own.
struct Material {
    std::string shader;                             // kit/draw/shaders.cpp has their texts
    std::map<std::string, float> numbers;           // "speed" moves its waves, in radians a second
    std::map<std::string, Color> colors;

    float Phase() const;                            // of its waves, now
    bool operator==(const Material&) const = default;
};

/// A corner: its place in units from the object's pivot, its place in the texture, its colour.
struct Vertex {
    Vec3 place;
    float u = 0, v = 0;
    Color color;
    float extra[3] = {};                            // pictures: where on the whole, from 0 to 1; texts: edge sharpness, growth, softness
};

/// Triangles in the making.
struct MeshBuilder {
    std::vector<Vertex> corners;
    std::vector<std::uint16_t> triangles;           // three indices each

    void Clear() { corners.clear(), triangles.clear(); }
    /// Four corners, from the lower left one against the clock.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    /// A picture stretched over a rectangle, or a part of it, in fractions of the whole.
    void AddPicture(const Picture& picture, Rect where, Color color, Rect part = {0, 0, 1, 1});
    /// A picture that was added alone fades out at its edges, over so much on both sides of them.
    void SoftenEdges(float x, float y);
    /// A line through points, with round corners and ends; a single point is a dot. Its edge is so soft.
    void AddLine(std::span<const Vec3> points, float width, Color color, float softness);
};

/// Takes down what a component looks like, in its object's own space; the place, alpha, mask and order in the
/// picture are the painter's business.
class Painter {
public:
    virtual ~Painter() = default;
    /// Three indices a triangle. No texture means plain colour, no material the usual one; else it must stay until the
    /// frame is drawn, as a component's own does.
    virtual void Mesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                      std::span<const std::uint16_t> triangles, const Material* material = nullptr) = 0;
    void Mesh(const std::shared_ptr<Texture>& texture, const MeshBuilder& mesh, const Material* material = nullptr)
    {
        Mesh(texture, std::span(mesh.corners), std::span(mesh.triangles), material);
    }

    /// A packaged picture stretched over a rectangle.
    void Draw(const Picture& picture, Rect where, Color color, const Material* material = nullptr);

    /// For meshes whose triangles lie over each other: when they fade, none shines through another.
    bool fadesAsOne = false;
    /// How many pixels a unit of the object's own space takes on the screen: texts choose their sharpness by it.
    float pixelsPerUnit = 1;
    /// From the object's own space to the world, for parts that move by themselves (bones, particles).
    Transform toWorld;
};
