/*
 * Turns a row of points into a mesh with round ends and corners. AddLine walks along the points
 * and lays down cross-sections, each joined to the one before by three strips: soft edge, body,
 * soft edge. Line::Paint rebuilds this mesh at each call, in a buffer that all lines share.
 */
#include "kit/draw/line.h"
#include "kit/kit.h"

REGISTER(Line)

void Line::Paint(Painter& painter)
{
    static MeshBuilder mesh;
    mesh.Clear();
    mesh.AddLine(points, width, color, 1 / painter.pixelsPerUnit);
    painter.Mesh({}, mesh);
}

static float Cross(Vec3 a, Vec3 b) { return a.x * b.y - a.y * b.x; }
static Vec3 Left(Vec3 way) { return {-way.y, way.x}; }

/// A strip of cross-sections, each with four corners: the soft edge, the line's left, its right, the soft edge.
void MeshBuilder::AddLine(std::span<const Vec3> points, float width, Color color, float softness)
{
    // Width 10 and softness 1 give 4.5 and 5.5, so the fade is centred on the true edge at 5.
    float full = std::max(0.0f, (width - softness) / 2), soft = full + softness;
    Color clear = color;
    clear.a = 0;
    bool isFirst = true;
    auto section = [&](Vec3 middle, Vec3 left, Vec3 right) {        // as parts of the half width
        auto first = corners.size();
        // Indices have 16 bits; beyond this the rest of the line is left out.
        if (first > 65000) return;
        for (auto [side, reach, tint] : {std::tuple{left, soft, clear}, {left, full, color}, {right, full, color}, {right, soft, clear}})
            corners.push_back({middle + side * reach, 0, 0, tint});
        if (!std::exchange(isFirst, false))
            for (size_t strip = 0; strip < 3; ++strip)
                for (size_t corner : {first - 4, first - 3, first, first, first - 3, first + 1}) triangles.push_back(std::uint16_t(corner + strip));
    };
    constexpr float quarter = 3.14159265f / 2;
    constexpr int steps = 8;
    auto end = [&](Vec3 at, Vec3 way, bool isLast) {
        // Nine sections around one point make a half circle: the first end opens from its tip to
        // full width, the last closes in reverse.
        for (int i = 0; i <= steps; ++i) {
            float angle = quarter * float(isLast ? steps - i : i) / steps;
            Vec3 along = way * (isLast ? std::cos(angle) : -std::cos(angle)), across = Left(way) * std::sin(angle);
            section(at, along + across, along - across);
        }
    };

    Vec3 last, way{1, 0};                           // the way that led here
    bool hasBegun = false;
    for (size_t i = 0; i < points.size(); ++i) {
        if (i == 0) { last = points[0]; continue; }
        Vec3 step = points[i] - last;
        // The last point stays where it was, so many tiny steps add up until they count.
        if (step.Length() < 0.01f) continue;
        Vec3 next = step * (1 / step.Length());
        if (!std::exchange(hasBegun, true)) end(last, next, false);
        else {
            float turn = std::atan2(Cross(way, next), way.x * next.x + way.y * next.y);
            // The outer side goes round in steps of at most 0.25 radians: a right angle, 1.57,
            // gets 7 parts.
            int parts = 1 + int(std::abs(turn) / 0.25f);
            Vec3 middle = way + next, inner = Left(way);
            // The inner side stays at one point where the edges meet, 1.41 half widths away for a
            // right angle and never more than 2.
            if (middle.Length() > 0.01f) inner = Left(middle * (1 / middle.Length())) * std::min(2.0f, 1 / std::cos(turn / 2));
            for (int part = 0; part <= parts; ++part) {
                float angle = turn * float(part) / float(parts), x = std::cos(angle), y = std::sin(angle);
                Vec3 outer = Left({way.x * x - way.y * y, way.x * y + way.y * x});
                section(last, turn > 0 ? inner : outer, (turn > 0 ? outer : inner) * -1);
            }
        }
        last = points[i], way = next;
    }
    if (points.empty()) return;
    // No step was long enough: both ends at one place make a dot.
    if (!hasBegun) end(last, way, false);
    end(last, way, true);
}
