/*
 * Plays clips on a figure and draws it. Play, Queue and Clear change the entries of a numbered
 * track; Step lets time go on and tells the listeners what happens; Pose blends the entries into
 * numbers and dress for the Puppet; PaintParts draws the parts it shows. Track 0 and below carry
 * the motion itself, where clips cross over, and higher tracks cover it. A listener may play
 * another clip in the middle of a call, so after telling something the code asks by id whether its
 * entry still plays before it goes on.
 */
#include "kit/motion/skeleton.h"
#include "kit/draw/painter.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/motion/moved.h"
#include "kit/sound/sound.h"

REGISTER(Skeleton)
REGISTER(SkeletonFront)
REGISTER(HangsOn)
static const bool joined = (World::skeletons = Moved<Skeleton>::Step, true);

static constexpr double pi = 3.14159265358979323846;

void Skeleton::Bind(Binder& b)
{
    Painted::Bind(b);
    b("figure", figure)("clip", clip)("loop", loop)("speed", speed)("hasShadow", hasShadow)("mix", mix);
}

void Skeleton::AtCreation()
{
    static double born = 0;                         // so that not all breathe and blink as one
    // If blinkEvery were 5, the first three would start at 3.7, 2.4 and 1.1.
    life = born = std::fmod(born + 3.7, MotionRules::Get().blinkEvery);
    // A clip that was already started by code is kept.
    if (tracks.empty() && !clip.empty()) Play(clip, loop);
}

void Skeleton::WhenEnabled()
{
    Moved<Skeleton>::Join(this);
    // Without this the time he was off would pass in the first step.
    last = Clock::Now();
    Pose(0);
}

// ---- tracks

Skeleton::Entry Skeleton::Make(const std::string& name, bool loops) const
{
    Entry entry;
    // The mix is taken now, so a clip that waits in the queue keeps the one that was set when it
    // was queued.
    entry.name = name, entry.loops = loops, entry.mix = mix, entry.act = &Act::Of(name);
    return entry;
}

long Skeleton::Begin(Track& track, Entry entry)
{
    static long ids = 0;
    // A clip replaced before any time has passed was not seen, and blending from it would show it
    // after all. A lone entry is kept even so.
    const bool wasSeen = track.entries.size() < 2 || track.entries.back().age > 0;
    if (!wasSeen) track.entries.pop_back();
    else if (track.IsPlaying()) track.entries.back().gone = 0;
    // Comes after the drop above, so that the step fits the clip that is really seen.
    if (!track.entries.empty()) entry.ahead = entry.act->StepAfter(*track.entries.back().act, track.entries.back().Place());
    // One counter serves all skeletons and tracks, so an id is not used again and tells whether an
    // entry has been replaced.
    entry.id = ++ids, entry.began = Clock::Now();
    track.entries.push_back(std::move(entry));
    isChanged = true;
    return ids;
}

void Skeleton::Play(const std::string& name, bool loops, int number)
{
    // Listeners that play a clip come back in here before the outer call is done; the count stops
    // a circle of them before the stack runs out.
    if (nested > 50) throw std::logic_error("those who hear of '" + name + "' play another clip each time, without end");
    ++nested;
    auto& track = tracks[number];
    track.queue.clear();
    // The name is copied before Begin, which may drop the entry it belongs to.
    auto before = track.IsPlaying() ? track.entries.back().name : "";
    long id = Begin(track, Make(name, loops));
    if (!before.empty()) Interrupted.Raise(before);
    // A listener to Interrupted may have played something else; then this clip is no longer told
    // as started.
    if (track.IsPlaying(id)) Started.Raise(name);
    --nested;
}

void Skeleton::Queue(const std::string& name, bool loops, float afterStart, int number)
{
    auto& track = tracks[number];
    if (!track.IsPlaying()) return Play(name, loops, number);
    // Above 0 afterStart is a moment in the age of the clip that plays; otherwise the new one
    // waits for the end of a round.
    track.queue.push_back({Make(name, loops), afterStart});
}

void Skeleton::Clear(int number)
{
    auto& track = tracks[number];
    track.queue.clear();
    // The entry stays and gone counts up from 0, so that a covering track can fade out. Below 0
    // gone means that it has not been let go.
    if (track.IsPlaying()) track.entries.back().gone = 0;
}

