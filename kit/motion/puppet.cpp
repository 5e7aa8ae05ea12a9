/*
 * Turns the numbers of a motion into a matrix for each part of a flat, jointed figure. Rig::Of
 * reads the parts once from JSON and sorts them so that parents come first. Puppet::Pose then goes
 * through fixed stages: Solve and Reach fill the joints, PlaceParts makes matrices of them,
 * FollowThrough and Hold read those matrices and add to the joints, and a last PlaceParts and
 * Choose give what is drawn. Joints start afresh in each pose; only the chases of the springs
 * carry over from one to the next. Angles are in degrees, and y points down.
 */
#include "kit/motion/puppet.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <nlohmann/json.hpp>

static constexpr double pi = 3.14159265358979323846, degree = pi / 180;

/// Scales, turns and shifts about a point.
static Matrix About(Vec3 p, double degrees, double sx, double sy, double dx, double dy)
{
    double c = std::cos(degrees * degree), s = std::sin(degrees * degree);
    Matrix m{c * sx, s * sx, -s * sy, c * sy, 0, 0};
    // Chosen so that p itself lands on p + (dx, dy), whatever the turn and the sizes. For p = (10,
    // 0) turned by 90 degrees, a = 0 and b = 1, so e = 10 + dx and f = dy - 10, and p goes to (10
    // + dx, dy).
    m.e = p.x + dx - m.a * p.x - m.c * p.y;
    m.f = p.y + dy - m.b * p.x - m.d * p.y;
    return m;
}

// ---- the figure

static void ReadParts(Rig& rig, const std::string& path, bool isProp)
{
    auto text = Assets::Read(path);
    // The rig then stays without parts, which is how Of and the puppet's users know that there is
    // no such figure.
    if (!text) return;
    auto& word = MotionWords();
    auto json = nlohmann::ordered_json::parse(*text);
    // Where this file's parts begin: the props are appended to a figure that is already there.
    size_t first = rig.parts.size();
    for (auto& [name, part] : json.items()) {
        // "eyeL_happy" has the base "eyeL", so all variants share one joint.
        auto base = name.substr(0, name.find('_'));
        std::string slot = part.at("slot");
        auto& pivot = part.at("pivot");
        // Names that end in R get -1 and others 1, but for ears it is the other way round: earL
        // -1, earR 1.
        double side = (base.ends_with("R") ? -1 : 1) * (base.starts_with("ear") ? -1 : 1);
        rig.parts.push_back({name, word[base], slot.empty() ? -1 : word[slot], Rig::Part::root, {pivot.at(0), pivot.at(1)},
                             part.at("z"), part.at("turn"),
                             part.at("shown"), part.at("drawn"), isProp, side});
    }
    // A second pass, because a parent may be listed after its child. Props can also hang on parts
    // of the figure, since Find looks through both.
    for (auto& [name, part] : json.items()) {
        std::string parent = part.at("parent");
        // Moves on before the continue, so that place and name stay in step for parts on the root
        // too.
        auto& place = rig.parts[first++].parent;
        if (parent == "root") continue;
        // Find answers -1 for a missing part, which is also the value of root. That is why "root"
        // is dealt with first: here -1 can only mean missing.
        place = parent == "ground" ? Rig::Part::ground : rig.Find(parent);
        if (place == -1) throw std::runtime_error("there is no part '" + parent + "' for '" + name + "' to hang on");
    }
}

static void SortParentsFirst(Rig& rig)
{
    std::vector<char> isPlaced(rig.parts.size());
    while (rig.parentsFirst.size() < rig.parts.size()) {
        size_t before = rig.parentsFirst.size();
        for (size_t i = 0; i < rig.parts.size(); ++i) {
            int parent = rig.parts[i].parent;
            // A part is placed once its parent is, and root and ground count as placed. With hand,
            // fore and arm listed in this order, each hanging on the next, the passes place arm,
            // then fore, then hand.
            if (!isPlaced[i] && (parent < 0 || isPlaced[size_t(parent)])) isPlaced[i] = true, rig.parentsFirst.push_back(int(i));
        }
        // A whole pass without a new part means that the rest wait for each other; without this
        // test the loop would not end.
        if (before == rig.parentsFirst.size()) throw std::runtime_error("its parts hang on each other in a ring");
    }
}

