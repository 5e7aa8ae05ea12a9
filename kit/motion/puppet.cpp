#include "kit/motion/puppet.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <nlohmann/json.hpp>

static constexpr float degree = 3.14159265358979f / 180;

/// Scales, turns and shifts about a point.
static Matrix About(Vec3 p, float degrees, float sx, float sy, float dx, float dy)
{
    float c = std::cos(degrees * degree), s = std::sin(degrees * degree);
    Matrix m{c * sx, s * sx, -s * sy, c * sy, 0, 0};
    m.e = p.x + dx - m.a * p.x - m.c * p.y;
    m.f = p.y + dy - m.b * p.x - m.d * p.y;
    return m;
}

// ---- the figure

static void ReadParts(Rig& rig, const std::string& path, bool props)
{
    auto text = Assets::Read(path);
    auto json = text ? nlohmann::ordered_json::parse(*text, nullptr, false) : nlohmann::ordered_json::object();
    if (json.is_discarded()) return Log::Fail(path + " is damaged");
    auto& word = MotionWords();
    for (auto& [name, part] : json.items()) {
        auto line = name.find('_');
        auto base = name.substr(0, line);
        std::string slot = part["slot"];
        float side = (base.ends_with("R") ? -1.0f : 1.0f) * (base.starts_with("ear") ? -1.0f : 1.0f);
        rig.parts.push_back({name, word[base], slot.empty() ? -1 : word[slot], word[part["parent"]], {part["pivot"][0], part["pivot"][1]}, part["z"], part["turn"],
                             part["shown"], part["drawn"], props, line == name.npos ? "" : name.substr(line + 1), side});
    }
}

const Rig& Rig::Of(const std::string& figure)
{
    static std::map<std::string, Rig> rigs;
    auto [rig, isNew] = rigs.try_emplace(figure);
    if (isNew) {
        ReadParts(rig->second, "cast/" + figure + ".json", false);
        ReadParts(rig->second, "cast/props.json", true);
        for (auto& part : rig->second.parts) part.parent = part.parent == MotionWords()["root"] ? -1 : part.parent == MotionWords()["ground"] ? -2 : rig->second.Find(MotionWords().Text(part.parent));
    }
    return rig->second;
}

int Rig::Find(const std::string& name) const
{
    for (size_t i = 0; i < parts.size(); ++i)
        if (parts[i].name == name) return int(i);
    return -1;
}

Puppet::Puppet(const std::string& figure) : figure(figure), rig(&Rig::Of(figure)) {}

// ---- from channels to joints

/// Which part a channel moves, and what of it.
struct Meaning { int base; char what; };            // a x y X(sx) Y(sy) q, or 0 for those that are solved

static Meaning MeaningOf(int channel)
{
    static std::vector<Meaning> known;
    for (int c = int(known.size()); c < MotionWords().Count(); ++c) {
        auto name = MotionWords().Text(c);
        auto dot = name.find('.');
        auto base = name.substr(0, dot), kind = dot == name.npos ? "a" : name.substr(dot + 1);
        bool solved = base == "hips" || base == "stepL" || base == "stepR" || base == "squash" || base == "side" || base == "turn";
        known.push_back({solved ? -1 : MotionWords()[base], solved ? '\0' : kind == "sx" ? 'X' : kind == "sy" ? 'Y' : kind[0]});
    }
    return known[size_t(channel)];
}

