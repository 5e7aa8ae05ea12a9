#include "game/modes/colouring/LetterColoring.h"
#include "game/localisation/ConstantData.h"
#include "kit/ui/canvas.h"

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
        if (touch.began && (finger == nobody || Rests()) && MayBegin(touch.place)) {
            EndStroke();
            finger = touch.finger, lastPosition = came = touch.place, cameAt = Clock::Now();
        }
        if (touch.finger != finger) continue;
        Follow(touch.place);
        isThere = !touch.ended;
    }
    if (!isThere) EndStroke();
}

/// A thumb that holds the device lies there before anybody paints.
bool LetterColoring::Rests() const
{
    return Clock::Now() > cameAt + 0.5f && (lastPosition - came).Length() < 10 * object->Above<Canvas>()->PixelsPerUnit();
}

/// A fast finger leaves no gaps.
void LetterColoring::Follow(Vec3 place)
{
    static constexpr float distanceThreshold = 8;           // pixels of the screen
    Vec3 way = place - lastPosition;
    int steps = int(way.Length() / distanceThreshold) + 1;
    Pointer tip;
    for (int i = 1; i <= steps; ++i) {
        tip.place = lastPosition + way * (float(i) / float(steps));
        if (!painter && tip.IsOn(*board)) FindRegion(tip.World());
        if (painter) painter->Paint(tip.World(), region, brush);
    }
    lastPosition = place;
}

/// The first one that it comes to. On a line, or on the frame, there is none yet.
void LetterColoring::FindRegion(Vec3 world)
{
    auto things = board->Parent()->FindAll<IndividualColorPainter>();
    for (auto thing = things.rbegin(); thing != things.rend(); ++thing) {
        region = (*thing)->RegionAt(world);
        if (!region) continue;
        if (region == IndividualColorPainter::onLine) return;
        painter = *thing;
        return Stroke.Raise(true);
    }
}

void LetterColoring::EndStroke()
{
    finger = nobody;
    if (std::exchange(painter, {})) Stroke.Raise(false);
}
