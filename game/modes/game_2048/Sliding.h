#pragma once
#include <array>

/// What a push does to one line of four, whose first place is the edge that all slide to.
struct Slide {
    std::array<int, 4> values{};                            // afterwards
    std::array<int, 4> to{-1, -1, -1, -1};                  // where each tile goes; two that merge go to one place
    bool merges = false, changes = false;
};
Slide Push(const std::array<int, 4>& line);
