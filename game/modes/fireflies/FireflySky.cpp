#include "game/modes/fireflies/FireflySky.h"
#include "kit/ui/canvas.h"

REGISTER(FireflySky)

static constexpr int attempts = 100;

void FireflySky::PrepareSkyPositions(int count, int night)
{
    planned.clear();
    RandomSource random(std::uint64_t(count * 131 + night * 9973));
    for (int index = 0; index < count; ++index) {
        std::optional<Vec3> place;
        for (int i = 0; i < attempts && !place; ++i) {
            Vec3 candidate{random.Fraction(0, 1), random.Fraction(0, 1)};
            if (IsFarEnoughFromExisting(candidate)) place = candidate;
        }
        if (!place) place = TryPlaceGridSkyPosition(index, count);
        if (!place) place = Vec3{(float(index % 5) + 0.5f) / 5, 1 - (float(index / 5 % 2) + 0.5f) / 2};
        planned.push_back(*place);
    }
}

bool FireflySky::IsFarEnoughFromExisting(Vec3 place) const
{
    return std::ranges::all_of(planned, [&](Vec3 other) { return IsApart(place, other); });
}

/// A loose grid, for when chance finds no more room.
std::optional<Vec3> FireflySky::TryPlaceGridSkyPosition(int index, int count) const
{
    Vec3 sky = object->FullSize();
    int columns = std::max(1, int(std::ceil(std::sqrt(sky.x / sky.y * float(count))))), rows = (count + columns - 1) / columns;
    for (int i = 0; i < columns * rows; ++i) {
        float sway = float(index + i);
        Vec3 place{(float(i % columns) + 0.5f) / float(columns) + 0.12f * std::sin(1.91f * sway),
                   1 - (float(i / columns) + 0.5f) / float(rows) + 0.12f * std::cos(2.37f * sway)};
        place = {std::clamp(place.x, 0.0f, 1.0f), std::clamp(place.y, 0.0f, 1.0f)};
        if (IsFarEnoughFromExisting(place)) return place;
    }
    return {};
}

Vec3 FireflySky::FindFreeSkyPosition(int index, const std::vector<Ref<FireflyController>>& fireflies) const
{
    auto isFree = [&](Vec3 place) {
        return std::ranges::all_of(fireflies, [&](auto& other) { return !other->IsInSky() || IsApart(place, other->SkyPosition); });
    };
    Vec3 wish = planned[size_t(index)], place = wish;
    for (int i = 0; i < attempts && !isFree(place); ++i) place = {Random(0.0f, 1.0f), Random(0.0f, 1.0f)};
    return isFree(place) ? place : wish;
}

float FireflySky::Outside() const
{
    return std::max(object->FullSize().x / 2 + 200, Canvas::ScreenOf(*object).FullSize().x / 2 + 120);
}