const Rig& Rig::Of(const std::string& figure)
{
    // A map does not move its values, so the pointer that a Puppet keeps stays good when further
    // figures are read.
    static std::map<std::string, Rig> rigs;
    // The entry is made before reading, so a figure that is missing or damaged is tried once and
    // stays empty.
    auto [known, isNew] = rigs.try_emplace(figure);
    auto& rig = known->second;
    if (!isNew) return rig;
    try {
        ReadParts(rig, "cast/" + figure + ".json", false);
        if (!rig.parts.empty()) ReadParts(rig, "cast/props.json", true), SortParentsFirst(rig);
    } catch (const std::exception& error) {
        Log::Fail("the figure '" + figure + "' is damaged: " + error.what());
        // Throws away what was half read; a rig with parts but without their order would be worse
        // than none.
        rig = {};
    }
    return rig;
}

int Rig::Find(const std::string& name) const
{
    auto found = std::find_if(parts.begin(), parts.end(), [&](auto& part) { return part.name == name; });
    return found == parts.end() ? -1 : int(found - parts.begin());
}

// ---- from channels to joints

/// The parts and channels that the figure moves by itself.
struct Own {
    static int Word(const std::string& name) { return MotionWords()[name]; }
    int root = Word("root"), torso = Word("torso"), emblem = Word("emblem"), tail = Word("tail"), earL = Word("earL"), earR = Word("earR"),
        eyeL = Word("eyeL"), eyeR = Word("eyeR"), footSlot = Word("foot");
    int hipsX = Word("hips.x"), hipsY = Word("hips.y"), squash = Word("squash"), side = Word("side"), turn = Word("turn");
    struct Limb {
        explicit Limb(const std::string& s, double sign)
            : sign(sign), arm(Word("arm" + s)), fore(Word("fore" + s)), hand(Word("hand" + s)), leg(Word("leg" + s)), foot(Word("foot" + s)),
              x(Word("step" + s + ".x")), y(Word("step" + s + ".y")), tilt(Word("step" + s + ".a")) {}
        double sign;
        int arm, fore, hand, leg, foot, x, y, tilt;
    };
    Limb left{"L", 1}, right{"R", -1};
};

static const Own& Its()
{
    static const Own own;
    return own;
}

/// Which part a channel moves, and what of it: a x y, X and Y for sizes, q for squash; 0 for those that are solved.
struct Meaning { int base; char what; };

static Meaning MeaningOf(int channel)
{
    static std::vector<Meaning> known;
    // The table grows up to the channel asked for, with each word's number as its index, so asking
    // for the last channel fills in all before it.
    while (int(known.size()) <= channel) {
        auto name = MotionWords().Text(int(known.size()));
        auto dot = name.find('.');
        // "armL" alone is an angle, "armL.x" a shift and "armL.sx" a width, stored as X.
        auto base = name.substr(0, dot), kind = dot == name.npos ? "a" : name.substr(dot + 1);
        static constexpr const char* solved[] = {"hips", "stepL", "stepR", "squash", "side", "turn"};
        // The 0 matches no case in Solve, so these channels change no joint there and are read by
        // name instead.
        if (std::find(std::begin(solved), std::end(solved), base) != std::end(solved)) known.push_back({0, 0});
        else known.push_back({MotionWords()[base], kind == "sx" ? 'X' : kind == "sy" ? 'Y' : kind[0]});
    }
    return known[size_t(channel)];
}

static constexpr double squashWidth = 0.6;          // what is pressed flat grows wider

