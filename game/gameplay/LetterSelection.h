#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// "Choose a number": the child says which one it wants to write, or to count.
class LetterSelection : public Component {
public:
    static inline int chosen = 1;                           // the game begins with it
    std::string game = "GamePlay";                          // its screen
    int last = 1;                                           // the number played before: keys go on from there

    /// Behind the curtain, for the game with this screen.
    static void Open(const std::string& game);
    /// Once that game has gone, behind the same curtain.
    static void OpenAfter(const std::string& game, int last);
    /// There is no next number: the game closes, and the child chooses anew.
    static void ReturnAfterLastNumber(const std::string& game);
    /// Those that parents have chosen, in order. None while the teach mode is off.
    static std::vector<int> TaughtNumbers();
    static std::vector<int> MarkedNumbers(bool inOwnDigits);    // also while it is off

    /// A digit as the child has chosen to write it: plain, or in the language's own script.
    static std::string AsWritten(char digit);

    Routine OnEscapePressed();                              // home

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    std::vector<int> Offered() const;
    bool OffersOwnDigits() const;
    void LayTiles();
    void MarkTabs();
    void LinkKeys(size_t columns);
    Routine ComeIn();
    void AskAloud();
    void Invite();
    void ChooseDigits(bool own);
    Routine TurnTiles();
    void EnglishOnGameplay() { ChooseDigits(false); }
    void OtherOnGameplay() { ChooseDigits(true); }
    bool IsFirstCount() const;

    void OnLetterButtonPressed(Ref<Object> tile);
    Routine ChangeScreen();
    void onClose();

    int columns = 10, fewColumns = 5;                       // of the board; up to twenty numbers are few
    Vec3 cellSize{96, 92}, fewCellSize{192, 115};
    Ref<Object> LetterContainer, tile, digitTypes, english, own, ribbon;
    std::vector<Ref<Skeleton>> friends;                     // look over the panel
    Ref<HelpingHand> hand;
    Ref<ExplicitKeyboardNavigation> keys;
};
