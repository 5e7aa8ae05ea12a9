#pragma once
#include "kit/kit.h"

/// How its template has drawn a part of a screen. However often that is laid out anew, it starts from there.
class AuthoredLayout {
public:
    /// Notes where pieces stand, and of trees all that is in them. Only the first call counts.
    void Capture(const std::vector<Ref<Object>>& pieces, const std::vector<Ref<Object>>& trees);
    void Restore();

    /// A tree as drawn, but so many times as large; its root stays where it is.
    void Scale(Object& root, float k) const;
    Vec3 PlaceOf(Ref<Object> piece) const;

private:
    struct Piece { Ref<Object> object; Anchor anchor; Vec3 position, size, pivot; };
    struct Thing {
        Ref<Object> object;
        Vec3 size, position, spacing;
        float smallestText = 0, largestText = 0, pieceScale = 1;
        std::array<float, 4> padding{};
    };

    std::vector<Piece> pieces;
    std::vector<Thing> things;
    std::vector<Ref<Object>> trees;
};

/// Whatever it is anchored to.
void SetFullSize(Object& object, Vec3 size);
