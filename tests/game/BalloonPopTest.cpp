/*
 * Plays balloon pop as a child would: opens it from its tile, looks for balloons in the scene,
 * taps where they stand on the screen and goes on to the next round. Child holds these steps, and
 * the tests join them into whole rounds, long waits and early departures. What the game shows is
 * found by the names of its objects, so a renamed object breaks the steps here.
 */
#include "ChildAtHome.h"
#include "NumberWords.h"
#include "game/gameplay/GoodJobScript.h"
#include "game/gameplay/ScreenManager.h"
#include "game/modes/number_games/BalloonPopMode.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/AudioManager.h"
#include "kit/draw/camera.h"
#include "kit/motion/skeleton.h"
#include <set>

namespace {

/// Who pops balloons.
struct Child : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Open() { Do("tap box5"), world->Play(8); }
    void Leave()
    {
        StackManager::Instance->LeaveGame();
        world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    }
    static std::string Asked() { return Scene().FindNamed("BalloonPopMode")->Get<Text>("BalloonFillBarParent/Number")->text; }
    static auto Balloons() { return Scene().FindNamed("BalloonPopMode")->Find("BalloonContainer")->FindAll<BalloonExplosion>(); }
    static float Filled() { return Scene().FindNamed("BalloonPopMode")->Get<Image>("BalloonFillBarParent/Fill_Image")->amount; }

    /// One with the number that is asked for, or another; false when none can be reached.
    bool Pop(bool right = true)
    {
        for (auto& balloon : Balloons()) {
            // The comparison serves both wishes: with right set it skips balloons that bear
            // another number, without it those that bear the one asked for.
            if (!balloon->IsUntouched() || (balloon->NumberText->text == Asked()) != right) continue;
            Vec3 place = Camera::ToScreen(balloon->NumberText->object->WorldPosition());
            // Balloons too near the lower or upper edge are passed over: at a height of 720, those
            // from 60 to 700 are tried.
            if (place.y < 60 || place.y > Screen::height - 20) continue;
            // The camera counts y from the bottom and the tap from the top: at a height of 720, a
            // y of 200 is tapped at 520.
            Do("tap " + std::to_string(int(place.x)) + ' ' + std::to_string(int(Screen::height - place.y)));
            if (!balloon->IsUntouched()) return true;       // another one may have been in front
        }
        return false;
    }
    // Gives the number of balloons popped. It tries twice a second, at most 400 times; after those
    // 200 seconds the check reports that the board never came.
    int FillRing()
    {
        int pops = 0;
        for (int wait = 0; wait < 400 && !Sees("BalloonPopMode/Board"); ++wait) pops += Pop(), world->Play(0.5f);
        CHECK(Sees("BalloonPopMode/Board"));
        return pops;
    }
    void GoOn()
    {
        REQUIRE(WaitsFor("NextButton"));
        world->Play(1);
        Do("tap NextButton");
    }
};

}

TEST_CASE("twenty-one rounds of balloons: each number once, with surprises, a celebration and the certificate")
{
    Child child;
    child.Open();
    std::set<std::string> asked;
    int surprises = 0;
    for (int round = 1; round <= 21; ++round) {
        CAPTURE(round);
        // The last round is left out, because the first twenty alone must have asked for twenty
        // different numbers.
        if (round <= 20) asked.insert(Child::Asked());
        int pops = child.FillRing();
        CHECK(pops >= 8);
        CHECK(pops <= 12);                                  // the last ones are still on their way
        CHECK(Child::Balloons().empty());
        CHECK(Child::Filled() == doctest::Approx(0.6f));
        child.GoOn();
        child.world->Play(3);
        // The certificate has to come after round 20 and after no other, the extra round included.
        CHECK(child.Sees("CertificateGetPopup") == (round == 20));
        // Adds one for each round that brought a surprise; seven are expected over the 21 rounds.
        surprises += ScreenManager::Instance->checkPreiousScreen();
        child.WaitsFor("NumberContainer", 90);
        CHECK(!child.Sees("BalloonPopMode/Board"));
    }
    CHECK(surprises == 7);
    CHECK(CertificatesManager::Instance->isCertificateUnlock(5));
    CHECK(asked.size() == 20);
}

TEST_CASE("Pombo points at the next number, too, once he has come there")
{
    Child child;
    child.Open(), child.FillRing(), child.GoOn();
    auto pombo = StackManager::Instance->CanvasUI().Get<Skeleton>("LionParent/Lion");
    auto points = [&] { return pombo->Current()->name == "Showing_Alphabets"; };
    // Looks ten times a second for up to ten seconds, because the gesture could be over by a
    // single late look.
    for (int wait = 0; wait < 100 && !points(); ++wait) child.world->Play(0.1f);
    CHECK(points());
}

