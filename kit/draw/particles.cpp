/*
 * Makes, ages and draws a spray of sprites for one object. Play sets the times, EachFrame drops
 * the dead and adds those that fell due since the last frame, and Add draws the lots for each
 * newcomer. A particle keeps only its birth and its first values; Paint works out place, size,
 * turn and alpha from its age. The timing lies in starts, ends, emitted and hasBurst, and as long
 * as ends is 0, EachFrame emits nothing.
 */
#include "kit/draw/particles.h"
#include "kit/files/pack.h"
#include "kit/kit.h"

REGISTER(Particles)

void Particles::Bind(Binder& b)
{
    Painted::Bind(b);
    b("sprites", sprites)("colors", colors)("playsOnShow", playsOnShow)("emits", emits)("burst", burst)("rate", rate)("duration", duration)
     ("delay", delay)("ahead", ahead)("life", life)("area", area)("round", round)("angle", angle)("speed", speed)("ring", ring)("drag", drag)
     ("force", force)("sway", sway)("swayTime", swayTime)("size", size)("grow", grow)("fade", fade)("turn", turn)("spin", spin)("flip", flip)
     ("pointsAhead", pointsAhead)("glows", glows)("stays", stays);
}

// ---- coming and going

void Particles::WhenEnabled()
{
    Clear();
    Stop();
    if (playsOnShow) Play();
}

void Particles::Play()
{
    // With ahead 2 and no delay, starts lies two seconds back, and the next EachFrame adds what
    // would have come since then, each with its true birth.
    starts = emitted = Clock::Now() + delay - ahead;
    ends = duration > 0 ? starts + duration : std::numeric_limits<double>::infinity();
    hasBurst = false;
}

// The last birth may fall short of ends, as at 1.0 of 1.1 seconds. EachFrame then lifts emitted
// past ends once the longest life has gone by, and this turns false.
bool Particles::IsEmitting() const { return !hasBurst || (rate > 0 && emitted < ends); }

void Particles::EachFrame()
{
    std::erase_if(living, [](auto& p) { return p.birth + p.life <= Clock::Now(); });
    if (starts > Clock::Now() || ends == 0) return;
    if (!std::exchange(hasBurst, true) && emits) Burst(burst, starts);
    double until = std::min(Clock::Now(), ends);
    // The moment moves on even while nothing comes, or else switching emits on later would pour
    // out all that was missed.
    if (rate <= 0 || !emits) return void(emitted = until);
    emitted = std::max(emitted, Clock::Now() - std::max(life.from, life.to));        // what was born before has gone
    // At rate 4, with emitted at 10 and until at 10.6, births fall at 10.25 and 10.5. The 0.1 left
    // over stays for the next frame, so the rate doesn't depend on the frame rate.
    for (; emitted + 1 / rate <= until; Add(emitted)) emitted += 1 / rate;
}

void Particles::Emit(int count) { Burst(count, Clock::Now()); }

/// Evenly in all directions, so that none stays empty.
void Particles::Burst(int count, double birth)
{
    // Four over 0 to 360 degrees get one quarter each, and a random direction within it.
    for (float i = 0; i < float(count); ++i) Add(birth, {i / float(count), (i + 1) / float(count)});
}

void Particles::Add(double birth, Range part)
{
    constexpr float degree = 3.14159265f / 180;
    auto any = [this](Range range) { return random.Fraction(range.from, range.to); };
    Particle p{};
    p.birth = birth;
    // Never 0, since Paint divides the age by it.
    p.life = std::max(0.01f, any(life));
    float way = std::lerp(angle.from, angle.to, any(part)) * degree;
    if (round) {
        // In a ring the place lies in the direction of flight, so all fly outward. The root
        // spreads them evenly over the surface, as more room lies further out: ring 0.5 draws from
        // 0.25 to 1, which gives 0.5 to 1 of the radius.
        float around = ring > 0 ? way : any({0, 360}) * degree, distance = std::sqrt(any({ring * ring, 1})) / 2;
        p.place = Vec3{std::cos(around), std::sin(around)} * distance * area;
    } else p.place = Vec3{any({-0.5f, 0.5f}), any({-0.5f, 0.5f})} * area;
    p.velocity = Vec3{std::cos(way), std::sin(way)} * any(speed);
    p.size = any(size), p.turn = any(turn), p.spin = any(spin), p.flip = any(flip), p.sway = any(sway), p.phase = any({0, 1});
    if (!sprites.empty()) p.sprite = size_t(random.Whole(0, int(sprites.size())));
    if (!colors.empty()) p.color = colors[size_t(random.Whole(0, int(colors.size())))];
    if (stays) p.from = object->ToWorld();
    // After a start in the past some have already lived out their time.
    if (birth + p.life > Clock::Now()) living.push_back(p);
}

