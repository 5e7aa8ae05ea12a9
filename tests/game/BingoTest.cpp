#include "ChildAtHome.h"
#include "NumberWords.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/bingo/BingoDeal.h"
#include "kit/draw/camera.h"
#include "kit/random.h"
#include "kit/sound/sound.h"
#include <set>

TEST_CASE("twelve lines win at bingo, and all of them are straight")
{
    std::set<BingoDeal::Line> lines;
    for (auto line : BingoDeal::Lines()) {
        std::ranges::sort(line);
        lines.insert(line);
        auto step = [&](int i) { return std::pair(line[i] % 5 - line[i - 1] % 5, line[i] / 5 - line[i - 1] / 5); };
        for (int i = 1; i < 5; ++i) CHECK(step(i) == step(1));
    }
    CHECK(lines.size() == 12);
}

TEST_CASE("a bingo board has 25 different numbers, and all of one line are called")
{
    for (int seed = 0; seed < 300; ++seed) {
        SeedRandom(seed);
        bool small = seed % 2;
        auto deal = BingoDeal::New(small);
        CHECK(std::set<int>(deal.numbers.begin(), deal.numbers.end()).size() == 25);
        std::set<int> called(deal.calls.begin(), deal.calls.end());
        CHECK(called.size() == deal.calls.size());
        bool finishes = false;
        for (auto& line : BingoDeal::Lines())
            finishes |= std::all_of(line.begin(), line.end(), [&](int place) { return called.contains(deal.numbers[place]); });
        CHECK(finishes);
        if (!small) CHECK((deal.calls.size() >= 8 && deal.calls.size() <= 12));
    }
}

namespace {

struct Caller : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Open()
    {
        StackManager::Instance->Run(OpenGame("BingoMode_GamePlay"));
        REQUIRE(WaitsFor("BingoMode_GamePlay"));
        world->Play(10);
    }
    Ref<Object> Game() { return Scene().FindNamed("BingoMode_GamePlay"); }
    std::string Asked() { return Game()->Get<Text>("Bird/Sign/Number")->text; }
    /// Five cards in a row are taken.
    bool HasLine()
    {
        auto& cards = Game()->Find("Board/Cards")->Children();
        return std::ranges::any_of(BingoDeal::Lines(), [&](auto& line) {
            return std::ranges::none_of(line, [&](int place) { return cards[size_t(place)]->Find("Number")->IsShown(); });
        });
    }
    /// The card that has what the sign shows, or another one that is not taken yet.
    void Tap(bool right = true)
    {
        auto asked = Asked();
        for (auto& card : Game()->Find("Board/Cards")->Children()) {
            auto number = card->Get<Text>("Number");
            if (!number->object->IsShown() || (number->text == asked) != right) continue;
            Vec3 pixel = Camera::ToScreen(card->WorldPosition());
            return void(Do("tap " + std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y))));
        }
    }
};

}

TEST_CASE("three boards of bingo, with a wrong card now and then, in three languages")
{
    for (std::string language : {"EN", "AR", "HI", "ES"}) {
        CAPTURE(language);
        Caller child(language);
        child.Open();
        for (int board = 0; board < 3; ++board) {
            CAPTURE(board);
            for (int taps = 0; taps < 30 && !child.Sees("NextButton"); ++taps) {
                if (taps % 4 == 1) child.Tap(false), child.world->Play(3);
                if (language == "ES") CHECK(std::stoi(child.Asked()) <= 20);            // only English goes further
                child.Tap();
                child.world->Play(4);
            }
            REQUIRE(child.WaitsFor("NextButton"));
            CHECK(child.HasLine());
            child.world->Play(1);
            child.Do("tap NextButton");
            child.world->Play(9);
        }
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    }
}

TEST_CASE("bingo can be left while the bird comes, after a card, and while it celebrates")
{
    Caller child;
    for (float moment : {0.5f, 3.5f, 5.0f, 12.0f}) {
        CAPTURE(moment);
        StackManager::Instance->Run(OpenGame("BingoMode_GamePlay"));
        REQUIRE(child.WaitsFor("BingoMode_GamePlay"));
        child.world->Play(moment);
        if (moment > 10) child.Tap(), child.world->Play(0.3f);
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    }
}

TEST_CASE("the widest digits stay on their cards")
{
    for (std::string language : {"OR", "ML", "TE", "BN"}) {
        CAPTURE(language);
        Caller child(language);
        child.Open();
        for (auto& card : child.Game()->Find("Board/Cards")->Children()) {
            auto number = card->Get<Text>("Number");
            CAPTURE(number->text);
            CHECK(number->Layout().Ink().width < 86);
        }
    }
}

TEST_CASE("however quick the child, the bird says one number at a time")
{
    Caller child;
    child.Open();
    Sounds::heard.clear();
    for (int i = 0; i < 150 && !child.Sees("NextButton"); ++i) child.Tap(), child.world->Play(0.1f);
    CHECK(SaidOneByOne() > 0);
}