void Skeleton::ClearAll()
{
    // Clear finds each of these numbers in the map, so nothing is added while the loop runs.
    for (auto& [number, track] : tracks) Clear(number);
}

const Skeleton::Entry* Skeleton::Current(int number) const
{
    // The pointer leads into the track, so it should not be kept across a change of clips.
    auto track = tracks.find(number);
    return track != tracks.end() && track->second.IsPlaying() ? &track->second.entries.back() : nullptr;
}

/// Tells what happens in this round up to a moment. False when a listener has chosen another clip.
bool Skeleton::TellEvents(const Track& track, Entry& entry, double until)
{
    const long id = entry.id;
    // Set before anyone is told, so that no event is told twice. The window leaves out its start
    // and takes in its end; since heard is -1 at the start of a round, an event at 0 is told as
    // well.
    const double from = std::exchange(entry.heard, until);
    for (auto& [time, event] : entry.act->events) {
        if (time <= from + Clock::instant || time > until + Clock::instant) continue;
        Happened.Raise(event);
        if (!track.IsPlaying(id)) return false;
    }
    return true;
}

/// Time goes on to the next thing to tell: the end of a round, or the moment of what waits behind. A listener may have
/// chosen another clip by then; its time begins now.
void Skeleton::Advance(Track& track, double seconds)
{
    for (;;) {
        auto& entry = track.entries.back();
        const long id = entry.id;
        const double length = entry.act->length, round = entry.rounds * length, wait = track.queue.empty() ? 0 : track.queue.front().second;
        // A clip that is over has no next end, so only the queue can stop it.
        double stop = entry.IsOver() ? std::numeric_limits<double>::infinity() : round + length;
        // A moment that has already passed counts as now; time does not run backwards.
        if (wait > 0) stop = std::min(stop, std::max(wait, entry.age));
        else if (!track.queue.empty() && entry.IsOver()) stop = entry.age;

        const bool arrives = entry.age + seconds >= stop - Clock::instant;
        const double to = arrives ? stop : entry.age + seconds;
        // What is left goes into the next turn. With a looping clip of length 1 at age 0.9 and 0.3
        // to go, the first turn stops at 1 and ends the round, and the second goes on to 1.2.
        seconds = std::max(0.0, entry.age + seconds - to);
        entry.age = to;
        if (!entry.IsOver() && !TellEvents(track, entry, to - round)) return;
        if (!arrives) return;

        bool ends = !entry.IsOver() && to >= round + length - Clock::instant;
        if (ends) {
            ++entry.rounds, entry.heard = -1;
            // Tells a copy of the name, because a listener may play another clip and so drop the
            // entry.
            Ended.Raise(std::string(entry.name));
            if (!track.IsPlaying(id)) return;
        }
        if (track.queue.empty()) continue;
        // A clip queued for a moment starts when that age is reached; one without a moment starts
        // when a round ends or if the clip is over already.
        if (float after = track.queue.front().second; after > 0 ? entry.age < after - Clock::instant : !ends && !entry.IsOver()) continue;
        auto next = std::move(track.queue.front().first);
        track.queue.pop_front();
        auto name = next.name;
        long nextId = Begin(track, std::move(next));
        // Begin has left at least two entries here. The old one gets the remaining time at once,
        // the new one in the next turn of the loop.
        std::prev(track.entries.end(), 2)->age += seconds;          // under the next one the last one goes on
        Started.Raise(name);
        if (!track.IsPlaying(nextId)) return;
    }
}

// ---- each frame

void Skeleton::Step()
{
    double now = Clock::Now(), before = std::exchange(last, now), pace = Tempo(speed), passed = (now - before) * pace;
    // With no time passed, the same figure and no change, the last pose still holds.
    if (passed == 0 && puppet && puppet->Figure() == figure && !isChanged) return;
    for (auto& [number, track] : tracks) {
        for (auto& entry : track.entries) {
            if (entry.gone < 0) continue;
            // Entries that were let go only get older here; the one that plays is moved by
            // Advance, which also tells its events.
            if (number > 0 || track.IsPlaying()) entry.age += passed;               // when all was cleared he stays as he stands
            entry.gone += passed;
        }
        // A clip begun between two steps gets only its own time: begun 0.02 seconds ago in a frame
        // of 0.1, it moves on by 0.02 at a speed of 1.
        if (track.IsPlaying()) Advance(track, std::min(passed, (now - track.entries.back().began) * pace));
    }
    life += passed;
    unseen += passed;
    // Time passed without a pose is gathered in unseen, so the springs get all of it with the next
    // one.
    if (!IsCalm() || Clock::Breaths(now) != Clock::Breaths(before)) Pose(std::exchange(unseen, 0));
}