void Puppet::Solve(const Numbers& n, Dress& dress)
{
    auto& word = MotionWords();
    static const int torso = word["torso"], emblem = word["emblem"], tail = word["tail"], rootWord = word["root"], hipsX = word["hips.x"], hipsY = word["hips.y"],
        squash = word["squash"], sideWord = word["side"], turnWord = word["turn"], foot = word["foot"];
    joints.assign(size_t(word.Count()), {});
    for (int c = 0; c < int(n.known.size()); ++c) {
        if (!n.Has(c)) continue;
        auto [base, what] = MeaningOf(c);
        if (!what) continue;
        float v = n.Get(c);
        auto& joint = At(base);
        switch (what) {
        case 'q': joint.sy *= 1 - v, joint.sx *= 1 + v * 0.6f; break;
        case 'X': joint.sx *= v; break;
        case 'Y': joint.sy *= v; break;
        case 'x': joint.x += v; break;
        case 'y': joint.y += v; break;
        default: joint.a += v;
        }
    }
    turn = n.Get(turnWord);
    float q = n.Get(squash), s = n.Get(sideWord);
    At(rootWord).sy *= 1 - q, At(rootWord).sx *= 1 + 0.6f * q;
    At(torso).x += n.Get(hipsX), At(torso).y += n.Get(hipsY);
    At(emblem).x += 34 * s;

    struct Limb { int leg, foot, arm, x, y, a; float sign; };
    static const Limb limbs[] = {{word["legL"], word["footL"], word["armL"], word["stepL.x"], word["stepL.y"], word["stepL.a"], 1},
                                 {word["legR"], word["footR"], word["armR"], word["stepR.x"], word["stepR.y"], word["stepR.a"], -1}};
    for (auto& [leg, footPart, arm, stepX, stepY, stepA, sign] : limbs) {
        At(arm).x += 46 * s * sign;
        float hx = n.Get(hipsX) + 36 * s * sign, hy = n.Get(hipsY);
        auto& l = At(leg);
        if (!n.Has(leg)) {                          // the foot stands where the step says, the leg reaches for it
            auto& f = At(footPart);
            float fx = 50 * s * sign + n.Get(stepX), fy = n.Get(stepY), c = n.Get(stepA) * degree;
            float low = std::max(44 * std::cos(c) - 36 * std::sin(c), 44 * std::cos(c) + 58 * std::sin(c)) - 48;
            auto worn = dress.slots.find(foot);
            if (worn == dress.slots.end() || worn->second != "sole") fy = std::min(fy, -low);      // turned, it stands on its toes or its heel
            float dx = fx - 2 * sign - hx, dy = 92 + fy - hy, d = std::hypot(dx, dy), k = std::clamp(d / 92.02f, 0.5f, 1.35f);
            if (d > 124) fx -= dx * (1 - 124 / d), fy -= dy * (1 - 124 / d);
            l.a = (std::atan2(-dx, dy) - std::atan2(2 * sign, 92.0f)) / degree * sign;
            l.sy = k, l.sx = std::pow(k, -0.3f);
            f.onRoot = true, f.a += n.Get(stepA) * sign, f.x += fx, f.y += fy;
        }
        l.x += hx, l.y += hy;
    }
    float u = SmoothStep((s - 0.35f) / 0.3f);
    auto& t = At(tail);
    t.sx = 1 - 2 * u;
    if (t.sx == 0) t.sx = 0.1f;
    t.x -= 126 * u;
    t.a *= 1 - 2 * u;
    if (s <= 0.5f) return;
    At(torso).sx *= 0.94f;
    dress.slots.try_emplace(foot, "side");
    static const std::pair<int, float> behind[] = {{word["armL"], 52}, {word["foreL"], 50}, {word["handL"], 51}, {word["armR"], 12}, {word["foreR"], 10},
                                                   {word["handR"], 11}, {word["legR"], 17}, {word["footR"], 16}};
    for (auto& [part, z] : behind) dress.order.try_emplace(part, z);
}

// ---- from joints to places

const Matrix& Puppet::MatrixOf(int i)
{
    static const Matrix ground;
    if (i == -2) return ground;
    auto& matrix = matrices[size_t(i + 1)];         // the first is the root's
    if (placed[size_t(i + 1)]) return matrix;
    placed[size_t(i + 1)] = true;
    if (i == -1) return matrix = About({}, root.a, root.sx, root.sy, root.x, root.y);
    auto& part = rig->parts[size_t(i)];
    auto joint = At(part.base);
    if (auto lead = leads.find(part.base); lead != leads.end()) joint.a += lead->second.angle, joint.x += lead->second.x, joint.y += lead->second.y;
    static const int eyeL = MotionWords()["eyeL"], eyeR = MotionWords()["eyeR"];
    if (turn && (part.base == eyeL || part.base == eyeR)) joint.sx *= 1 - 0.16f * std::max(0.0f, turn * (part.base == eyeR ? 1 : -1));
    Matrix parent = MatrixOf(joint.onRoot ? -1 : part.parent);
    return matrices[size_t(i + 1)] = parent * About(part.pivot, part.side * joint.a, joint.sx, joint.sy, joint.x + turn * part.turn, joint.y);
}

void Puppet::Place()
{
    matrices.resize(rig->parts.size() + 1);
    placed.assign(rig->parts.size() + 1, false);
    root = At(MotionWords()["root"]);
}

