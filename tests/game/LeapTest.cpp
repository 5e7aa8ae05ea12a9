/*
 * Opens one game after another, leaves it alone and compares where its painted parts stand from
 * frame to frame. Watcher::Look() remembers the last two ways of a part and counts its jumps and
 * its single missing frames, which the test then judges.
 */
#include "ChildAtHome.h"
#include "game/gameplay/GameRow.h"
#include "kit/draw/order.h"
#include <map>

namespace {

/// Looks at all that shows, from frame to frame.
struct Watcher : ChildAtHome {
    struct Thing { std::string path; Vec3 corner; float way = 0, wayBefore = 0; int leaps = 0, blinks = 0; long seen = 0; };
    std::map<const void*, Thing> things;
    // The first look is frame 3, so a new Thing with seen at 0 can't pass for one seen one or two
    // frames ago.
    long frame = 2;

    void Look()
    {
        ++frame;
        for (auto& sight : DrawingOrder(Root()).sights) {
            auto& of = *sight.painted->object;
            if (sight.alpha <= 0) continue;
            Rect area = of.Area();
            Vec3 corner = Camera::ToScreen(sight.toWorld * Vec3{area.x + area.width, area.y + area.height});
            auto& thing = things[sight.painted];
            // Seen at frame 10 and again at 12, but not at 11.
            if (thing.seen == frame - 2) ++thing.blinks;
            float way = thing.seen == frame - 1 ? (corner - thing.corner).Length() : 100;
            // A leap is a jump between two rests: ways of 0, 8, 0 count, a steady 8, 8, 8 doesn't.
            // A way of 100 marks a part that has just appeared, and is left out.
            if (thing.way > 5 && thing.way < 100 && way < 1 && thing.wayBefore < 1) ++thing.leaps;
            thing = {of.Parent()->name + '/' + of.name, corner, way, thing.way, thing.leaps, thing.blinks, frame};
        }
    }
};

}

TEST_CASE("while a child only looks, nothing that rests or drifts leaps or blinks")
{
    for (std::string game : {"TouchNumberMode", "FishingMode_GamePlay", "FeedTheFruitsMode_GamePlay", "LetterColoring", "TrainMode_GamePlay", "LearnToSpell_GamePlay",
                      "AscendingOrderMode_GamePlay", "MazeHuntMode_GamePlay", "RecogniseLetterMode_GamePlay", "FireFliesMode_GamePlay", "BalloonPopMode",
                      "CountLearning", "FillTheBlankMode", "BingoMode_GamePlay", "PopIt_Mode", "Game2048Mode", "JuiceMakingMode_GamePlay", "GamePlay"}) {
        Watcher child;
        StackManager::Instance->Run(OpenGame(game)), child.world->Play(5);
        for (int i = 0; i < 35 * 60; ++i) child.world->Frame(), child.Look();
        for (auto& [whose, thing] : child.things) {
            INFO(game << ": " << thing.path);
            // One to five leaps fail.
            bool beats = thing.leaps > 5;                   // as wings do
            CHECK((thing.leaps == 0 || beats));
            CHECK(thing.blinks == 0);
        }
    }
}