// ---- how they look

/// Where drag, force and swaying have brought it. It follows from its birth alone, so slow frames change nothing.
Vec3 Particles::PlaceOf(const Particle& p, float age) const
{
    Vec3 place = p.place;
    if (drag > 0) {
        // Speed dies away exponentially, and this is its sum over time. With drag 2 and age 1 it
        // is 0.43, so a speed of 300 has brought it 130 units instead of 300, and never brings it
        // beyond 150.
        float gone = (1 - std::exp(-drag * age)) / drag;
        place = place + p.velocity * gone + force * ((age - gone) / drag);
    } else place = place + p.velocity * age + force * (age * age / 2);
    // The sine at birth is taken off, so that each one starts exactly at its place whatever its
    // phase.
    if (p.sway != 0) place.x += p.sway * (std::sin((age / swayTime + p.phase) * 6.2831853f) - std::sin(p.phase * 6.2831853f));
    return place;
}

void Particles::Paint(Painter& painter)
{
    static const Material glow{.shader = "glow"};
    static const Curve soft{{{0, 1}, {0.7f, 1}, {1, 0}}};
    static MeshBuilder mesh;
    mesh.Clear();
    std::shared_ptr<Texture> texture;
    auto back = stays ? painter.toWorld.Inverse() : Transform();
    bool isSparse = living.size() <= 24;            // a few may drift far apart: only where each one is has to be drawn anew
    for (auto& p : living) {
        float age = float(Clock::Now() - p.birth), part = age / p.life;
        if (age < 0 || part >= 1 || sprites.empty()) continue;
        // The list may have become shorter since the birth.
        auto* picture = sprites[std::min(p.sprite, sprites.size() - 1)].picture.get();
        if (!picture) continue;
        // One mesh holds one texture, so a change hands over what has gathered so far. The order
        // of the particles stays.
        if (texture != picture->texture || isSparse) {
            if (texture) painter.Mesh(texture, mesh, glows ? &glow : nullptr);
            texture = picture->texture, mesh.Clear();
        }

        Vec3 place = PlaceOf(p, age);
        float scale = p.size * (grow.keys.empty() ? 1 : grow(part)), turned = p.turn + p.spin * age;
        if (pointsAhead) {
            // The direction comes from where it will be a hundredth of a second later, so force,
            // drag and swaying count too.
            Vec3 way = PlaceOf(p, age + 0.01f) - place;
            turned += std::atan2(way.y, way.x) * 180 / 3.14159265f;
        }
        // The cosine squeezes the height: 1 is the full face, 0 the edge, -1 the back. Without
        // flip it must be 1, or the random phase would squash pictures that don't turn.
        float facing = std::cos((p.flip * age + p.phase) * 6.2831853f);
        if (p.flip == 0) facing = 1;
        float light = 0.93f + 0.07f * facing;
        Color tint{p.color.r * color.r * light, p.color.g * color.g * light, p.color.b * color.b * light,
                   p.color.a * color.a * (fade.keys.empty() ? soft(part) : fade(part))};

        auto own = Transform::Of(place, {0, 0, turned}, {scale, scale * facing, 1});
        // From its own place to the world as it was at birth, then back into the object's space of
        // today.
        if (stays) own = back * p.from * own;
        size_t first = mesh.corners.size();
        mesh.AddPicture(*picture, {-picture->size.x / 2, -picture->size.y / 2, picture->size.x, picture->size.y}, tint);
        for (size_t i = first; i < mesh.corners.size(); ++i) mesh.corners[i].place = own * mesh.corners[i].place;
    }
    if (texture) painter.Mesh(texture, mesh, glows ? &glow : nullptr);
}