/// Whoever just stands there breathing, and is seen so already, moves seldom: that halves what a game costs while it waits.
bool Skeleton::IsCalm() const
{
    if (!puppet || puppet->Figure() != figure || isChanged || tracks.size() != 1) return false;
    auto& entries = tracks.begin()->second.entries;
    return entries.size() == 1 && entries.front().gone < 0 && entries.front().act->calm && Sounds::Now() - voiceStart >= voice.seconds;
}

// Without a mix the change is complete at once, which also avoids a division by 0.
static double Share(double seconds, double mix) { return mix > 0 ? SmoothStep(seconds / mix) : 1; }

/// The rest pose; the motion, on its way from the one before; what plays over it; and the life in him.
void Skeleton::Pose(double seconds)
{
    // The sprites are kept by part index, so they mean nothing for another figure.
    if (!puppet || puppet->Figure() != figure) puppet = std::make_unique<Puppet>(figure), sprites.clear();
    // Cleared before AddLife, which may set it again for the next step.
    isChanged = false;
    if (puppet->GetRig().parts.empty()) return;     // there is no such friend: the log has told
    Numbers numbers = MotionRules::Get().stance;
    Dress dress;
    double facing = 1;
    static const int aside = MotionWords()["root.x"];
    static const std::map<int, int> nothing;
    auto* holds = &nothing;
    for (auto& [number, track] : tracks) {
        auto& entries = track.entries;
        if (entries.empty()) continue;
        if (number > 0) {
            // Also drops a cleared entry without mix right away; those that still play have gone
            // below 0 and stay.
            std::erase_if(entries, [](auto& entry) { return entry.gone >= entry.mix; });
            for (auto& entry : entries) Cover(entry, numbers, dress);
            continue;
        }
        // Looks back for the newest entry that is fully mixed in; it hides the older ones, which
        // can go. With a mix of 0.2 and ages 5, 0.3 and 0.1, the second is the first one needed.
        size_t first = entries.size() - 1;
        while (first && entries[first].age < entries[first].mix) --first;
        entries.erase(entries.begin(), entries.begin() + long(first));
        for (auto& entry : entries) {
            Numbers its = MotionRules::Get().stance;
            // Dress cannot be blended, so that of the newest entry counts from its first moment.
            dress = {};
            entry.act->At(entry.Place(), its, dress);
            // The oldest entry left takes its whole share, as there is nothing beneath it but the
            // stance.
            double itsFacing = entry.act->flip ? -1 : 1, share = &entry == &entries.front() ? 1 : Share(entry.age, entry.mix);
            // Puppet::Pose gives root.x the sign of the facing, so it is taken back after the
            // mixing. A flipped clip with 30 is mixed as -30, becomes 30 again, and the puppet
            // makes it -30.
            if (its.Has(aside)) its.Set(aside, its.Get(aside) * itsFacing);         // where he is seen, whichever way he looks
            numbers.MixWith(its, share);
            facing += (itsFacing - facing) * share;
        }
        if (numbers.Has(aside)) numbers.Set(aside, std::copysign(1, facing) * numbers.Get(aside));
        holds = &entries.back().act->HoldsAt(entries.back().Place());
    }
    AddLife(numbers, dress);
    puppet->Pose(std::move(numbers), std::move(dress), *holds, facing, seconds);
}

/// It comes and goes softly.
void Skeleton::Cover(const Entry& entry, Numbers& numbers, Dress& dress) const
{
    double share = Share(entry.age, entry.mix);
    // A clip that does not loop fades out before its end: with a length of 1 and a mix of 0.2, it
    // starts to go at 0.8.
    if (!entry.loops) share *= Share(entry.act->length - entry.age, entry.mix);
    if (entry.gone >= 0) share *= 1 - Share(entry.gone, entry.mix);
    Numbers its;
    Dress worn = dress;
    entry.act->At(entry.Place(), its, worn);
    numbers.CoverWith(its, share);
    // Numbers can be covered in part, dress only as a whole, so it changes over at half.
    if (share > 0.5) dress = worn;
}

