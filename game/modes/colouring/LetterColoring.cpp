#include "game/modes/colouring/LetterColoring.h"
#include "game/localisation/ConstantData.h"

REGISTER(LetterColoring)

/// A finger that came from a brush or a button paints nothing.
bool LetterColoring::MayBegin(Vec3 place) const
{
    auto hit = Pointers::Under(place);
    return !hit.empty() && (hit.front() == board || hit.front() == desk);
}

void LetterColoring::EachFrame()
{
    if (!allowPainting || ConstantData::isClosePressed || !Pointers::IsEnabled()) return EndStroke();
    bool isThere = false;
    for (auto& touch : Pointers::Touches()) {
        if (finger == nobody && touch.began && MayBegin(touch.place)) finger = touch.finger, lastPosition = touch.place;
        if (touch.finger != finger) continue;
        Follow(touch.place);
        isThere = !touch.ended;
    }
    if (!isThere) EndStroke();
}

/// A fast finger leaves no gaps.
void LetterColoring::Follow(Vec3 place)
{
    static constexpr float distanceThreshold = 8;           // pixels of the screen
    Pointer tip;
    tip.place = place;
    if (!pressed && tip.IsOn(*board)) pressed = true, Stroke.Raise(true), lastPosition = place;
    Vec3 way = place - lastPosition;
    int steps = int(way.Length() / distanceThreshold) + 1;
    for (int i = 1; pressed && i <= steps; ++i) {
        tip.place = lastPosition + way * (float(i) / float(steps));
        ColorLetter(tip.World());
    }
    lastPosition = place;
}

void LetterColoring::ColorLetter(Vec3 world)
{
    if (!painter) {
        auto things = board->Parent()->FindAll<IndividualColorPainter>();
        for (auto thing = things.rbegin(); thing != things.rend(); ++thing) {
            region = (*thing)->RegionAt(world);
            if (region > 0) painter = *thing;
            if (region) break;
        }
    }
    if (painter) painter->Paint(world, region, brush);
}

void LetterColoring::EndStroke()
{
    finger = nobody;
    painter = {};
    if (std::exchange(pressed, false)) Stroke.Raise(false);
}
