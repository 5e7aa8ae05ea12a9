#pragma once
#include "kit/kit.h"

struct GameRow;

/// The tile of a game, on the home and in the fair booth. In other languages its picture comes without the printed digits
/// and word. Its marks say whether the game is new, has to be fetched, or is on its way.
class MainMenuTile : public Component {
public:
    /// There is such a game, now, and the child's parents have not switched it off.
    bool IsWanted() const;
    /// Shows the tile as the language, the child and the device want it, or hides it.
    void Dress();
    /// The picture as the language wants it, for others who show the game.
    void PutPictureOn(Object& shown) const;

private:
    void Bind(Binder& b) override { b("icon", icon)("plainIcon", plainIcon); }
    void WhenEnabled() override;

    const GameRow* Game() const;
    bool IsPlain() const;                                   // digits are written on it
    void ShowMarks();
    void Hop();

    Sprite icon, plainIcon;
};