/// A leg reaches from the hip to where its foot stands.
void Puppet::Reach(const Numbers& n, bool isLeft, bool isSole)
{
    auto& limb = isLeft ? Its().left : Its().right;
    double sign = limb.sign, side = n.Get(Its().side), hipX = n.Get(Its().hipsX) + 36 * side * sign, hipY = n.Get(Its().hipsY);
    auto &leg = At(limb.leg), &foot = At(limb.foot);
    // A motion that turns the leg itself is not solved; its leg only moves along with the hip.
    if (!n.Has(limb.leg)) {
        double x = 50 * side * sign + n.Get(limb.x), y = n.Get(limb.y), tilt = n.Get(limb.tilt) * degree;
        // How far a tilted foot would sink below the ground. At 30 degrees this is 38.1 + 29 - 48
        // = 19.1, so y may be at most -19.1, which lifts the foot by that much. A foot that wears
        // "sole" is exempt.
        double lowest = 44 * std::cos(tilt) + std::max(-36 * std::sin(tilt), 58 * std::sin(tilt)) - 48;
        if (!isSole) y = std::min(y, -lowest);      // a turned foot stands on its toes or its heel
        // With all channels at 0 the leg spans (2, 92), whose length is about 92.02, so stretch is
        // 1 and the angle below comes out as 0.
        double dx = x - 2 * sign - hipX, dy = 92 + y - hipY, distance = std::hypot(dx, dy), stretch = std::clamp(distance / 92.02, 0.5, 1.35);
        // A foot farther off than 124 is drawn back along the leg, about where the stretch reaches
        // its limit of 1.35. At 155 it goes back by 1 - 124 / 155 = 0.2 of the way.
        if (distance > 124) x -= dx * (1 - 124 / distance), y -= dy * (1 - 124 / distance);
        leg.a = (std::atan2(-dx, dy) - std::atan2(2 * sign, 92)) / degree * sign;
        // A longer leg gets thinner: stretched to 1.35 it keeps about 0.91 of its width.
        leg.sy = stretch, leg.sx = std::pow(stretch, -0.3);
        // On the root instead of its parent, the foot stays where it stands while the leg turns
        // and stretches. PlaceParts multiplies angles by the part's side, and the sign here
        // cancels that, so both feet tilt the same way.
        foot.onRoot = true, foot.a += n.Get(limb.tilt) * sign, foot.x += x, foot.y += y;
    }
    leg.x += hipX, leg.y += hipY;
}

/// Hips, steps, squash and the turn to the side become parts.
void Puppet::Solve(const Numbers& n, Dress& dress)
{
    auto& its = Its();
    // This has to come before the joints are sized, since it looks up the base of each channel and
    // the bases index the joints.
    if (n.Count()) MeaningOf(n.Count() - 1);        // a clip may name parts that no figure has had so far
    joints.assign(MotionWords().Count(), {});
    for (int c = 0; c < n.Count(); ++c) {
        if (!n.Has(c)) continue;
        auto [base, what] = MeaningOf(c);
        double v = n.Get(c);
        auto& joint = At(base);
        switch (what) {
        case 'a': joint.a += v; break;
        case 'x': joint.x += v; break;
        case 'y': joint.y += v; break;
        case 'X': joint.sx *= v; break;
        case 'Y': joint.sy *= v; break;
        // A squash of 0.2 leaves 0.8 of the height and makes the width 1.12 times as large.
        case 'q': joint.sy *= 1 - v, joint.sx *= 1 + v * squashWidth; break;
        }
    }
    double q = n.Get(its.squash), side = n.Get(its.side);
    turn = n.Get(its.turn);
    root = At(its.root);
    root.sy *= 1 - q, root.sx *= 1 + squashWidth * q;
    At(its.torso).x += n.Get(its.hipsX), At(its.torso).y += n.Get(its.hipsY);
    At(its.emblem).x += 34 * side;
    At(its.left.arm).x += 46 * side, At(its.right.arm).x -= 46 * side;
    auto worn = dress.slots.find(its.footSlot);
    bool isSole = worn != dress.slots.end() && worn->second == "sole";
    Reach(n, true, isSole), Reach(n, false, isSole);

    double u = SmoothStep((side - 0.35) / 0.3);     // the tail changes sides
    auto& tail = At(its.tail);
    tail.sx = 1 - 2 * u;
    // Halfway through the change the width is 0, which would press the tail into a line.
    if (tail.sx == 0) tail.sx = 0.1;
    tail.x -= 126 * u;
    tail.a *= 1 - 2 * u;
    if (side <= 0.5) return;
    At(its.torso).sx *= 0.94;
    // A foot that the motion has chosen stays; so does an order it has set, further down.
    dress.slots.try_emplace(its.footSlot, "side");
    auto &left = its.left, &right = its.right;
    const std::pair<int, double> turned[] = {{left.arm, 52}, {left.fore, 50}, {left.hand, 51}, {right.arm, 12},
        {right.fore, 10}, {right.hand, 11}, {right.leg, 17}, {right.foot, 16}};
    for (auto& [part, z] : turned) dress.order.try_emplace(part, z);
}

