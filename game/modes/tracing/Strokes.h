#pragma once
#include "kit/scene/values.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A stroke of a digit as a child writes it. Places count from the middle of the digit's picture, a unit a pixel, y up.
struct Stroke {
    struct Zone { Vec3 middle; float reach; };              // where the lines are close to each other

    Vec3 start, end;
    bool isTap = false;                                     // a dot: one touch writes it
    float reach = 90;                                       // how far about it a finger uncovers the digit
    std::vector<Zone> zones;
    std::vector<Vec3> path;                                 // from start to end, a point every two units
    std::vector<Vec3> dots;                                 // that show the way

    float ReachAt(Vec3 place) const;
};

struct DigitLayout {
    std::vector<Stroke> strokes;                            // in the order of writing
    std::optional<float> reach;                             // for the strokes of the whole number that name none
};

/// Reads the layout that lies beside a digit's picture. None when it is damaged, or when a stroke lacks its way.
std::optional<DigitLayout> ReadLayout(std::string_view json, std::optional<float> reachOfNumber = {});
