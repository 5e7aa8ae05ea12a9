#include "game/modes/fishing/SeaEffects.h"

REGISTER(SeaSurfaceWave)
REGISTER(SeaRide)
REGISTER(WaterWobble)
REGISTER(SeaPlantSway)
REGISTER(UnderwaterLook)

static constexpr float pi = 3.1415927f, degree = 180 / pi;

static float Part(float from, float to, float at) { return from == to ? 0 : std::clamp((at - from) / (to - from), 0.0f, 1.0f); }

static Color Mix(Color a, Color b, float share)
{
    auto mix = [&](float from, float to) { return from + (to - from) * share; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

// ---- the swell

static constexpr float amplitude = 2.6f, length1 = 450, period1 = 3.2f, length2 = 250, period2 = 2.1f, share2 = 0.35f;
static float Angle1(float x, float time) { return 2 * pi * (x / length1 + time / period1); }
static float Angle2(float x, float time) { return 1.7f + 2 * pi * (x / length2 + time / period2); }

float SeaSwell::Height(float x, float time)
{
    return (std::sin(Angle1(x, time)) + share2 * std::sin(Angle2(x, time))) * amplitude / (1 + share2);
}

float SeaSwell::Slope(float x, float time)
{
    return 2 * pi * (std::cos(Angle1(x, time)) / length1 + share2 * std::cos(Angle2(x, time)) / length2) * amplitude / (1 + share2);
}

// ---- the surface

static Vertex Between(const Vertex& a, const Vertex& b, float share)
{
    Vertex v{a.place + (b.place - a.place) * share, a.u + (b.u - a.u) * share, a.v + (b.v - a.v) * share, Mix(a.color, b.color, share)};
    for (int i = 0; i < 3; ++i) v.extra[i] = a.extra[i] + (b.extra[i] - a.extra[i]) * share;
    return v;
}

/// Rectangles are cut into columns, so that they can bend.
void SeaSurfaceWave::Change(MeshBuilder& mesh)
{
    if (!sea || mesh.corners.empty()) return;
    const float now = float(Clock::Now()), ground = sea->Area().y;
    const auto toSea = sea->ToWorld().Inverse() * object->ToWorld(), back = toSea.Inverse();
    auto lifted = [&](Vertex corner) {
        Vec3 place = toSea * corner.place;
        float share = std::clamp((horizon - (place.y - ground)) / std::max(1.0f, horizon - fullBelow), 0.0f, 1.0f);
        corner.place = back * (place + Vec3{0, SeaSwell::Height(place.x, now) * share});
        return corner;
    };
    if (mesh.corners.size() % 4) {
        for (auto& corner : mesh.corners) corner = lifted(corner);
        return;
    }
    const auto quads = std::move(mesh.corners);
    mesh.Clear();
    for (size_t i = 0; i < quads.size(); i += 4) {
        const auto *quad = &quads[i];                       // from the lower left against the clock
        int columns = int(std::clamp(std::ceil(std::abs(quad[1].place.x - quad[0].place.x) / std::max(2.0f, columnWidth)), 1.0f, 256.0f));
        auto first = std::uint16_t(mesh.corners.size());
        for (int slice = 0; slice <= columns; ++slice) {
            float share = float(slice) / float(columns);
            mesh.corners.push_back(lifted(Between(quad[0], quad[1], share)));
            mesh.corners.push_back(lifted(Between(quad[3], quad[2], share)));
        }
        for (int column = 0; column < columns; ++column)
            for (int corner : {0, 2, 3, 3, 1, 0}) mesh.triangles.push_back(std::uint16_t(first + 2 * column + corner));
    }
}

// ---- what swims on it. Only the change since the last frame is added, so that other motion still shows

void SeaRide::BeforeDrawing()
{
    if (!sea) return;
    const float now = float(Clock::Now()), x = (sea->ToWorld().Inverse() * (probe ? probe : object)->WorldPosition()).x;
    float lift = SeaSwell::Height(x, now) * bobScale;
    if (auto* parent = object->Parent()) lift = parent->ToWorld().Inverse().Direction(sea->ToWorld().Direction({0, lift})).y;
    Apply(lift, std::atan(SeaSwell::Slope(x, now)) * degree * rollScale);
}

void SeaRide::Apply(float lift, float roll)
{
    object->position.y += lift - std::exchange(lastY, lift);
    object->rotation.z += roll - std::exchange(lastRoll, roll);
}

void WaterWobble::BeforeDrawing()
{
    const float angle = (phase + float(Clock::Now()) / std::max(period, 0.1f)) * pi;
    Apply(bob * (std::sin(2 * angle) + 0.25f * std::sin(4 * angle + 0.6f)), 1 + stretchX * std::cos(2 * angle), 1 + stretchY * std::cos(2 * angle),
          roll * std::cos(2 * angle));
}

void WaterWobble::Apply(float lift, float wide, float high, float turn)
{
    object->position.y += lift - std::exchange(lastY, lift);
    object->scale.x *= wide / std::exchange(lastSx, wide);
    object->scale.y *= high / std::exchange(lastSy, high);
    object->rotation.z += turn - std::exchange(lastRoll, turn);
}

void SeaPlantSway::WhenEnabled()
{
    phase = Random(0.0f, 1.0f) * 2 * pi;
    speed = 2 * pi / (period * Random(0.85f, 1.15f));
}

void SeaPlantSway::EachFrame()
{
    const float angle = phase + float(Clock::Now()) * speed;
    object->rotation = {0, 0, std::sin(angle) * degrees};
    object->scale = {1, 1 + 0.015f * std::sin(2 * angle), 1};
}

// ---- the colour of the depth

void UnderwaterLook::BeforeDrawing()
{
    if (!sea) return;
    for (auto& child : object->Children())
        if (!child->Get<UnderwaterTint>() && child->FindFirst<Image>(Among::All)) child->Add<UnderwaterTint>().look = this;
}

Color UnderwaterLook::TintAt(Vec3 world) const
{
    const float height = (sea->ToWorld().Inverse() * world).y - sea->Area().y;
    return Mix(Mix(deep, shallow, Part(floor, surface, height)), {}, Part(surface - edge / 2, surface + edge / 2, height));
}

void UnderwaterTint::AtFirstFrame()
{
    for (auto& image : object->FindAll<Image>(Among::All)) parts.emplace_back(image, image->color);
}

void UnderwaterTint::BeforeDrawing()
{
    if (!look || !look->sea) return;
    const Color tint = look->TintAt(object->WorldPosition());
    for (auto& [part, own] : parts)
        if (part) part->color = {own.r * tint.r, own.g * tint.g, own.b * tint.b, part->color.a};
}
