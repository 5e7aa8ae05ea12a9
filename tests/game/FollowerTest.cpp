/*
 * Lets a simulated child play a table of games by doing what the helping hand shows, and now and
 * then the wrong thing on purpose. Follower waits for the hand, reads from it which thing belongs
 * where and turns that into taps, drags or a traced line. What came of it is told by the names in
 * Sounds::heard, so that list has to be cleared before each act that is judged. The same player
 * then serves to check the silence with sounds switched off, and the certificates.
 */
#include "ChildAtHome.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/LetterSelection.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/AudioManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/sound/sound.h"
#include <set>

// Whoever waits or errs is helped, in every game; and the hand is right.

namespace {

// Both ends belong to it.
struct Range {
    float least, most;
    bool Has(float value) const { return least <= value && value <= most; }
};

// One game of the table below. Where right or wrong is empty, the test goes without that sound: an
// act then counts as right unless it was a tap on Next, and no errors are made.
struct Game {
    std::string screen, right, wrong, end;                  // which sounds tell that
    float first;                                            // by then a child that is new here sees the hand
    Range patience, erring;                                 // until it comes again, after a right answer and after two wrong ones
    std::vector<Range> levels;                              // so many right answers each takes
    int counts = 0;                                         // them aloud; -1 tells what is left
    int number = 0;                                         // with which it begins, where each is said as it is done
};

// Compares the end of the name, so whatever stands before it doesn't matter. An empty clip would
// fit every sound, which is why callers ask for empty() first.
int Heard(const std::string& clip)
{
    return int(std::ranges::count_if(Sounds::heard, [&](auto& sound) { return sound.clip.ends_with(clip); }));
}

/// A child who does nothing but what the hand shows, or else just the wrong thing.
struct Follower : ChildAtHome {
    explicit Follower(const std::string& game)
    {
        // Set before the game is opened. The row for GamePlay relies on it and expects 3 as its
        // first number.
        LetterSelection::chosen = 3;                        // where a number is chosen first
        StackManager::Instance->Run(OpenGame(game));
        world->Play(3);
    }
    void ComeAgain(const std::string& game)
    {
        StackManager::Instance->LeaveGame(), world->Play(8);
        StackManager::Instance->Run(OpenGame(game)), world->Play(3);
    }
    Ref<HelpingHand> Hand() { return Scene().FindFirst<HelpingHand>(); }
    /// Its own, not that of a surprise or of Next.
    Ref<HelpingHand> HandOf(const std::string& game) { return Scene().FindNamed(game)->FindFirst<HelpingHand>(); }
    // Gives the game time that passed until a hand was there, in steps of 0.1 s, and 0 if one is
    // shown already. After 60 s without a hand the case ends.
    float WaitForHand()
    {
        double since = Clock::Now();
        while (!Hand() && Clock::Now() < since + 60) world->Play(0.1f);
        REQUIRE(Hand());
        return float(Clock::Now() - since);
    }
    static std::string At(Vec3 place)
    {
        Vec3 pixel = Camera::ToScreen(place);
        // Turns the height around, because finger commands count from the upper edge.
        return std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y));
    }
    // When the hand points at a single thing, from and to are the same object, and then it is
    // tapped instead of dragged.
    void Move(Object& thing, Object& goal)
    {
        if (&thing == &goal) Do("tap " + At(thing.WorldPosition()));
        else Do("drag " + At(thing.WorldPosition()) + " to " + At(goal.WorldPosition()) + " in 0.4");
        world->Play(1);
    }
    // A hand with a from shows a thing and its goal. One without draws a line: its way is noted
    // down for 25 * 0.08 = 2 s first, and then a finger follows the same points.
    void DoAsShown()
    {
        auto hand = Hand();
        if (hand->from) return Move(*hand->from, *hand->to);
        std::vector<Vec3> line;
        for (int i = 0; i < 25; ++i) world->Play(0.08f), line.push_back(hand->object->WorldPosition());
        Do("press 1 " + At(line.front()));
        for (auto point : line) Do("move 1 " + At(point) + " 0.05");
        Do("release 1"), world->Play(1);
    }

    // All texts and then all pictures, in the order they are found, so that two things can be
    // compared by what a child sees of them.
    static std::vector<std::string> LooksOf(Object& thing)
    {
        std::vector<std::string> looks;
        for (auto& text : thing.FindAll<Text>()) looks.push_back(text->text);
        for (auto& picture : thing.FindAll<Image>()) looks.push_back(picture->sprite.name);
        return looks;
    }
    /// A name without its number.
    static std::string KindOf(const Object& thing) { return thing.name.substr(0, thing.name.find_first_of("0123456789")); }
    // A short mark of what a finger would meet there: the kind of the topmost thing and the number
    // of its components. Two things with the same mark take a touch in the same way.
    static std::string UnderFingerAt(Object& thing)
    {
        auto hit = Pointers::Under(Camera::ToScreen(thing.WorldPosition()));
        return hit.empty() ? "" : KindOf(*hit.front()) + std::to_string(hit.front()->Components().size());
    }
    /// What is of its kind, or else stands beside it, and looks otherwise.
    static Ref<Object> Other(Object& thing)
    {
        // Things of the same kind come before the neighbours, and the first one that fits is
        // taken.
        std::vector<Ref<Object>> others;
        for (auto& one : Scene().Tree(Among::Active))
            if (!KindOf(thing).empty() && KindOf(*one) == KindOf(thing)) others.push_back(one);
        for (auto& one : thing.Parent()->Children()) others.push_back(*one);
        auto fits = [looks = LooksOf(thing), touched = UnderFingerAt(thing)](auto& one) {
            auto others = LooksOf(*one);
            // As many looks but not the same ones, so it is a real alternative and not the thing
            // itself or a twin, which would be right as well. The same mark under the finger means
            // that it isn't covered.
            return one->IsActive() && others != looks && others.size() == looks.size() && UnderFingerAt(*one) == touched;
        };
        auto found = std::ranges::find_if(others, fits);
        return found == others.end() ? Ref<Object>() : *found;
    }
    /// Another thing to the right place; or, where that can be, the right thing to another one. False while neither is there.
    bool Err(Ref<Object> thing, Ref<Object> goal, bool elsewhere)
    {
        if (!thing || !goal) return false;
        auto other = Other(*thing), place = thing == goal ? Ref<Object>() : Other(*goal);
        // Where no goal with other looks was found, any other thing of the goal's kind will do,
        // such as a second empty place.
        for (auto& one : Scene().Tree(Among::Active))
            if (!place && thing != goal && one != goal && KindOf(*one) == KindOf(*goal)) place = one;
        // The right thing goes to a wrong place if that is wished, or if there is no wrong thing
        // to move.
        if (place && (elsewhere || !other)) return Move(*thing, *place), true;
        if (other) Move(*other, thing == goal ? *other : *goal);
        return bool(other);
    }
    bool ErrsTwice(const Game& game)
    {
        // Kept from before the first error, because the hand need not be there any more at the
        // second one.
        auto thing = Hand()->from, goal = Hand()->to;
        Sounds::heard.clear();
        if (!Err(thing, goal, false)) return false;
        CHECK(Heard(game.wrong) == 1);
        world->Play(2);
        // The second error prefers a wrong place, so both ways to go wrong are tried where the
        // game has them.
        if (!Err(thing, goal, true)) return false;
        CHECK(Heard(game.right) == 0);
        float waited = WaitForHand();
        CAPTURE(waited);
        CHECK(game.erring.Has(waited));
        return true;
    }
};

