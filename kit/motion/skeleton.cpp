#include "kit/motion/skeleton.h"
#include "kit/draw/painter.h"
#include "kit/files/pack.h"
#include "kit/kit.h"

REGISTER(Skeleton)
REGISTER(SkeletonFront)
REGISTER(HangsOn)

/// All that show, in the order in which they came.
struct Skeletons {
    static inline std::vector<Ref<Skeleton>> all;
    static void Step()
    {
        static double last = 0;
        float seconds = float(std::clamp(Clock::Now() - std::exchange(last, Clock::Now()), 0.0, 0.4));
        for (size_t i = 0; i < all.size(); ++i)
            if (auto skeleton = all[i]) Guard(*skeleton, [&] { skeleton->Step(seconds * skeleton->speed); });
        std::erase_if(all, [](auto& s) { return !s; });
    }
    static inline const bool joined = (World::skeletons = Step, true);
};

void Skeleton::Bind(Binder& b)
{
    Painted::Bind(b);
    b("figure", figure)("clip", clip)("loop", loop)("speed", speed);
}

void Skeleton::AtCreation()
{
    if (!tracks.contains(0) && !clip.empty()) Play(clip, loop);
}

void Skeleton::WhenEnabled() { Skeletons::all.push_back(this), Step(0); }
void Skeleton::WhenDisabled() { std::erase(Skeletons::all, Ref<Skeleton>(this)); }

// ---- tracks

void Skeleton::Begin(Track& track, Entry entry)
{
    track.entry = std::move(entry);
    track.fresh = true, track.over = false;
    mixedFrom = last, sinceChange = 0;
}

void Skeleton::Play(const std::string& name, bool loops, int number)
{
    auto& track = tracks[number];
    track.queue.clear();
    auto before = track.entry;
    Begin(track, {name, std::make_shared<Act>(name), loops, 0});
    auto act = track.entry.act;
    if (before.act) Interrupted.Raise(before.name);
    if (tracks[number].entry.act == act) Started.Raise(name);       // a listener may have chosen another
}

void Skeleton::Queue(const std::string& name, bool loops, float afterStart, int number)
{
    auto& track = tracks[number];
    if (!track.entry.act) return Play(name, loops, number);
    track.queue.push_back({{name, std::make_shared<Act>(name), loops, 0}, afterStart});
}

void Skeleton::Clear(int track) { tracks.erase(track), mixedFrom = last, sinceChange = 0; }
void Skeleton::ClearAll() { tracks.clear(), mixedFrom = last, sinceChange = 0; }

const Skeleton::Entry* Skeleton::Current(int track) const
{
    auto found = tracks.find(track);
    return found == tracks.end() || !found->second.entry.act ? nullptr : &found->second.entry;
}

/// Time goes on: events in their order, then the end, then what waits behind.
void Skeleton::Advance(int number, float seconds)
{
    auto* track = &tracks[number];
    auto act = track->entry.act;
    auto isStill = [&] { auto now = tracks.find(number); return now != tracks.end() && now->second.entry.act == act; };
    float from = track->fresh ? -1 : track->entry.time, length = act->length;
    track->fresh = false;
    float to = track->entry.time += seconds;
    auto name = track->entry.name;
    auto happen = [&](float a, float b) {
        for (auto& [time, event] : act->events)
            if (time > a + 1e-5f && time <= b + 1e-5f && isStill()) Happened.Raise(event);
    };
    float next = track->queue.empty() ? 0 : track->queue.front().second;
    bool cutShort = next > 0 && to >= next - 1e-4f;
    if (to < length - 1e-4f && !cutShort) return happen(from, to);

    happen(from, length);
    if (!isStill() || track->over) return;
    if (to >= length - 1e-4f) {
        track->over = !track->entry.loop;
        Ended.Raise(name);
        if (!isStill()) return;
        track = &tracks[number];
    }
    if (!track->queue.empty() && (cutShort || track->queue.front().second <= 0)) {
        auto follower = std::move(track->queue.front().first);
        track->queue.pop_front();
        Begin(*track, std::move(follower));
        Started.Raise(track->entry.name);
    } else if (track->entry.loop) {
        track->entry.time = length > 0 ? std::fmod(track->entry.time, length) : 0;
        happen(-1, track->entry.time);
    } else track->entry.time = length;
}

