#include "ChildAtHome.h"
#include "NumberWords.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/ascending_order/AscendingOrderMode_Gameplay.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"
#include "kit/sound/sound.h"

namespace {

struct Pilot : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Open()
    {
        StackManager::Instance->Run(OpenGame("AscendingOrderMode_GamePlay"));
        REQUIRE(WaitsFor("AscendingOrderMode_GamePlay"));
        world->Play(6);
    }
    /// Those on the tray; the hand may show one more.
    std::vector<Ref<AscendingOrderNumberCard>> Cards()
    {
        auto game = Scene().FindNamed("AscendingOrderMode_GamePlay");
        auto all = game->FindAll<AscendingOrderNumberCard>();
        std::erase_if(all, [&](auto& card) { return card->object->Parent() != game.Get(); });
        return all;
    }
    static std::string At(Object& thing, Vec3 beside = {})
    {
        Vec3 pixel = Camera::ToScreen(thing.ToWorld() * beside);
        return std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y));
    }
    void Drag(AscendingOrderNumberCard& card, int slot, Vec3 beside = {})
    {
        auto pad = Scene().FindNamed("Slot" + std::to_string(slot + 1));
        Do("drag " + At(*card.object) + " to " + At(*pad, beside) + " in 0.2");
        world->Play(1.2f);
    }
    /// All five, with a mistake before each.
    void Solve()
    {
        for (int slot = 0; slot < 5; ++slot) {
            auto cards = Cards();
            REQUIRE(cards.size() == size_t(5 - slot));
            for (auto& card : cards) CHECK(card->IsHome());
            std::sort(cards.begin(), cards.end(), [](auto& a, auto& b) { return a->Value < b->Value; });
            if (slot < 4) Drag(*cards.back(), slot), Drag(*cards.front(), slot, {0, -150});
            CHECK(Cards().size() == size_t(5 - slot));
            Drag(*cards.front(), slot);
        }
        CHECK(Cards().empty());
        world->Play(8);
    }
};

}

TEST_CASE("rockets get their numbers in order, four rounds long; the next visit goes on from there")
{
    for (std::string language : {"EN", "AR", "HI"}) {
        CAPTURE(language);
        Pilot child(language);
        child.Open();
        std::vector<int> first;
        for (auto& card : child.Cards()) first.push_back(card->Value);
        CHECK(first == std::vector{3, 1, 5, 2, 4});
        for (int round = 0; round < 3; ++round) {
            CHECK(!std::ranges::is_sorted(child.Cards(), {}, [](auto& card) { return card->Value; }));
            child.Solve();
        }
        CHECK(UserDataManager::GetPrefsValueInt("AscendingOrderLevel", 0) == 4);
        CHECK(UserDataManager::GetPrefsValueInt("AscendingOrderHelpSeen", 0) == 1);

        child.Do("press 1 " + Pilot::At(*child.Cards().front()->object));
        child.Do("move 1 500 300 0.3");
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        child.Do("release 1");
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        child.Open();
        child.Solve();
    }
}

TEST_CASE("who puts a number on its place in the row instead of the next rocket hears the task again")
{
    Pilot child;
    child.Open();
    child.world->Play(8);                                   // next is the turn of a kind word
    auto three = child.Cards().front();
    Sounds::heard.clear();
    for (int i = 0; i < 3; ++i) child.Drag(*three, 2);
    child.world->Play(1);
    CHECK(std::ranges::count(Sounds::heard, "Arrange_the_numbers", &Sounds::Heard::clip) == 1);
}

TEST_CASE("a number waits until the word of praise has been said")
{
    Pilot child;
    child.Open();
    Sounds::heard.clear();
    for (int round = 0; round < 4; ++round) {
        for (int slot = 0; slot < 5; ++slot) {
            auto cards = child.Cards();
            child.Drag(**std::ranges::min_element(cards, {}, [](auto& card) { return card->Value; }), slot);
        }
        child.world->Play(9);
    }
    CHECK(SaidOneByOne() >= 25);                            // twenty numbers, and praise after every second
}

TEST_CASE("a hand that lies on a card keeps nobody from dragging")
{
    Pilot child;
    child.Open();
    child.Do("press 7 " + Pilot::At(*child.Cards().back()->object)), child.Do("move 7 " + Pilot::At(*child.Cards().back()->object, {4, -3}) + " 0.1");
    for (int slot = 0; slot < 5; ++slot) {
        auto cards = child.Cards();
        REQUIRE(cards.size() == size_t(5 - slot));
        child.Drag(**std::ranges::min_element(cards, {}, [](auto& card) { return card->Value; }), slot);
    }
    CHECK(child.Cards().empty());
}

TEST_CASE("a right card counts wherever it meets its rocket or its pad, and a little beside them")
{
    Pilot child;
    child.Open();
    Sounds::heard.clear();
    int dropped = 0;
    for (; dropped < 50; ++dropped) {
        auto cards = child.Cards();
        auto next = *std::ranges::min_element(cards, {}, [](auto& card) { return card->Value; });
        auto pad = Scene().FindNamed("Slot" + std::to_string(6 - cards.size()));
        child.Do("drag " + Pilot::At(*next->object) + " to " + Pilot::At(*pad, {Random(-95.0f, 95.0f), Random(-72.0f, 210.0f)}) + " in 0.2");
        child.world->Play(cards.size() == 1 ? 9 : 0.3f);
    }
    CHECK(std::ranges::count_if(Sounds::heard, [](auto& sound) { return sound.clip == "rightAnswerClip"; }) == dropped);
}