// The values follow the order of the fields. In the first row the hand comes within 3 s, then 13
// to 15 s after a right answer and at most 1 s after two errors, and each of two levels takes one
// right answer.
const Game games[] = {
    {"TouchNumberMode", "right", "wrong", "party_horn", 3, {13, 15}, {0, 1}, {{1, 1}, {1, 1}}},
    {"FillTheBlankMode", "right", "wrong", "solved", 3, {17, 20}, {0, 1}, {{1, 1}, {1, 1}}},
    {"CountLearning", "", "", "solved", 3, {10, 13}, {}, {{3, 3}, {4, 4}}, 1},
    {"GamePlay", "trace_done", "", "solved", 3, {0, 2}, {}, {{1, 1}, {2, 2}, {2, 2}}, 0, 3},
    {"FishingMode_GamePlay", "Correct_Button_Tap", "Wrong_BTN", "fullSound", 3, {0, 13}, {0, 13}, {{10, 14}}},
    {"FeedTheFruitsMode_GamePlay", "Yumm", "says_no", "LevelCompleteSound", 17, {13, 15}, {13, 15}, {{3, 9}, {3, 9}, {3, 9}}, -1},
    {"TrainMode_GamePlay", "Right_Answer", "Wrong_Answer", "Victory_confetti", 12, {8, 10}, {8, 10}, {{3, 27}}, 1},
    {"LearnToSpell_GamePlay", "rightAnswerSound", "wrongBubbleSound", "bubbleConfettiSound", 9, {8, 10}, {8, 10}, {{4, 4}, {4, 4}, {6, 6}}},
    {"AscendingOrderMode_GamePlay", "rightAnswerClip", "wrongPlaceClip", "allTaskDoneClip", 3, {5, 8}, {5, 8}, {{5, 5}, {5, 5}}},
    {"RecogniseLetterMode_GamePlay", "_rightCatchSound", "_wrongCatchSound", "_lastLetterDoneBarSonud", 9, {14, 35}, {14, 35}, {{10, 10}}},
    {"FireFliesMode_GamePlay", "characterAppearClip", "wrongAnswerClip", "victoryConfettiPopClip", 8, {13, 15}, {13, 15}, {{6, 24}}, 1},
    {"BingoMode_GamePlay", "CorrectAnsSound", "WrongAnsSound", "LevelFinishedSound", 7, {14, 19}, {0, 3}, {{5, 25}}},
    {"PopIt_Mode", "Tile_tap", "", "Task_Completed_Tone", 3, {13, 15}, {}, {{9, 9}}},
    {"JuiceMakingMode_GamePlay", "fruitInBlenderSound", "", "numberCompleteSound", 7, {0, 10}, {}, {{1, 1}, {2, 2}, {3, 3}}, 1, 1},
    {"LetterColoring", "", "", "Color_Bruse_Sound_4", 14, {10, 13}, {}, {{1, 4}}}};

}

