#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/juice/JuiceMakingMode_Gameplay.h"

namespace {

struct Cook : ChildAtHome {
    Cook(const std::string& language, int number) : ChildAtHome(language)
    {
        Prefs::Set("JuiceMaking_CurrentNumber", number);
        Open();
    }
    void Open()
    {
        StackManager::Instance->Run(OpenGame("JuiceMakingMode_GamePlay"));
        REQUIRE(WaitsFor("JuiceMakingMode_GamePlay"));
        WaitUntilDealt();
    }
    void WaitUntilDealt() { for (int i = 0; i < 40 && !Game()->canDrag; ++i) world->Play(0.5f); }
    Ref<JuiceMakingMode_Gameplay> Game() { return Scene().FindFirst<JuiceMakingMode_Gameplay>(); }
    size_t InBlender() { return Game()->blender->fruits->Children().size(); }
    void Drop(int fruit, const std::string& where = "Blender/Body/Collar") {
        Do("drag Tray/Fruit_" + std::to_string(fruit) + " to " + where + " in 0.2");
    }
    void Blend() { Do("tap Blender/Body/Button"), world->Play(0.1f); }
};

}

TEST_CASE("just as many fruits as the number go into the blender, and the next number is kept before Next")
{
    Cook child("EN", 2);
    child.Drop(1, "Number/Glass");                                          // beside it: the fruit flies home
    child.world->Play(1);
    CHECK(child.InBlender() == 0);
    child.Drop(1), child.world->Play(1);
    child.Blend();
    CHECK(child.Game()->canDrag);                                           // one is not enough
    child.Drop(2), child.Drop(3);                                           // while the second one still falls
    child.world->Play(2);
    CHECK(child.InBlender() == 2);

    child.Blend();
    CHECK(!child.Game()->canDrag);
    child.Drop(4), child.world->Play(1);
    CHECK(child.InBlender() == 2);
    CHECK(child.WaitsFor("NextButton"));
    CHECK(Prefs::GetInt("JuiceMaking_CurrentNumber") == 3);
    CHECK(Prefs::GetInt("JuiceMaking_FruitIndex") == 1);
    child.world->Play(13);                                                  // it presses itself
    child.WaitUntilDealt();
    CHECK(child.InBlender() == 0);
    for (int fruit : {1, 2, 3}) child.Drop(fruit), child.world->Play(0.8f);
    child.Blend();
    CHECK(!child.Game()->canDrag);
}

TEST_CASE("more fruits lie there than the number wants, and after ten comes one")
{
    for (int number : {4, 4, 4, 4, 4, 4, 4, 4, 5, 9, 10}) {
        CAPTURE(number);
        Cook child("EN", number);
        CHECK(child.Game()->object->Find("Tray")->FindAll<FruitItem>().size() > size_t(number));
        if (number < 5 || number == 9) continue;
        for (int fruit = 1; fruit <= number; ++fruit) child.Drop(fruit), child.world->Play(0.8f);
        child.Blend();
        REQUIRE(child.WaitsFor("NextButton"));
        CHECK(Prefs::GetInt("JuiceMaking_CurrentNumber") == number % 10 + 1);
    }
}

TEST_CASE("a fruit that is only tapped hops, also when the finger slips, and nobody says no")
{
    Cook child("EN", 2);
    Sounds::heard.clear();
    for (int slip : {0, 6}) CHECK(child.Hops(*child.Game()->object->Find("Tray/Fruit_1"), slip));
    CHECK(std::ranges::none_of(Sounds::heard, [](auto& sound) { return sound.clip == "wrongSound"; }));
}

TEST_CASE("the hand points at the button until it is pressed, also after one fruit too many")
{
    Cook child("EN", 1);
    auto hand = child.Game()->object->FindFirst<HelpingHand>(Among::All);
    child.Drop(1), child.world->Play(2);
    CHECK(hand->object->IsShown());
    child.Drop(2), child.world->Play(3);
    CHECK(hand->object->IsShown());
    child.Blend();
    CHECK(!hand->object->IsShown());
}

TEST_CASE("who leaves the kitchen with a fruit in the hand, or while juice runs, finds a clean home")
{
    Cook child("AR", 1);
    auto leave = [&] {
        StackManager::Instance->LeaveGame();
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    };
    child.Do("press 1 200 500"), child.Do("move 1 500 400 0.2");
    leave();
    child.Open();
    child.Drop(1), child.world->Play(1);
    child.Blend();
    child.world->Play(5);
    leave();
}

TEST_CASE("the glass has the shape of the digits that games show, for one and for two")
{
    for (std::string language : {"EN", "HI", "AR"})
        for (int number : {3, 10}) {
            CAPTURE(language);
            CAPTURE(number);
            Cook child(language, number);
            auto glass = Scene().FindNamed("JuiceMakingMode_GamePlay")->Find("Number/Glass");
            CHECK(glass->Get<Image>("Picture")->sprite.name == (language == "EN" ? "number_" : "number ") + std::to_string(number));
            CHECK(glass->Find("Inside")->size.x == (number == 10 ? 340 : 300));
        }
}
