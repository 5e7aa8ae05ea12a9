#pragma once
#include "game/modes/fireflies/FireflyController.h"

/// The part of the sky in which fireflies rest. Their places are fractions of it: in a window of another size they stay as well spread.
class FireflySky : public Component {
public:
    static constexpr float minSeparation = 110;

    /// The same number in the same night always lies alike.
    void PrepareSkyPositions(int count, int night);
    /// As planned, unless somebody is there.
    Vec3 FindFreeSkyPosition(int index, const std::vector<Ref<FireflyController>>& fireflies) const;
    /// So far from its middle nobody is seen.
    float Outside() const;

private:
    bool IsApart(Vec3 one, Vec3 other) const { return ((one - other) * object->FullSize()).Length() >= minSeparation; }
    bool IsFarEnoughFromExisting(Vec3 place) const;
    std::optional<Vec3> TryPlaceGridSkyPosition(int index, int count) const;

    std::vector<Vec3> planned;
};
