#pragma once
#include "game/localisation/ArabicLanguageController.h"

// How parts of a screen follow a language that is read from right to left.

/// Hangs its object on the other side, and turns the alignment of a text on it.
class LTR_RTL_Arabic : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override { Listen(ArabicLanguageController::LanguageChange, [this] { Follow(); }), Follow(); }
    void Follow();
    void ChangeAnchor();

    bool IsTextDirectionChange = true;
    bool IsDirectionChange = false;                         // mirrors the object itself, too
    bool isArabic = false;
};

/// Mirrors a row as a whole, but not the things in it.
class MirrorDirectionForAllChild : public Component {
    void WhenEnabled() override { Listen(ArabicLanguageController::LanguageChange, [this] { ChangeDirection(); }), ChangeDirection(); }
    void ChangeDirection();
    bool isMirrored = false;
};

/// Mirrors one thing: an arrow, a pointing hand.
class MirrorDirectionForSingleObject : public Component {
    void Bind(Binder& b) override { b("PositionUpdate", PositionUpdate); }
    void WhenEnabled() override { Listen(ArabicLanguageController::LanguageChange, [this] { ChangeDirection(); }), ChangeDirection(); }
    void ChangeDirection();

    Vec3 PositionUpdate;                                    // its place when mirrored, which it then keeps; none: where it is
    bool isMirrored = false;
};