// Timed by the clock of the sounds, so that lips keep to the recording whatever the speed of the
// motion.
void Skeleton::Speak(const Clip& clip) { voice = clip, voiceStart = Sounds::Now(); }

/// Breath always; lips, a nod and lifted brows with the voice; and now and then a blink. Who is stopped in one opens his eyes again.
void Skeleton::AddLife(Numbers& numbers, Dress& dress)
{
    auto& rules = MotionRules::Get();
    static const int mouth = MotionWords()["mouth"], eye = MotionWords()["eye"];
    rules.AddBreath(numbers, life);
    if (double said = Sounds::Now() - voiceStart; voice.recording && said < voice.seconds) {
        auto& loudness = voice.recording->loudness;
        // The loudness has one value for each 0.04 seconds; beyond its end there is silence.
        auto at = [&](double time) { return size_t(time / 0.04) < loudness.size() ? loudness[size_t(time / 0.04)] : 0.0f; };
        auto frame = size_t(said / rules.talkFrame);
        // Averaged over three values from the start of the talk frame, so the mouth keeps one
        // shape for the whole frame.
        double now = at(said), start = double(frame) * rules.talkFrame, loud = (at(start) + at(start + 0.04) + at(start + 0.08)) / 3;
        auto& shapes = loud < rules.loud ? rules.soft : rules.shapes;
        // A mouth chosen by a clip stays while the voice is quiet. The test for empty shapes also
        // keeps the remainder from dividing by 0.
        if (!dress.slots.contains(mouth) || now > rules.quiet)
            dress.slots[mouth] = loud < rules.quiet || shapes.empty() ? "smile" : shapes[frame % shapes.size()];
        for (auto& [channel, value] : rules.talkAdds) numbers.Add(channel, value * now);
    }

    auto look = dress.slots.find(eye);
    // Eyes that are already closed or half closed by the clip do not blink.
    if (speed == 0 || (look != dress.slots.end() && (look->second == "happy" || look->second == "half"))) return;
    double inRound = std::fmod(life, rules.blinkEvery);
    // A blink lasts 0.11 seconds. Setting isChanged makes the next step pose again, even if he is
    // calm or time stands still, so the eyes open in time.
    for (double start : rules.blinks)
        if (inRound >= start && inRound < start + 0.11) dress.slots[eye] = "blink", isChanged = true;
}

// ---- drawing

static MeshBuilder mesh;                            // used again, so that a frame needs no new memory

/// A soft oval on the ground. It stays there while he jumps, and shrinks.
void Skeleton::PaintShadow(Painter& painter) const
{
    if (auto* now = Current(); now && !now->act->shadow) return;
    Vec3 root = puppet->Root();
    // Up is negative here: at 350 above the ground the oval has half its size, and from 420 on it
    // stays at 0.4.
    float size = std::max(0.4f, 1 - std::max(0.0f, -root.y) / 700);
    auto at = [&](int point, float radius, float alpha) {
        float angle = float(point) * 2 * float(pi) / 24;
        return Vertex{{root.x + std::cos(angle) * 130 * size * radius, std::sin(angle) * 20 * size * radius - 4}, 0, 0,
            {0.114f, 0.357f, 0.165f, alpha * size * color.a}};
    };
    mesh.Clear();
    // Each of the 24 slices is an inner piece of nearly even darkness and an outer one that fades
    // to nothing at 1.15 of the radius.
    for (int i = 0; i < 24; ++i) {
        mesh.AddQuad(at(i, 0, 0.28f), at(i, 0.75f, 0.24f), at(i + 1, 0.75f, 0.24f), at(i + 1, 0, 0.28f));
        mesh.AddQuad(at(i, 0.75f, 0.24f), at(i, 1.15f, 0), at(i + 1, 1.15f, 0), at(i + 1, 0.75f, 0.24f));
    }
    painter.Mesh({}, mesh);
}