TEST_CASE("a child pops the first balloon seven seconds after the tile")
{
    for (int visit = 1; visit <= 4; ++visit) {
        Child child;
        child.Do("tap box5");
        // The game's object is not in the scene right after the tap, so the loop looks for it
        // before Pop, which reads from it. Steps of 0.05 seconds measure finely enough for the
        // limit of 7.2, and the 20 seconds end the loop if no balloon can be popped.
        double tapped = Clock::Now();
        while (Clock::Now() < tapped + 20 && (!Scene().FindNamed("BalloonPopMode") || !child.Pop())) child.world->Play(0.05f);
        CHECK(Clock::Now() - tapped < 7.2);
        child.Leave();
    }
}

TEST_CASE("a child's first balloon waits for the finger, and no other can be popped before it")
{
    Child child;
    child.Open();
    REQUIRE(child.WaitsFor("BalloonPopMode/Hand"));
    auto first = Child::Balloons().front();
    auto count = Child::Balloons().size();
    float height = first->object->position.y;
    child.world->Play(10);
    // Compared exactly, because the balloon may not drift at all while it waits.
    CHECK(first->object->position.y == height);
    CHECK(Child::Balloons().size() == count);
    // No balloon with another number may be within reach yet.
    CHECK(!child.Pop(false));
    CHECK(child.Pop());
    child.world->Play(5);
    CHECK(Child::Balloons().size() > count);
    CHECK(!child.Sees("BalloonPopMode/Hand"));
    child.Leave();
    // On the second visit the hand must stay away, as the child has popped a balloon by now.
    child.Open();
    child.world->Play(20);
    CHECK(!child.Sees("BalloonPopMode/Hand"));
}

TEST_CASE("the number comes with every third balloon at the latest, and what nobody pops flies away")
{
    Child child;
    child.Open();
    child.WaitsFor("BalloonPopMode/Hand");
    // Takes away the balloon that waits for the finger, so that the others begin to come.
    child.Pop();
    Ref<BalloonExplosion> newest;
    int others = 0, wrongPops = 0;
    std::set<std::string> all;
    // Emptied here so that the count at the end covers just the sounds of this loop.
    Sounds::heard.clear();
    for (int step = 0; step < 400; ++step) {
        child.world->Play(0.5f);
        auto balloons = Child::Balloons();
        // Balloons with the right number are not popped in this loop; over its 200 seconds they
        // would pile up if they did not fly away.
        CHECK(balloons.size() < 14);
        // The last in the list is taken for the newest, so a different one there means that a
        // balloon has come since the last step.
        if (!balloons.empty() && newest != balloons.back()) {
            newest = balloons.back();
            all.insert(newest->NumberText->text);
            // Counts the balloons since the last right one. Two others in a row are allowed, so
            // the third has to be right.
            others = newest->NumberText->text == Child::Asked() ? 0 : others + 1;
            CHECK(others <= 2);
        }
        wrongPops += child.Pop(false);
    }
    CHECK(wrongPops > 20);
    CHECK(all.size() > 15);
    auto encourages = [](auto& sound) { return IsNumberWord(sound.clip) || sound.clip == "I believe in you" || sound.clip == "You Can Do It"; };
    CHECK(std::ranges::count_if(Sounds::heard, encourages) > 5);
    CHECK(Child::Filled() < 0.08f);                         // one is in the ring
}

TEST_CASE("left at any moment, balloon pop leaves a clean home")
{
    Child child;
    // Taken before the first visit and compared after each one, so anything that a visit leaves
    // behind or changes shows up.
    auto home = Home();
    for (int moment = 0; moment < 12; ++moment) {
        CAPTURE(moment);
        child.Open();
        // The remainder chooses where the child leaves: 0 during play, 1 at the full ring, 2 after
        // Next if it is there. Moment 5 fills the ring, waits 4 seconds, taps Next and stays 5
        // more.
        if (moment % 3 == 0) child.world->Play(3.0f * moment);
        else child.FillRing(), child.world->Play(0.8f * moment);
        if (moment % 3 == 2 && child.Sees("NextButton")) child.Do("tap NextButton"), child.world->Play(float(moment));
        child.Leave();
        CHECK(Home() == home);
    }
}

TEST_CASE("a round is played without sound in other digits, and Next comes while things are still counted")
{
    for (std::string language : {"AR", "HI"}) {
        CAPTURE(language);
        Child child(language);
        // This is static and outlives the child, so it is set back at the end of each turn.
        AudioManager::IsBtnSound = false;
        child.Open();
        auto asked = Child::Asked();
        // Arabic and Hindi show digits of their own here, so no Latin one may be left in the
        // number.
        CHECK(asked.find_first_of("0123456789") == std::string::npos);
        child.FillRing();
        child.GoOn();
        // Nothing is tapped in these 12 seconds: the next round has to begin by itself once Next
        // was pressed, even without sound.
        child.world->Play(12);
        CHECK(Child::Asked() != asked);
        CHECK(!child.Sees("BalloonPopMode/Board"));
        child.FillRing();
        child.Leave();
        AudioManager::IsBtnSound = true;
    }
}
