/*
 * Fills the home with tiles: each name in a fixed list that has no GameRow yet gets one whose open
 * does nothing. Rows that exist are left alone, so the real games have to be there before the
 * call, and a second call adds nothing.
 */
#pragma once
#include "game/gameplay/GameRow.h"
#include "game/gameplay/ModeBase.h"

/// All tiles of the home: for each game that has no row yet, one that leads nowhere.
inline void HangAllGames()
{
    struct Game { const char *tile, *pack = ""; bool isNew = false; };
    static constexpr Game games[] = {
        {"box1", "", true}, {"box2"}, {"box3"}, {"box4"}, {"box5"}, {"box6_funmode"}, {"box7", "mode_fishing"}, {"box8", "trainmode"}, {"box9", "spellingmode"},
        {"LetterColoringMode", "mode_lettercoloring"}, {"NumberPopitMode", "popitmode"}, {"RecognizeFrogMode", "mode_recogniseletter"}, {"BingoMode", "bingomode"},
        {"FeedTheFruitsMode", "mode_feethefruits"}, {"JuiceMakingMode", "mode_juicemaking"}, {"FireFliesMode", "mode_fireflies"}, {"MazeHuntMode", "mode_mazehunt"},
        {"AscendingOrderMode", "mode_ascendingorder"}, {"2048Mode"}, {"RunMode", "runmode"}, {"CarMode"}};
    // The tile's name gives the other names: box2 gets Pressbox2 and box2Opened. For box1 the plus
    // turns the lambda into a plain function pointer, which can stand beside nullptr in the
    // choice.
    for (auto& game : games)
        if (!GameRow::With(&GameRow::tile, game.tile))
            GameRow::Add({.tile = game.tile, .press = std::string("Press") + game.tile, .pack = game.pack, .openedKey = std::string(game.tile) + "Opened",
                          .isNew = game.isNew ? +[] { return true; } : nullptr, .open = [] {}});
}