// ---- from joints to places

const Matrix& Puppet::MatrixOf(int parent) const
{
    static const Matrix ground;
    return parent == Rig::Part::ground ? ground : parent == Rig::Part::root ? rootMatrix : matrices[size_t(parent)];
}

void Puppet::PlaceParts()
{
    auto& its = Its();
    rootMatrix = About({}, root.a, root.sx, root.sy, root.x, root.y);
    matrices.resize(rig->parts.size());
    for (int i : rig->parentsFirst) {
        auto& part = rig->parts[size_t(i)];
        // A copy: PlaceParts runs several times in one pose, and the leads and the narrowed eye
        // would otherwise add up.
        auto joint = At(part.base);
        if (auto lead = leads.find(part.base); lead != leads.end())
            joint.a += lead->second.angle, joint.x += lead->second.x, joint.y += lead->second.y;
        // The eye on the side of the turn gets narrower: at turn 1 eyeR has 0.84 of its width and
        // eyeL all of it.
        if (turn && (part.base == its.eyeL || part.base == its.eyeR)) joint.sx *= 1 - 0.16 * std::max(0.0, turn * (part.base == its.eyeR ? 1 : -1));
        matrices[size_t(i)] = MatrixOf(joint.onRoot ? Rig::Part::root : part.parent)
                              * About(part.pivot, part.side * joint.a, joint.sx, joint.sy, joint.x + turn * part.turn, joint.y);
    }
}

/// Ears, tail, mane and what else hangs loose: each chases its parent's angle and its joint's place, and swings by how late it is.
void Puppet::FollowThrough(double seconds)
{
    auto& rules = MotionRules::Get();
    auto springs = rules.springs.find(figure);
    if (springs == rules.springs.end()) return;
    auto& its = Its();
    // A root with negative width also reverses a and b; face undoes that, or the angle would leap
    // by 180 degrees.
    double face = root.sx < 0 ? -1 : 1;
    const int steps = std::clamp(int(std::lround(seconds * 180)), 3, 60);           // small ones, so that it never explodes
    // At most 60 steps of 1/180 second, so after a long pause the springs live through a third of
    // a second and the rest is dropped. A frame of 0.1 seconds makes 18 steps.
    seconds = std::min(seconds / steps, 1 / 180.0);
    for (auto& [base, spring] : springs->second) {
        auto part = std::find_if(rig->parts.begin(), rig->parts.end(), [b = base](auto& p) { return p.base == b; });
        if (part == rig->parts.end()) continue;
        auto& m = MatrixOf(part->parent);
        auto& p = part->pivot;
        double now[] = {std::atan2(m.b * face, m.a * face) / degree, (m.a * p.x + m.c * p.y + m.e) * face, m.b * p.x + m.d * p.y + m.f}, late[3];
        // A new chase starts at the present value, so nothing swings in from 0 in the first pose.
        auto [chase, isNew] = chases.try_emplace(base);
        for (size_t i = 0; i < 3; ++i) {
            auto& [value, speed] = chase->second[i];
            if (isNew) value = now[i];
            for (int step = 0; step < steps; ++step) {
                double k = 2 * pi * spring.pace;
                // A damped spring with pace in swings per second. Speed is changed first and value
                // then uses the new speed; the other order is less stable.
                speed += ((now[i] - value) * k * k - 2 * spring.damping * k * speed) * seconds;
                value += speed * seconds;
            }
            late[i] = value - now[i];
        }
        // The swing bends softly towards its limit and cannot pass it: with most = 30, a sum of 30
        // gives about 22.8.
        double angle = spring.most * std::tanh((spring.byAngle * late[0] + spring.byX * late[1] + spring.byY * late[2]) / spring.most);
        // PlaceParts will multiply by side again, so the two cancel and the part swings the same
        // way on both sides.
        angle *= part->side * (base == its.tail && At(its.tail).sx < 0 ? -1 : 1);
        if ((base == its.earL || base == its.earR) && angle < 0) angle *= 0.4;          // ears swing out, hardly in
        At(base).a += angle;
    }
}

