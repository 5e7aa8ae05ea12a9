#pragma once
#include "kit/kit.h"

/// In a game's template: Pombo stands beside the game, in front of its screen, for as long as that shows.
///     <PomboBeside at="-350 62" size="0.553" atNarrow="-330 62"/>
/// Of several screens that want him the one opened last has him; afterwards the one before has him back, in its place.
/// What he does there the game tells LionScriptGamePlay.
class PomboBeside : public Component {
public:
    /// He glides there. Behind the screen he is seen where that shows through.
    void Stand(Vec3 place, float size, bool inFront = true);
    /// For a while he stands there, in front and so many times as large; then he comes back.
    void StepOut(Vec3 place, float times = 1);
    void ComeBack();

private:
    struct Spot {
        Vec3 at{-350, 62}, atNarrow;                // on screens narrower than 3 : 2; none: the same
        float size = 0.553f;
        bool inFront = true;
    };

    void Bind(Binder& b) override { b("at", spot.at)("atNarrow", spot.atNarrow)("size", spot.size)("inFront", spot.inFront); }
    void WhenEnabled() override;
    void AtFirstFrame() override { Have(); }                // by now the screen has its place among the others
    void WhenResized() override { Have(); }
    void WhenDisabled() override;
    bool HasHim() const;
    Vec3 Place() const;
    void Have();
    void GlideTo(Spot next);

    Spot spot;
    std::optional<Spot> before;                     // he has stepped out of it
};