/// Ears, tail, mane and what else hangs loose: each chases its parent's angle and its joint's place.
void Puppet::FollowThrough(float seconds)
{
    auto& rules = MotionRules::Get();
    auto springs = rules.springs.find(figure);
    if (springs == rules.springs.end()) return;
    static const int tail = MotionWords()["tail"], earL = MotionWords()["earL"], earR = MotionWords()["earR"];
    float face = root.sx < 0 ? -1.0f : 1.0f;
    std::vector<std::pair<int, float>> swings;
    for (auto& [base, spring] : springs->second) {
        auto part = std::find_if(rig->parts.begin(), rig->parts.end(), [b = base](auto& p) { return p.base == b; });
        if (part == rig->parts.end()) continue;
        auto& m = MatrixOf(part->parent);
        Vec3 joint = m * part->pivot;
        float now[] = {std::atan2(m.b * face, m.a * face) / degree, joint.x * face, joint.y};
        auto [chase, isNew] = chases.try_emplace(base);
        float late[3];
        for (int i = 0; i < 3; ++i) {
            auto& [value, speed] = chase->second[size_t(i)];
            if (isNew) value = now[i];
            for (int step = 0; step < 3; ++step) {  // three small ones, so that it never explodes
                float k = 2 * 3.14159265f * spring.pace;
                speed += ((now[i] - value) * k * k - 2 * spring.damping * k * speed) * seconds / 3;
                value += speed * seconds / 3;
            }
            late[i] = value - now[i];
        }
        float angle = spring.most * std::tanh((spring.byAngle * late[0] + spring.byX * late[1] + spring.byY * late[2]) / spring.most);
        angle *= part->side * (base == tail && At(tail).sx < 0 ? -1 : 1);
        if ((base == earL || base == earR) && angle < 0) angle *= 0.4f;         // ears swing out, hardly in
        swings.push_back({base, angle});
    }
    for (auto& [base, angle] : swings) At(base).a += angle;
}

/// A thing in a hand stays upright.
void Puppet::Hold(const std::map<int, int>& holds)
{
    for (auto [thing, hand] : holds) {
        placed.assign(placed.size(), false);
        auto& name = MotionWords().Text(hand);
        Vec3 palm = MatrixOf(rig->Find(name)) * Vec3{name.back() == 'L' ? -84.0f : 84.0f, -180};
        Matrix r = About({}, root.a, root.sx, root.sy, root.x, root.y);
        float x = palm.x - r.e, y = palm.y - r.f, area = r.a * r.d - r.b * r.c;
        auto& joint = At(thing);
        joint.x += (r.d * x - r.c * y) / area;
        joint.y += (r.a * y - r.b * x) / area;
        joint.a -= root.a;
    }
}

void Puppet::Pose(Numbers numbers, Dress dress, const std::map<int, int>& holds, bool flip, float seconds)
{
    auto& rules = MotionRules::Get();
    if (auto fit = rules.fits.find(figure); fit != rules.fits.end())
        for (auto& [channel, value] : fit->second) numbers.Set(channel, numbers.Get(channel, rules.Rest(channel)) + value);
    Solve(numbers, dress);
    Place();
    FollowThrough(seconds);
    Hold(holds);
    if (flip) root.sx *= -1, root.x *= -1;
    placed.assign(placed.size(), false);

    shown.clear();
    for (size_t i = 0; i < rig->parts.size(); ++i) {
        auto& part = rig->parts[i];
        bool on = part.shown;
        if (part.slot >= 0) {
            auto worn = dress.slots.find(part.slot);
            auto& slot = MotionWords().Text(part.slot);
            if (worn == dress.slots.end() && (slot.back() == 'L' || slot.back() == 'R')) worn = dress.slots.find(MotionWords()[slot.substr(0, slot.size() - 1)]);
            if (worn != dress.slots.end()) on = part.name == slot + "_" + worn->second || (worn->second == "rest" && part.name == slot);
        }
        if (!on || !part.drawn) continue;
        auto order = dress.order.find(part.base);
        shown.push_back({int(i), MatrixOf(int(i)), order == dress.order.end() ? part.z : order->second});
    }
    std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.z < b.z; });
}

Matrix Puppet::PlaceOf(const std::string& part) const
{
    if (placed.empty()) return {};
    return const_cast<Puppet*>(this)->MatrixOf(rig->Find(part));
}
