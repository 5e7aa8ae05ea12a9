#include "game/modes/maze_hunt/MazeTrail.h"
#include "kit/draw/painter.h"
#include "kit/files/pack.h"

REGISTER(MazeTrail)

void MazeTrail::Bind(Binder& b)
{
    Painted::Bind(b);
    b("coreWidth", coreWidth)("glowWidth", glowWidth)("coreColor", coreColor)("glowColor", glowColor)
     ("minPointDistance", minPointDistance)("maxPoints", maxPoints)("holdAfterRelease", holdAfterRelease)
     ("fadeDuration", fadeDuration)("lineSprite", lineSprite)("lineWidth", lineWidth)("lineTileLength", lineTileLength)
     ("lineTint", lineTint);
}

void MazeTrail::Clear()
{
    points.clear();
    stroking = false;
    fadeT = 1;
}

void MazeTrail::BeginStroke(Vec3 start)
{
    Clear();
    stroking = true;
    points = {start};
}

void MazeTrail::AddPoint(Vec3 point)
{
    if (!stroking || (point - points.back()).Length() < minPointDistance) return;
    points.push_back(point);
    if (int(points.size()) > maxPoints) points.pop_front();
}

void MazeTrail::Draw(const std::vector<Vec3>& way)
{
    Clear();
    if (way.size() < 2) return;
    BeginStroke(way.front());
    for (Vec3 point : way) AddPoint(point);
}

void MazeTrail::EndStroke()
{
    if (!std::exchange(stroking, false)) return;
    fadesFrom = Clock::RealNow() + holdAfterRelease, fadeSeconds = fadeDuration;
}

void MazeTrail::FadeOutForGoal(float seconds)
{
    if (points.empty()) return;
    stroking = false;
    fadesFrom = Clock::RealNow(), fadeSeconds = std::max(seconds, 0.01f);
}

void MazeTrail::EachFrame()
{
    if (stroking || points.empty() || Clock::RealNow() < fadesFrom) return;
    fadeT = 1 - float(Clock::RealNow() - fadesFrom) / fadeSeconds;
    if (fadeT <= 0) Clear();
}

void MazeTrail::Paint(Painter& painter)
{
    if (points.size() < 2) return;
    auto faded = [this](Color colour) { return colour.a *= fadeT, colour; };
    if (lineSprite.picture) return PaintPictures(painter, faded(lineTint));
    static MeshBuilder mesh;
    mesh.Clear();
    std::vector<Vec3> way(points.begin(), points.end());
    mesh.AddLine(way, glowWidth, faded(glowColor), 1 / painter.pixelsPerUnit);
    mesh.AddLine(way, coreWidth, faded(coreColor), 1 / painter.pixelsPerUnit);
    painter.Mesh({}, mesh);
}

/// Pictures lie in atlases, so the ribbon is cut wherever the next one begins.
void MazeTrail::PaintPictures(Painter& painter, Color tint) const
{
    static MeshBuilder mesh;
    mesh.Clear();
    auto& picture = *lineSprite.picture;
    auto direction = [this](size_t from, size_t to) { Vec3 step = points[to] - points[from]; return step * (1 / step.Length()); };
    auto side = [&](size_t i) {
        Vec3 way = direction(i ? i - 1 : 0, i ? i : 1);
        if (i && i + 1 < points.size())
            if (Vec3 both = way + direction(i, i + 1); both.Length() > 0.01f) way = both * (1 / both.Length());
        return Vec3{-way.y, way.x} * (lineWidth / 2);
    };
    float tile = lineTileLength > 0 ? lineTileLength : std::max(1.0f, lineWidth * picture.size.x / picture.size.y), used = 0;
    for (size_t i = 1; i < points.size(); ++i) {
        Vec3 from = points[i - 1], way = points[i] - from, left = side(i - 1), turn = side(i) - left;
        float length = way.Length();
        for (float at = 0, part; at < length - 0.01f; at += part) {
            part = std::min(length - at, tile - used);
            auto corner = [&](float along, float across, float share) {
                float u = picture.uv.x + picture.uv.width * share / tile, v = picture.uv.y + (across > 0 ? picture.uv.height : 0);
                return Vertex{from + way * (along / length) + (left + turn * (along / length)) * across, u, v, tint};
            };
            mesh.AddQuad(corner(at, -1, used), corner(at + part, -1, used + part), corner(at + part, 1, used + part), corner(at, 1, used));
            used = used + part > tile - 0.01f ? 0 : used + part;
        }
    }
    painter.Mesh(picture.texture, mesh);
}