// ---- each frame

void Skeleton::Speak(const Clip& clip) { voice = clip, voiceStart = Clock::Now(); }

/// Breath always; lips, a nod and lifted brows with the voice; and now and then a blink.
void Skeleton::AddLife(Numbers& n, Dress& dress)
{
    auto& rules = MotionRules::Get();
    auto& word = MotionWords();
    static const int torso = word["torso.q"], head = word["head.y"], mouth = word["mouth"], eye = word["eye"];
    float breath = std::sin(2 * 3.14159265f * life / rules.breathTime);
    n.Add(torso, -rules.breathTorso * (1 + breath) / 2);
    n.Add(head, -rules.breathHead * breath);

    float said = float(Clock::Now() - voiceStart);
    if (voice.recording && said < voice.seconds && !voice.recording->loudness.empty()) {
        auto& loudness = voice.recording->loudness;
        auto at = [&](float t) { auto i = size_t(std::max(0.0f, t) / 0.04f); return i < loudness.size() ? loudness[i] : 0.0f; };
        float now = at(said);
        int slot = int(said / rules.talkFrame);
        float l = (at(float(slot) * rules.talkFrame) + at(float(slot) * rules.talkFrame + 0.04f) + at(float(slot) * rules.talkFrame + 0.08f)) / 3;
        if (!dress.slots.contains(mouth) || now > rules.quiet)
            dress.slots[mouth] = l < rules.quiet ? "smile" : l < rules.loud ? rules.soft[size_t(slot) % rules.soft.size()] : rules.shapes[size_t(slot) % rules.shapes.size()];
        for (auto& [channel, value] : rules.talkAdds) n.Add(channel, value * now);
    }
    auto look = dress.slots.find(eye);
    bool mayBlink = look == dress.slots.end() || (look->second != "happy" && look->second != "blink" && look->second != "half");
    float inRound = std::fmod(life, rules.blinkEvery);
    for (float start : rules.blinks)
        if (mayBlink && inRound >= start && inRound < start + 0.11f) dress.slots[eye] = "blink";
}

void Skeleton::Step(float seconds)
{
    if (!puppet || puppet->Figure() != figure) puppet = std::make_unique<Puppet>(figure), sprites.clear();
    std::vector<int> playing;
    for (auto& [number, track] : tracks)
        if (track.entry.act) playing.push_back(number);
    for (int number : playing)
        if (tracks.contains(number) && tracks[number].entry.act) Advance(number, seconds);
    life += seconds, sinceChange += seconds;
    if (puppet->GetRig().parts.empty()) return;     // there is no such friend: the log has told

    auto& rules = MotionRules::Get();
    Numbers now = rules.stance;
    Dress dress;
    bool flip = false;
    static const std::map<int, int> nothing;
    const std::map<int, int>* holds = &nothing;
    std::shared_ptr<const Act> body;
    for (auto& [number, track] : tracks) {
        auto& entry = track.entry;
        if (!entry.act) continue;
        if (number == 0) {
            entry.act->At(entry.time, now, dress);
            flip = entry.act->flip, body = entry.act, holds = &body->HoldsAt(entry.time);
            continue;
        }
        Numbers top;
        Dress worn = dress;
        entry.act->At(entry.time, top, worn);
        for (int c = 0; c < int(top.known.size()); ++c)
            if (top.Has(c) && !(rules.stance.Has(c) && top.Get(c) == rules.stance.Get(c))) now.Set(c, top.Get(c));
        dress = worn;
    }
    if (sinceChange < rules.mix && !mixedFrom.known.empty()) {
        float u = SmoothStep(sinceChange / rules.mix);
        for (int c = 0; c < MotionWords().Count(); ++c)
            if (now.Has(c) || mixedFrom.Has(c)) {
                float a = mixedFrom.Get(c, rules.Rest(c));
                now.Set(c, a + (now.Get(c, rules.Rest(c)) - a) * u);
            }
    }
    last = now;
    AddLife(now, dress);
    puppet->Pose(std::move(now), std::move(dress), *holds, flip, seconds);
}