// Draws the parts with z from the first bound up to, but not including, the second, so two calls
// that share a bound draw no part twice.
void Skeleton::PaintParts(Painter& painter, double from, double to)
{
    if (!puppet || puppet->GetRig().parts.empty()) return;
    auto& parts = puppet->GetRig().parts;
    // Loaded at the first painting, one place for each part; joints without a picture keep an
    // empty one.
    if (sprites.empty()) {
        sprites.resize(parts.size());
        for (size_t i = 0; i < parts.size(); ++i) {
            if (parts[i].drawn) sprites[i] = Assets::FindSprite("cast/" + (parts[i].isProp ? "props" : figure) + "/" + parts[i].name);
            if (auto& picture = sprites[i].picture) picture->texture->shrinks = true;
        }
    }
    // Only the call that begins below 0 paints the shadow, and before the parts, so that it lies
    // beneath them.
    if (from < 0 && hasShadow) PaintShadow(painter);
    painter.fadesAsOne = true;                      // his parts lie over each other

    std::shared_ptr<Texture> texture;               // parts of one atlas go together
    mesh.Clear();
    auto flush = [&] { if (!mesh.corners.empty()) painter.Mesh(texture, mesh), mesh.Clear(); };
    for (auto& [part, z] : puppet->Parts()) {
        auto& picture = sprites[size_t(part)].picture;
        if (!picture || z < from || z >= to) continue;
        // The gathered corners belong to the old texture, so they are drawn before it is replaced.
        // Only neighbours in drawing order are joined, which keeps that order.
        if (picture->texture != texture) flush(), texture = picture->texture;
        constexpr float sheetLeft = -400, sheetBottom = 40, sheetWidth = 800;       // on which every part was drawn, in the figure's units
        auto &place = puppet->PlaceOf(part);
        auto &ink = picture->inked, &uv = picture->uv;
        // Figure units for each pixel: a picture 1600 wide gives 0.5.
        float unit = sheetWidth / picture->size.x;
        auto corner = [&](float x, float y) {
            // Only the inked part of the sheet is drawn. Its y counts upwards from the bottom,
            // while y in the figure points down, hence the minus.
            Vec3 at = place * Vec3{sheetLeft + (ink.x + x * ink.width) * unit, sheetBottom - (ink.y + y * ink.height) * unit};
            return Vertex{{at.x, -at.y}, uv.x + x * uv.width, uv.y + y * uv.height, color};
        };
        mesh.AddQuad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1));
    }
    flush();
}

// ---- hanging on, and being led

Vec3 Skeleton::On(const std::string& part, Vec3 place) const
{
    if (!puppet || puppet->GetRig().parts.empty()) return {};
    int found = puppet->GetRig().Find(part);
    if (found < 0) throw std::logic_error(figure + " has no part '" + part + "'");
    // Callers measure with y up and the figure with y down, so y is turned on the way in and again
    // on the way out.
    Vec3 at = puppet->PlaceOf(found) * Vec3{place.x, -place.y};
    return {at.x, -at.y};
}

void Skeleton::Lead(const std::string& part, float angle, Vec3 shift)
{
    // Leads live in the puppet, so one for the present figure must exist first; otherwise the next
    // Pose would replace it and lose them.
    if (!puppet || puppet->Figure() != figure) Pose(0);
    int base = MotionWords()[part];
    // No angle and no shift ends the lead.
    if (angle == 0 && shift == Vec3()) puppet->leads.erase(base);
    else puppet->leads[base] = {angle, shift.x, -shift.y};
    isChanged = true;
}

void SkeletonFront::Bind(Binder& b)
{
    Painted::Bind(b);
    b("skeleton", skeleton)("from", from);
}

void HangsOn::BeforeDrawing()
{
    if (!skeleton) return;                          // it stays where it was when he went
    auto figure = skeleton->object->ToWorld();
    Vec3 joint = skeleton->On(part, place);
    object->SetWorldPosition(figure * joint);
    if (!turns) return;
    // One unit up within the part, as a direction in the world and then in the parent's space,
    // because rotation is relative to the parent.
    Vec3 up = object->Parent()->ToWorld().Inverse().Direction(figure.Direction(skeleton->On(part, place + Vec3{0, 1}) - joint));
    // Up at (0, 1) gives 0 degrees and up at (-1, 0) gives 90.
    object->rotation.z = std::atan2(-up.x, up.y) * 180 / float(pi);
}