TEST_CASE("whoever waits or errs sees a hand, in every game, and whoever does as it shows plays on from level to level")
{
    for (auto& game : games) {
        CAPTURE(game.screen);
        Follower child(game.screen);
        CHECK(child.WaitForHand() <= game.first);
        if (child.Hand()->from) child.world->Play(2);       // until all has come; a line is looked at from its beginning
        std::vector<int> levels;
        float patience = 100;
        size_t errors = 0;                                  // on each level: help for who errs comes again
        // Sixty acts are the limit, so a game that doesn't get on fails at the number of levels
        // instead of running forever.
        for (int acts = 0, rights = 0, counted = 0; acts < 60 && levels.size() < game.levels.size(); ++acts) {
            auto hand = child.Hand();
            bool goesOn = hand->from && hand->from->name == "NextButton";
            // Errs once on each level: after the first time errors is 1, and 1 <= levels.size()
            // holds again when one level is done. Next is no task, so there is nothing to get
            // wrong.
            if (!game.wrong.empty() && errors <= levels.size() && !goesOn) errors += child.ErrsTwice(game);
            // Cleared after the errors, so that their sounds don't count for the act that follows.
            Sounds::heard.clear();
            child.DoAsShown();
            bool isRight = game.right.empty() ? !goesOn : Heard(game.right) > 0;
            rights += isRight;
            auto isSaid = [](int number) { return Heard(gamePlaySound::NumberWord(number).name) > 0; };
            if (isRight && game.counts) {
                counted += game.counts;
                // Where the rest is told, the first number isn't known. It is searched for from 9
                // downwards among what was said, and again when the count has run out.
                if (counted < 1) for (counted = 9; counted > 1 && !isSaid(counted);) --counted;
                if (game.counts > 0 && !isSaid(counted)) counted = 1;                           // the next wagon, the next jar
                CHECK(isSaid(counted));
            }
            CHECK((game.wrong.empty() || !Heard(game.wrong)));
            // Keeps the shortest wait of all acts. The wait also comes before the look for the
            // closing sound, which may be heard well after the act.
            patience = std::min(patience, child.WaitForHand());
            if (!Heard(game.end)) continue;
            // The number rises with the levels: if it begins with 3, the second level has to say
            // 4.
            if (game.number) CHECK(isSaid(game.number + int(levels.size())));
            // Stores the right answers of this level and begins the next one at 0.
            levels.push_back(std::exchange(rights, 0));
        }
        CHECK((errors > 0) == !game.wrong.empty());
        CAPTURE(patience);
        CHECK(game.patience.Has(patience));
        REQUIRE(levels.size() == game.levels.size());
        for (size_t i = 0; i < levels.size(); ++i) CHECK(game.levels[i].Has(float(levels[i])));

        // Where the hand returns within 3 s it belongs to the task itself, so the checks for a
        // second visit and for switched off hints don't apply.
        bool isPartOfTheTask = game.patience.most < 3, isHelpedAtFirst = game.first < game.patience.least;
        if (isPartOfTheTask) continue;
        if (isHelpedAtFirst) {
            child.ComeAgain(game.screen);
            // On the second visit the child is no longer new, and the early hand of the first one
            // must stay away.
            CHECK(child.WaitForHand() > game.first);
        }
        UserDataManager::SetPrefsValue("IsHintShowEverytime", "0");
        child.DoAsShown();
        // Forty seconds are longer than the patience of any game in the table, so a hand would
        // have come by now if hints were still on.
        for (int i = 0; i < 40; ++i) {
            child.world->Play(1);
            CHECK(!child.HandOf(game.screen));
        }
    }
}

