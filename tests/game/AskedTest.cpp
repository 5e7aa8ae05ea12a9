/*
 * Visits five games sixteen times each and collects the numbers on their signs. Over all visits
 * these must stay between 1 and the game's last number and come near both ends; within a visit
 * they must differ, unless the game's entry says otherwise.
 */
#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "game/savedata/UserDataManager.h"
#include <set>

TEST_CASE("games ask for small numbers and for large ones, up to their last")
{
    // A text counts as asked when it is called Number and its parent is called sign. differ is
    // false where one visit may show a number twice.
    struct Game { std::string screen, sign; int last; bool differ = true; };
    for (auto& [screen, sign, last, differ] : {Game{"RecogniseLetterMode_GamePlay", "Question", 20},
                                               {"FireFliesMode_GamePlay", "Badge", 9}, {"FeedTheFruitsMode_GamePlay", "Cloud", 9},
                                               {"TrainMode_GamePlay", "Question", 9, false}, {"AscendingOrderMode_GamePlay", "Face", 20}}) {
        CAPTURE(screen);
        ChildAtHome child;
        Prefs::Set("IsFeedTheFruitsModeFirstTime", 1);              // the first visit, and the first rockets, are easier
        UserDataManager::SetOrAddPrefsValue("AscendingOrderLevel", "2");
        std::set<int> all;
        for (int visit = 0; visit < 16; ++visit) {
            StackManager::Instance->Run(OpenGame(screen)), child.world->Play(5);
            // Keeps doubles, so its size can be held against that of a set: 3, 3, 7 gives 3
            // against 2.
            std::multiset<int> asked;
            for (auto& text : Scene().FindNamed(screen)->FindAll<Text>(Among::All))
                if (text->object->name == "Number" && text->object->Parent()->name == sign && !text->text.empty())
                    asked.insert(std::stoi(text->text));
            REQUIRE(!asked.empty());
            all.insert(asked.begin(), asked.end());
            if (differ) CHECK(std::set<int>(asked.begin(), asked.end()).size() == asked.size());
            StackManager::Instance->LeaveGame(), child.world->Play(4);
        }
        CHECK(*all.begin() >= 1);
        // With a last number of 20, the smallest has to be 8 or less and the largest 12 or more.
        CHECK(*all.begin() <= last * 0.4f);
        CHECK(*all.rbegin() >= last * 0.6f);
        CHECK(*all.rbegin() <= last);
    }
}
