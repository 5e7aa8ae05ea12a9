#pragma once
#include "game/modes/colouring/IndividualColorPainter.h"
#include "kit/ui/pointers.h"

/// The finger paints. A stroke stays in the region in which it began, however far it goes.
class LetterColoring : public Component {
public:
    bool allowPainting = false;
    Pixels brush{1, 1};                                     // what it leaves, again and again
    Event<bool> Stroke;                                     // the first paint of one appears, or it ends

private:
    void Bind(Binder& b) override { b("desk", desk)("board", board); }
    void EachFrame() override;
    void WhenDisabled() override { EndStroke(); }

    bool MayBegin(Vec3 place) const;
    bool Rests() const;
    void Follow(Vec3 place);
    void FindRegion(Vec3 world);
    void EndStroke();

    Ref<Object> desk, board;
    int finger = nobody;                                    // one paints: a palm beside it changes nothing
    static constexpr int nobody = -1;
    Vec3 came, lastPosition;                                // where it has begun, and is now
    double cameAt = 0;
    Ref<IndividualColorPainter> painter;                    // none until the stroke has found its region
    int region = 0;
};
