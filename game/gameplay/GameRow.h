#pragma once
#include "game/frame/StackManager.h"
#include "game/localisation/ConstantData.h"
#include <list>

/// How a game hangs on the home. Its folder brings one row, and its tile, its opening, its close bar and the way back read it:
///     static const bool hangs = GameRow::Add({
///         .tile = "BingoMode", .press = "OnBingoModeButtonPressed", .screen = "BingoMode_GamePlay", .location = "BingoMode",
///         .pack = "bingomode", .openedKey = "BingoModeBundleDownLoaded", .badgeKey = "IsBingoModeBadge"});
/// At the root of its template stands a ModeBase: that one tells how the game begins, goes on and is left.
struct GameRow {
    std::string tile;                       // the object of its tile, on the home or in the booth
    std::string press;                      // the handler that the tile and links press
    std::string screen;                     // the object of the game, by which the screen stack knows it
    std::string location;                   // by which the close bar knows it

    std::string prefab;                     // its template, where that is not called like the screen
    std::string pack;                       // the delivered pack that has it; empty: it ships with the program
    std::string openedKey;                  // of the device: 1 once the pack has come, 2 once the game was opened
    std::string badgeKey;                   // of the child: "0" until the game was opened
    std::string parentsKey;                 // of the switch with which parents hide it; "Is" and the tile's name unless said
    bool (*isNew)() = nullptr;              // whether its tile is marked as new
    bool inGarden = false;                  // the garden and its Pombo stay behind it
    bool speaksItself = false;              // Pombo beside it cheers nobody on of his own accord
    bool pointsItself = false;              // and points at the next number only when the game wants it
    bool keepsTune = false;                 // the home's music goes on until the game begins
    RewardCounter rewards = {};             // for a game in which gifts and stickers come

    /// What a tap does in place of opening the game: for one that first lets the child choose, or that is a scene.
    void (*open)() = nullptr;

    // The tile of a season: it stands on the home while there is that season, and opens another game in the season's dress.
    Themes season = Themes::Regular;
    std::string dresses;                    // the tile of that game, whose pack is wanted, too

    static bool Add(GameRow game);
    static const std::list<GameRow>& All();
    /// GameRow::With(&GameRow::tile, "BingoMode"); none when there is no such game.
    static const GameRow* With(std::string GameRow::*field, std::string_view value);

    static const GameRow* Played();         // the one that is open; none at home

    void Open() const;                      // as its tile does it; a game whose pack is missing is fetched first
    bool IsHere() const;                    // all that it wants is on the device
    bool IsComing() const;

private:
    void Fetch() const;
};

/// The leaves close. What is made then is seen when they part.
Routine Curtain();
/// Behind the curtain into a game, by the name of its screen, or home again. Run them on the screen stack: it outlives
/// whatever is left. A season's dress is put on when nobody looks.
Routine OpenGame(std::string screen, Callback<void()> putOnDress = {});
Routine GoHome();
