#pragma once
#include "kit/draw/painter.h"
#include "kit/random.h"
#include "kit/ui/painted.h"
#include <deque>

/// A spray of small pictures: stars, confetti, dust. It begins anew each time that its object shows.
///     <Particles sprites="effects/star" burst="20" life="0.6 1" speed="200 500" force="0 -900" grow="0 0; 0.2 1; 1 0.4"/>
class Particles : public Painted {
public:
    std::vector<Sprite> sprites;                    // each one takes any of them,
    std::vector<Color> colors;                      // and any of these; none: as the picture is

    bool playsOnShow = true, emits = true;
    int burst = 0;                                  // so many at once,
    float rate = 0;                                 // and so many a second
    float duration = 0;                             // for so long; 0: without end
    float delay = 0;
    float ahead = 0;                                // it looks as if it had begun so many seconds ago
    Range life{1, 1};                               // seconds

    Vec3 area;                                      // in which they are born, about the pivot
    bool round = true;                              // it is an oval
    Range angle{0, 360}, speed;                     // where to: 0 is right, 90 up; outward, where the area is a ring
    float ring = 0;                                 // how much of the area is left empty in the middle, 0 to 1
    float drag = 0;                                 // how fast the air slows them down
    Vec3 force;                                     // gravity and wind, in units a second, each second
    Range sway;                                     // how far they swing sideways while falling
    float swayTime = 1.5f;

    Range size{1, 1};                               // times the picture's own
    Curve grow, fade;                               // size and alpha over their life, from 0 to 1
    Range turn, spin;                               // degrees at first, and a second
    Range flip;                                     // turns a second about their own axis, as paper does in the air
    bool pointsAhead = false;                       // turned to where it flies
    bool glows = false;                             // its light is added to what lies below
    bool stays = false;                             // those that are out do not move with the object

    Particles() { takesTaps = false; }
    void Play();                                    // from the beginning; what is out stays
    void Stop() { ends = 0; }                       // no more come
    void Clear() { living.clear(); }
    void Emit(int count);                           // at once
    bool IsAlive() const { return !living.empty() || IsEmitting(); }

    void Bind(Binder& b) override;
    void EachFrame() override;
    void Paint(Painter& painter) override;

private:
    struct Particle {
        double birth;
        float life, size, turn, spin, flip, sway, phase;
        Vec3 place, velocity;
        size_t sprite;
        Color color;
        Transform from;                             // the object's place when it was born, where it stays there
    };
    void WhenEnabled() override;
    bool IsEmitting() const;
    void Burst(int count, double birth);
    void Add(double birth, Range part = {0, 1});    // part: of the angle
    Vec3 PlaceOf(const Particle& particle, float age) const;

    std::deque<Particle> living;
    double starts = 0, ends = 0, emitted = 0;       // up to which moment they have come
    bool hasBurst = true;
    RandomSource random{++seeds};                   // their own, so that the game's luck does not hang on them
    static inline std::uint64_t seeds = 0;
};
