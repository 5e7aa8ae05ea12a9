#include "game/data/CoreLogic.h"
#include <algorithm>
#include <cstdlib>

int TryParseInt(const std::string& text, int otherwise)
{
    char* end = nullptr;
    long long number = std::strtoll(text.c_str(), &end, 10);
    bool isWhole = end != text.c_str() && text.find_first_not_of(" \t\r\n", size_t(end - text.c_str())) == text.npos;
    return isWhole && number == int(number) ? int(number) : otherwise;
}

std::vector<std::string> BingoBoard::GenerateAvailableNumbers()
{
    std::vector<std::string> numbers;
    for (int n = 1; n <= 50; ++n) numbers.push_back(std::to_string(n));
    return numbers;
}

std::vector<std::string> BingoBoard::SelectUnique(std::vector<std::string> pool, int count, const RandomRange& randomRange)
{
    std::vector<std::string> drawn;
    for (; count > 0 && !pool.empty(); --count) {
        auto one = pool.begin() + randomRange(0, int(pool.size()));
        drawn.push_back(std::move(*one));
        pool.erase(one);
    }
    return drawn;
}

bool Game2048Grid::HasEmptyCell(const Grid& grid)
{
    return std::any_of(grid.begin(), grid.end(), [](auto& row) { return std::count(row.begin(), row.end(), 0) > 0; });
}

bool Game2048Grid::HasAnyMergeAvailable(const Grid& grid)
{
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            int tile = grid[row][column];
            if (!tile) continue;
            if (column < 3 && grid[row][column + 1] == tile) return true;
            if (row < 3 && grid[row + 1][column] == tile) return true;
        }
    return false;
}

bool Game2048Grid::IsGameOver(const Grid& grid) { return !HasEmptyCell(grid) && !HasAnyMergeAvailable(grid); }

bool CollectibleReset::ShouldReset(std::time_t lastOpened, std::time_t now, int resetHours)
{
    return (now - lastOpened) / 3600 >= resetHours;
}

static GateChallenge Sum(int a, const char* sign, int b, int answer)
{
    return {std::to_string(answer), std::to_string(a) + sign + std::to_string(b) + " = ", {}};
}

GateChallenge ParentalGateChallenge::Create(GateChallengeKind kind, const RandomRange& randomRange)
{
    if (kind == GateChallengeKind::Multiply) {
        std::vector<int> factors{2, 3, 4, 5};
        auto first = factors.begin() + randomRange(0, 4);
        int a = *first;
        factors.erase(first);
        int b = factors[randomRange(0, 3)];
        return Sum(a, " x ", b, a * b);
    }
    if (kind == GateChallengeKind::Add || kind == GateChallengeKind::Subtract) {
        int a = randomRange(5, 10), b = randomRange(1, 5);
        return kind == GateChallengeKind::Add ? Sum(a, " + ", b, a + b) : Sum(a, " - ", b, a - b);
    }
    GateChallenge code;
    for (int i = 0; i < 4; ++i) {
        code.Digits.push_back(randomRange(0, 10));
        code.Answer += std::to_string(code.Digits.back());
    }
    return code;
}
