#pragma once
#include "kit/scene/transform.h"
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>

class Texture;
struct Picture;

/// How triangles are coloured: a shader by its name, with values of its own. Copy it to give an object its own values.
struct Material {
    std::string shader;                             // kit/draw/shaders.cpp has their texts
    std::map<std::string, float> numbers;
    std::map<std::string, Color> colors;
    std::shared_ptr<Texture> second;                // for shaders that read two
    bool operator==(const Material&) const = default;
};

/// A corner: its place in units from the object's pivot, its place in the texture, its colour.
struct Vertex {
    Vec3 place;
    float u = 0, v = 0;
    Color color;
    float extra[3] = {};                            // what the shader wants of it; texts: edge sharpness, growth, softness
};

/// Takes down what a component looks like, in its object's own space; the place, alpha, mask and order in the
/// picture are the painter's business.
class Painter {
public:
    virtual ~Painter() = default;
    /// Three indices a triangle. No texture means plain colour, no material the usual one.
    virtual void Mesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                      std::span<const std::uint16_t> triangles, const std::shared_ptr<const Material>& material = {}) = 0;

    /// A packaged picture stretched over a rectangle.
    void Draw(const Picture& picture, Rect where, Color color, const std::shared_ptr<const Material>& material = {});

    /// How many pixels a unit of the object's own space takes on the screen: texts choose their sharpness by it.
    float pixelsPerUnit = 1;
    /// From the object's own space to the world, for parts that move by themselves (bones, particles).
    Transform toWorld;
};
