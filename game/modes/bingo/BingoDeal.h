#pragma once
#include <array>
#include <vector>

/// The 25 numbers of a board, row by row, and what the bird calls. One line is chosen in advance, and all its numbers are
/// called. Where numbers are only spoken up to 20, the bird calls small ones as far as there are any.
struct BingoDeal {
    using Line = std::array<int, 5>;                        // five places on the board

    std::array<int, 25> numbers{};
    std::vector<int> calls;

    static BingoDeal New(bool smallNumbers);
    /// All that win: rows, columns, both diagonals.
    static const std::array<Line, 12>& Lines();
};
