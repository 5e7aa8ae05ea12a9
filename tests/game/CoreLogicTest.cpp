#include "game/data/CoreLogic.h"
#include <doctest/doctest.h>

static int Lowest(int from, int) { return from; }

TEST_CASE("a bingo board never shows a number twice, and takes all when the pool is small")
{
    CHECK(BingoBoard::GenerateAvailableNumbers().size() == 50);
    CHECK(BingoBoard::SelectUnique({"a", "b", "c"}, 5, Lowest) == std::vector<std::string>{"a", "b", "c"});
    auto highest = [](int, int below) { return below - 1; };
    CHECK(BingoBoard::SelectUnique({"a", "b", "c"}, 2, highest) == std::vector<std::string>{"c", "b"});
}

TEST_CASE("only a whole number is read as one")
{
    struct { const char* text; int number; } cases[] = {{"12", 12}, {" -7 ", -7}, {"+3", 3}, {"x", 0}, {"12a", 0}, {"", 0}, {"99999999999", 0}};
    for (auto& [text, number] : cases) CHECK(TryParseInt(text) == number);
}

TEST_CASE("2048 is over when no tile can move")
{
    Game2048Grid::Grid grid{{{1, 2, 3, 4}, {5, 6, 7, 8}, {9, 1, 2, 3}, {4, 5, 6, 7}}};
    CHECK(Game2048Grid::IsGameOver(grid));                          // equal ones only across corners
    grid[3][3] = 3;
    CHECK(!Game2048Grid::IsGameOver(grid));
    grid[3][3] = 0;
    CHECK(!Game2048Grid::IsGameOver(grid));
}

TEST_CASE("a day is over after 24 whole hours")
{
    CHECK(!CollectibleReset::ShouldReset(0, 24 * 3600 - 60, 24));
    CHECK(CollectibleReset::ShouldReset(0, 24 * 3600, 24));
    CHECK(!CollectibleReset::ShouldReset(100 * 3600, 0, 24));
}

TEST_CASE("the gate's questions have the answers that a grown-up would type")
{
    struct { GateChallengeKind kind; const char *prompt, *answer; } cases[] = {
        {GateChallengeKind::Multiply, "2 x 3 = ", "6"}, {GateChallengeKind::Subtract, "5 - 1 = ", "4"},
        {GateChallengeKind::Add, "5 + 1 = ", "6"}, {GateChallengeKind::FourDigitCode, "", "0000"}};
    for (auto& [kind, prompt, answer] : cases) {
        auto challenge = ParentalGateChallenge::Create(kind, Lowest);
        CHECK(challenge.Prompt == prompt);
        CHECK(challenge.Answer == answer);
    }
}