TEST_CASE("with sounds switched off every game is silent to the end of its item, but for its tunes")
{
    static const std::set<std::string> tunes{"play_one", "solved", "happyEndingMusicClip"};
    for (auto& game : games) {
        CAPTURE(game.screen);
        Follower child(game.screen);
        AudioManager::IsBtnSound = false;
        child.world->Play(3);                               // what has begun before is said to its end
        Sounds::heard.clear();
        child.WaitForHand();
        // Goes on until the game has no hand of its own any more, which is the end of the item;
        // the hand that WaitForHand() then finds belongs to something else.
        for (int acts = 0; acts < 30 && child.HandOf(game.screen); ++acts) child.DoAsShown(), child.WaitForHand();
        for (auto& sound : Sounds::heard) CHECK_MESSAGE(tunes.contains(sound.clip), sound.clip);
        AudioManager::IsBtnSound = true;
    }
}

TEST_CASE("what was learnt counts for its certificate, and stands on the report card where parents want one")
{
    // The mode is the name under which the game enters itself on the report card.
    struct Learnt { std::string game; int certificate; std::string mode; };
    for (auto& [game, certificate, mode] : {Learnt{"GamePlay", 1, "tracing"}, {"CountLearning", 2, "Count&Learning"},
                                            {"TouchNumberMode", 3, "TouchNumber"},
                                            {"FillTheBlankMode", 4, "FillBlank"}})
        for (std::string wish : {"on", "off"}) {
            CAPTURE(game);
            CAPTURE(wish);
            Follower child(game);
            // Set before anything is solved, so that the wish holds when the item ends.
            UserDataManager::SetReportCardElementData("ReportCardData", "GenerateReportcard", wish);
            auto count = [&, id = certificate] { return CertificatesManager::Instance->getCertificateCompleteCount(id); };
            // The count is compared with the one from before, not with a fixed number.
            auto before = count();
            for (child.WaitForHand(); child.HandOf(game); child.WaitForHand()) child.DoAsShown();
            // The fourth certificate doesn't grow from this game alone while the report card is
            // off.
            bool asksForBoth = certificate == 4 && wish == "off";
            CHECK((count() != before) == !asksForBoth);
            auto records = UserDataManager::GetReportDataCharacterArray();
            REQUIRE(records.size() == (wish == "on" ? 1 : 0));
            if (!records.empty()) CHECK(records.front().attribute("mode").value() == mode);
        }
}