/// A thing in a hand lies in the palm and stays upright.
void Puppet::Hold(const std::map<int, int>& holds)
{
    for (auto [thing, hand] : holds) {
        auto& name = MotionWords().Text(hand);
        int part = rig->Find(name);
        if (part < 0) continue;
        // The matrices must be made anew, for the springs have changed joints since the last
        // placing, and a thing held earlier may have too.
        PlaceParts();
        auto &m = matrices[size_t(part)], &r = rootMatrix;
        double palm = name.back() == 'L' ? -84 : 84, above = -180, area = r.a * r.d - r.b * r.c;
        // The palm's place, measured from the root's origin. The division by area below applies
        // the inverse of the root's turn and size, which gives the shift in the root's own units.
        double x = m.a * palm + m.c * above + m.e - r.e, y = m.b * palm + m.d * above + m.f - r.f;
        auto& joint = At(thing);
        joint.x += (r.d * x - r.c * y) / area;
        joint.y += (r.a * y - r.b * x) / area;
        // Takes back the lean of the root, which the thing would otherwise share.
        joint.a -= root.a;
    }
}

/// Which parts show, from back to front.
void Puppet::Choose(const Dress& dress)
{
    shown.clear();
    for (size_t i = 0; i < rig->parts.size(); ++i) {
        auto& part = rig->parts[i];
        bool on = part.shown;
        if (part.slot >= 0) {                       // "eye" stands for "eyeL" and "eyeR"
            auto worn = dress.slots.find(part.slot);
            auto& slot = MotionWords().Text(part.slot);
            if (worn == dress.slots.end() && (slot.back() == 'L' || slot.back() == 'R'))
                worn = dress.slots.find(MotionWords()[slot.substr(0, slot.size() - 1)]);
            // With "happy" in the slot "eyeL" only the part "eyeL_happy" shows; "rest" brings back
            // the plain "eyeL".
            if (worn != dress.slots.end()) on = part.name == slot + "_" + worn->second || (worn->second == "rest" && part.name == slot);
        }
        if (!on || !part.drawn) continue;
        auto order = dress.order.find(part.base);
        shown.push_back({int(i), order == dress.order.end() ? part.z : order->second});
    }
    // Stable, so parts with equal z keep the order in which they were read, the figure's before
    // the props.
    std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.z < b.z; });
}

void Puppet::Pose(Numbers numbers, Dress dress, const std::map<int, int>& holds, double facing, double seconds)
{
    auto& rules = MotionRules::Get();
    // A figure's own corrections come on top of the motion, or of the channel's rest value where
    // the motion says nothing.
    if (auto fit = rules.fits.find(figure); fit != rules.fits.end())
        for (auto& [channel, value] : fit->second) numbers.Set(channel, numbers.Get(channel, rules.Rest(channel)) + value);
    Solve(numbers, dress);
    PlaceParts();
    FollowThrough(seconds);
    Hold(holds);
    constexpr double thinnest = 0.5;                // turning round, he is seen all the time
    // At a facing of 0.2 he still has half his width, and at -0.2 the same mirrored. This waits
    // until the springs and the hands are done, so that turning round does not shake what hangs
    // loose.
    root.sx *= std::copysign(std::max(std::abs(facing), thinnest), facing), root.x *= std::copysign(1, facing);
    PlaceParts();
    Choose(dress);
}
