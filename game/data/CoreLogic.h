#pragma once
#include <array>
#include <ctime>
#include <functional>
#include <string>
#include <vector>

// Rules of some games and gates that need no screen. Chance comes from the caller: a function that draws a whole number
// from the first bound up to, but not including, the second.
using RandomRange = std::function<int(int from, int below)>;

/// A whole number with nothing but blanks about it; for all else there is another.
int TryParseInt(const std::string& text, int otherwise = 0);

namespace BingoBoard {
std::vector<std::string> GenerateAvailableNumbers();                // "1" to "50"
/// So many different ones of the pool, in the order in which they were drawn; all of them when it holds fewer.
std::vector<std::string> SelectUnique(std::vector<std::string> pool, int count, const RandomRange& randomRange);
}

namespace Game2048Grid {
using Grid = std::array<std::array<int, 4>, 4>;                     // by row, then column; 0 is empty
bool HasEmptyCell(const Grid& grid);
bool HasAnyMergeAvailable(const Grid& grid);
bool IsGameOver(const Grid& grid);
}

namespace CollectibleReset {
/// Whole hours count. A clock that was set back never resets.
bool ShouldReset(std::time_t lastOpened, std::time_t now, int resetHours);
}

enum class GateChallengeKind { FourDigitCode = 1, Add, Subtract, Multiply };

/// The question that keeps children out of the parents' area.
struct GateChallenge {
    std::string Answer;                                             // as decimal digits
    std::string Prompt;                                             // empty for a code
    std::vector<int> Digits;                                        // of a code; else none
};

namespace ParentalGateChallenge {
GateChallenge Create(GateChallengeKind kind, const RandomRange& randomRange);
}