// ---- drawing

void Skeleton::PaintParts(Painter& painter, float from, float to)
{
    if (!puppet || puppet->GetRig().parts.empty()) return;
    auto& rig = puppet->GetRig();
    if (sprites.empty()) sprites.resize(rig.parts.size());
    bool hasShadow = !Current() || Current()->act->shadow;
    if (from < 0 && hasShadow) {                    // a soft oval on the ground
        Vec3 root = puppet->Root();
        float k = std::max(0.4f, 1 - std::max(0.0f, -root.y) / 700);
        std::vector<Vertex> corners{{{root.x, -4}, 0, 0, {0.114f, 0.357f, 0.165f, 0.28f * k * color.a}}};
        std::vector<std::uint16_t> triangles;
        constexpr int points = 24;
        for (int ring = 1; ring <= 2; ++ring)
            for (int i = 0; i < points; ++i) {
                float a = float(i) * 2 * 3.14159265f / points, r = ring == 1 ? 0.75f : 1.15f;
                corners.push_back({{root.x + std::cos(a) * 130 * k * r, -4 + std::sin(a) * 20 * k * r}, 0, 0, {0.114f, 0.357f, 0.165f, ring == 1 ? 0.24f * k * color.a : 0}});
            }
        for (int i = 0; i < points; ++i) {
            int a = 1 + i, b = 1 + (i + 1) % points, c = a + points, d = b + points;
            for (int corner : {0, a, b, a, c, d, a, d, b}) triangles.push_back(std::uint16_t(corner));
        }
        painter.Mesh({}, corners, triangles);
    }
    constexpr float boxLeft = -400, boxTop = -960, boxWidth = 800, boxHeight = 1000;        // on which every part is drawn
    for (auto& [index, m, z] : puppet->Parts()) {
        if (z < from || z >= std::min(to, from < 0 ? front : 1e9f)) continue;
        auto& part = rig.parts[size_t(index)];
        auto& sprite = sprites[size_t(index)];
        if (!sprite) sprite = Assets::FindSprite("cast/" + (part.isProp ? "props" : figure) + "/" + part.name);
        if (!sprite.picture) continue;
        auto& p = *sprite.picture;
        float unit = boxWidth / p.size.x;
        float left = boxLeft + p.inked.x * unit, right = left + p.inked.width * unit;
        float bottom = boxTop + boxHeight - p.inked.y * unit, top = bottom - p.inked.height * unit;
        auto corner = [&](float x, float y, float u, float v) {
            Vec3 at = m * Vec3{x, y};
            return Vertex{{at.x, -at.y}, u, v, color};
        };
        const Vertex corners[] = {corner(left, bottom, p.uv.x, p.uv.y), corner(right, bottom, p.uv.x + p.uv.width, p.uv.y),
                                  corner(right, top, p.uv.x + p.uv.width, p.uv.y + p.uv.height), corner(left, top, p.uv.x, p.uv.y + p.uv.height)};
        static constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
        painter.Mesh(p.texture, corners, triangles);
    }
}

Vec3 Skeleton::On(const std::string& part, Vec3 place) const
{
    if (!puppet || puppet->GetRig().parts.empty()) return {};
    Vec3 at = puppet->PlaceOf(part) * Vec3{place.x, -place.y};
    return {at.x, -at.y};
}

void Skeleton::Lead(const std::string& part, float angle, Vec3 shift)
{
    if (!puppet) puppet = std::make_unique<Puppet>(figure);
    if (angle == 0 && shift == Vec3()) puppet->leads.erase(MotionWords()[part]);
    else puppet->leads[MotionWords()[part]] = {-angle, shift.x, -shift.y};
}

void HangsOn::BeforeDrawing()
{
    object->SetWorldPosition(skeleton->object->ToWorld() * skeleton->On(part, place));
}
