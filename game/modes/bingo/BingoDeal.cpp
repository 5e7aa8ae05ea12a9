#include "game/modes/bingo/BingoDeal.h"
#include "game/data/CoreLogic.h"
#include "kit/random.h"
#include <algorithm>

const std::array<BingoDeal::Line, 12>& BingoDeal::Lines()
{
    static const auto lines = [] {
        std::array<Line, 12> all;
        for (int i = 0; i < 5; ++i) {
            for (int k = 0; k < 5; ++k) all[i][k] = i * 5 + k, all[5 + i][k] = k * 5 + i;
            all[10][i] = i * 6, all[11][i] = i * 4 + 4;
        }
        return all;
    }();
    return lines;
}

static bool IsSmall(int number) { return number <= 20; }

/// Any of those that fit, or any at all when too few do.
static int Take(std::vector<int>& from, bool smallOnes)
{
    std::vector<int> places;
    for (int i = 0; i < int(from.size()); ++i)
        if (!smallOnes || IsSmall(from[i])) places.push_back(i);
    int place = places[Random(int(places.size()))], number = from[place];
    from.erase(from.begin() + place);
    return number;
}

BingoDeal BingoDeal::New(bool smallNumbers)
{
    std::vector<int> pool;
    for (auto& text : BingoBoard::SelectUnique(BingoBoard::GenerateAvailableNumbers(), 25, [](int from, int below) { return Random(from, below); }))
        pool.push_back(std::stoi(text));
    bool smallLine = smallNumbers && std::count_if(pool.begin(), pool.end(), IsSmall) >= 5;

    BingoDeal deal;
    int kind = Random(4);
    auto& line = Lines()[kind < 2 ? kind * 5 + Random(5) : 8 + kind];
    std::vector<int> called;
    for (int place : line) called.push_back(deal.numbers[place] = Take(pool, smallLine));
    Shuffle(pool);
    auto rest = pool.begin();
    for (auto& number : deal.numbers)
        if (!number) number = *rest++;

    auto extras = pool;
    Shuffle(extras);
    extras.resize(Random(8, 13) - 5);
    deal.calls = called;
    deal.calls.insert(deal.calls.end(), extras.begin(), extras.end());
    if (smallNumbers) std::erase_if(deal.calls, [](int number) { return !IsSmall(number); });
    Shuffle(deal.calls);
    bool anySmall = std::any_of(called.begin(), called.end(), IsSmall);
    for (int number : called)                               // the line can always be finished
        if (!(smallNumbers && anySmall) && !std::count(deal.calls.begin(), deal.calls.end(), number)) deal.calls.push_back(number);
    return deal;
}
