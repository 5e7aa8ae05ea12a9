#include "kit/motion/clips.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <cmath>
#include <nlohmann/json.hpp>

using Json = nlohmann::json;

int Words::operator[](const std::string& word)
{
    auto [known, isNew] = numbers.try_emplace(word, int(texts.size()));
    if (isNew) texts.push_back(word);
    return known->second;
}

Words& MotionWords()
{
    static Words words;
    return words;
}

void Numbers::Set(int channel, float value)
{
    if (size_t(channel) >= known.size()) values.resize(size_t(channel) + 1), known.resize(size_t(channel) + 1);
    values[size_t(channel)] = value, known[size_t(channel)] = true;
}

float SmoothStep(float u)
{
    u = std::clamp(u, 0.0f, 1.0f);
    return u * u * (3 - 2 * u);
}

// ---- reading

static Json ReadJson(const std::string& path)
{
    auto text = Assets::Read(path);
    auto json = text ? Json::parse(*text, nullptr, false) : Json::object();
    if (json.is_discarded()) Log::Fail(path + " is damaged"), json = Json::object();
    return json;
}

static constexpr const char* easeNames[] = {"line", "in", "out", "hold", "back", "spring"};

/// Values that change at once; null takes back what was set.
template <class T>
static void ReadSteps(const Json& clip, const char* kind, std::vector<MotionClip::Steps<T>>& all)
{
    auto value = [](const Json& v) { return v.is_null() ? std::optional<T>() : std::optional<T>(v.template get<T>()); };
    const Json steps = clip.value(kind, Json::object());
    for (auto& [name, keys] : steps.items()) {
        MotionClip::Steps<T> slot{MotionWords()[name], !keys.is_array(), {}};
        if (slot.constant) slot.keys.push_back({0.0f, value(keys)});
        else for (auto& key : keys) slot.keys.push_back({key[0].template get<float>(), value(key[1])});
        all.push_back(std::move(slot));
    }
}

static MotionClip ReadClip(const Json& json)
{
    auto& word = MotionWords();
    MotionClip clip;
    clip.length = json.value("length", 1.0f);
    clip.travel = json.value("travel", 0.0f);
    clip.loop = json.value("loop", false);
    clip.talks = json.value("talk", false);
    clip.shadow = json.value("shadow", true);
    const Json moves = json.value("move", Json::object()), events = json.value("events", Json::object()), holds = json.value("hold", Json::object());
    for (auto& [name, keys] : moves.items()) {
        MotionClip::Channel channel{word[name], !keys.is_array(), {}};
        if (channel.constant) channel.keys.push_back({0, keys.get<float>(), -1});
        else for (auto& key : keys) {
            int ease = -1;
            if (key.size() > 2) ease = int(std::find(std::begin(easeNames), std::end(easeNames), key[2].get<std::string>()) - std::begin(easeNames));
            channel.keys.push_back({key[0], key[1], ease});
        }
        clip.moves.push_back(std::move(channel));
    }
    ReadSteps(json, "wear", clip.wears);
    ReadSteps(json, "z", clip.orders);
    for (auto& [name, times] : events.items()) {
        const Json all = times.is_array() ? times : Json::array({times});
        for (auto& time : all) clip.events.push_back({time, name});
    }
    for (auto& [thing, hand] : holds.items()) clip.holds[word[thing]] = word[hand.get<std::string>()];
    return clip;
}

static const auto& Clips()
{
    static const auto clips = [] {
        std::map<std::string, MotionClip> all;
        const Json file = ReadJson("motion/clips.json");
        for (auto& [name, json] : file.items()) all.emplace(name, ReadClip(json));
        return all;
    }();
    return clips;
}

struct Row { std::vector<std::string> body, over; std::map<std::string, std::vector<float>> events; std::string voice; bool flip = false; };

static const auto& Rows()
{
    static const auto rows = [] {
        std::map<std::string, Row> all;
        const Json file = ReadJson("motion/names.json");
        for (auto& json : file) {
            Row row;
            auto many = []<class T>(const Json& json, T) { return json.is_array() ? json.get<std::vector<T>>() : std::vector<T>{json.get<T>()}; };
            row.body = many(json["body"], std::string());
            if (json.contains("over")) row.over = many(json["over"], std::string());
            if (json.contains("events")) for (auto& [name, times] : json["events"].items()) row.events[name] = many(times, 0.0f);
            row.voice = json.value("voice", "");
            row.flip = json.value("flip", false);
            all.emplace(json["name"].get<std::string>(), row);
        }
        return all;
    }();
    return rows;
}

static const auto& Suggestions()
{
    static const auto words = [] {
        std::vector<std::pair<std::string, std::string>> all;
        const Json words = ReadJson("motion/rules.json").value("words", Json::array());
        for (auto& pair : words) all.push_back({pair[0], pair[1]});
        return all;
    }();
    return words;
}

const MotionRules& MotionRules::Get()
{
    static const auto rules = [] {
        auto& word = MotionWords();
        auto json = ReadJson("motion/rules.json");
        MotionRules r;
        if (json.empty()) return r;
        for (auto& [name, value] : json["stance"].items()) r.stance.Set(word[name], value);
        r.mix = json["mix"];
        r.breathTime = json["breath"]["time"], r.breathTorso = json["breath"]["torso"], r.breathHead = json["breath"]["head"];
        r.blinkEvery = json["blink"]["every"], r.blinks = json["blink"]["at"].get<std::vector<float>>();
        auto& talk = json["talk"];
        r.talkFrame = talk["frame"], r.quiet = talk["quiet"], r.loud = talk["loud"];
        r.soft = talk["soft"].get<std::vector<std::string>>(), r.shapes = talk["shapes"].get<std::vector<std::string>>();
        for (auto& [name, value] : talk["add"].items()) r.talkAdds.push_back({word[name], value});
        for (auto& [figure, adds] : json["fit"].items()) {
            for (auto& [name, value] : adds.items()) r.fits[figure].push_back({word[name], value});
            auto read = [&](const Json& springs) {
                for (auto& [part, s] : springs.items()) r.springs[figure][word[part]] = {s[0], s[1], s[2], s[3], s[4], s[5]};
            };
            read(json["follow"]);
            if (json["follow_of"].contains(figure)) read(json["follow_of"][figure]);
        }
        return r;
    }();
    return rules;
}

float MotionRules::Rest(int channel) const
{
    if (stance.Has(channel)) return stance.Get(channel);
    auto& name = MotionWords().Text(channel);
    return name.ends_with(".sx") || name.ends_with(".sy") ? 1 : 0;
}

// ---- one clip

static float Eased(int ease, float u)
{
    switch (ease) {
    case 0: return u;
    case 1: return u * u;
    case 2: return u * (2 - u);
    case 4: return 1 + 2.7f * std::pow(u - 1, 3.0f) + 1.7f * (u - 1) * (u - 1);
    case 5: return 1 - std::exp(-5 * u) * std::cos(15 * u) * (1 - u);
    default: return 0;
    }
}

/// Without an ease the curve flows through the keys and stands still at turning points only.
static float ValueAt(const MotionClip::Channel& channel, float time, float rest, float length, bool loop)
{
    if (channel.constant) return channel.keys[0].value;
    auto& own = channel.keys;
    int count = int(own.size()), before = 0, total = count;
    if (loop) {                                     // time wraps round: two keys of the neighbours on each side
        time -= std::floor(time / length) * length;
        before = std::min(2, count), total = count + before + std::min(2, count);
    } else if (own[0].time > 0) before = 1, ++total;
    auto key = [&](int i) -> MotionClip::Key {
        i -= before;
        if (i < 0) {
            if (!loop) return {0, rest, -1};
            auto k = own[size_t(count + i)];
            return {k.time - length, k.value, k.ease};
        }
        if (i >= count) {
            auto k = own[size_t(i - count)];
            return {k.time + length, k.value, k.ease};
        }
        return own[size_t(i)];
    };
    int i = 0;
    while (i < total && key(i).time <= time) ++i;
    if (i == 0) return key(0).value;
    if (i == total) return key(total - 1).value;
    auto a = key(i - 1), b = key(i);
    float h = b.time - a.time, u = (time - a.time) / h;
    if (b.ease >= 0) return a.value + (b.value - a.value) * Eased(b.ease, u);
    auto slope = [&](int j) -> float {
        if (j < 1 || j > total - 2) return 0;
        auto p = key(j - 1), q = key(j), r = key(j + 1);
        float h0 = q.time - p.time, h1 = r.time - q.time;
        if (h0 <= 0 || h1 <= 0) return 0;
        float d0 = (q.value - p.value) / h0, d1 = (r.value - q.value) / h1;
        return d0 * d1 <= 0 ? 0 : 3 * (h0 + h1) / ((2 * h1 + h0) / d0 + (h1 + 2 * h0) / d1);
    };
    float m0 = slope(i - 1) * h, m1 = slope(i) * h;
    return a.value * (1 + 2 * u) * (1 - u) * (1 - u) + m0 * u * (1 - u) * (1 - u) + b.value * u * u * (3 - 2 * u) + m1 * u * u * (u - 1);
}

template <class T>
static std::optional<T> StepAt(const MotionClip::Steps<T>& steps, float time, float length, bool loop)
{
    if (steps.constant) return steps.keys[0].second;
    if (loop) time -= std::floor(time / length) * length;
    auto value = loop ? steps.keys.back().second : std::optional<T>();
    for (auto& [at, v] : steps.keys)
        if (at <= time + 1e-6f) value = v;
    return value;
}

void MotionClip::At(float time, Numbers& numbers, Dress& dress) const
{
    auto& rules = MotionRules::Get();
    for (auto& channel : moves) numbers.Set(channel.name, ValueAt(channel, time, rules.Rest(channel.name), length, loop));
    for (auto& steps : wears) {
        if (auto value = StepAt(steps, time, length, loop)) dress.slots[steps.name] = *value;
        else dress.slots.erase(steps.name);
    }
    for (auto& steps : orders) {
        if (auto value = StepAt(steps, time, length, loop)) dress.order[steps.name] = *value;
        else dress.order.erase(steps.name);
    }
}

// ---- what a name asks for

static std::string Replaced(std::string text, std::string_view what, std::string_view with)
{
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
    return text;
}

/// The same name as Pombo's: all friends move alike.
static std::string AsPombo(const std::string& name)
{
    auto marked = "/" + name;
    for (auto who : {"ZL_", "Mi_", "B1_", "R_", "Zu_"})
        for (char before : {'/', '_'}) marked = Replaced(marked, before + std::string(who), before + std::string("Po_"));
    return marked.substr(1);
}

static std::string InWords(const std::string& name)
{
    std::string plain = " ";
    for (char c : name) {
        if (c == '_' || c == '/' || c == '.') c = ' ';
        if (c != ' ' || plain.back() != ' ') plain += char(std::tolower(static_cast<unsigned char>(c)));
    }
    return plain;
}

static Row Find(const std::string& name)
{
    for (auto& n : {name, AsPombo(name)}) {
        if (auto row = Rows().find(n); row != Rows().end()) return row->second;
        if (Clips().contains(n)) return {{n}, {}, {}, {}, false};
    }
    auto end = name.substr(name.rfind('/') + 1), last = InWords(end);
    Row row{{"talk_a"}, {}, {}, {}, false};
    for (auto& text : {last, InWords(name)}) {
        auto word = std::find_if(Suggestions().begin(), Suggestions().end(), [&](auto& s) { return text.find(s.first) != text.npos; });
        if (word == Suggestions().end()) continue;
        row.body = {word->second};
        break;
    }
    row.flip = last.find("left") != last.npos && last.find("left to right") == last.npos;
    if (row.body[0] == "talk_a" || std::count(end.begin(), end.end(), ' ') > 1) row.voice = name;
    return row;
}

bool HasMotion(const std::string& name)
{
    return Rows().contains(name) || Clips().contains(name) || Rows().contains(AsPombo(name));
}

Act::Act(const std::string& name)
{
    static const MotionClip still;
    auto row = Find(name);
    auto clipOf = [](const std::string& n) {
        auto clip = Clips().find(n);
        if (clip != Clips().end()) return &clip->second;
        Log::Fail("there is no motion '" + n + "'");
        return &still;
    };
    for (auto& body : row.body) {
        auto star = body.find('*');
        auto* clip = clipOf(body.substr(0, star));
        spans.push_back({length, clip});
        for (auto& [time, event] : clip->events) events.push_back({length + time, event});
        length += clip->length * float(star == body.npos ? 1 : std::stoi(body.substr(star + 1)));
        talks |= clip->talks;
    }
    for (auto& o : row.over) over.push_back(clipOf(o));
    loop = row.body.size() == 1 && spans[0].clip->loop;
    shadow = spans[0].clip->shadow;
    flip = row.flip;
    voice = row.voice;
    talks |= !voice.empty();
    for (auto& [event, times] : row.events)
        for (float time : times) events.push_back({time, event});
    std::stable_sort(events.begin(), events.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [time, event] : events)
        if (event == voice) { voiceStart = time; break; }
}

size_t Act::SpanAt(float time) const
{
    size_t i = 0;
    for (size_t j = 1; j < spans.size(); ++j)
        if (spans[j].start <= time + 1e-9f) i = j;
    return i;
}

const std::map<int, int>& Act::HoldsAt(float time) const { return spans[SpanAt(time)].clip->holds; }

void Act::At(float time, Numbers& numbers, Dress& dress) const
{
    auto& rules = MotionRules::Get();
    size_t i = SpanAt(time);
    Numbers now;
    spans[i].clip->At(time - spans[i].start, now, dress);
    if (i && time - spans[i].start < rules.mix) {
        float u = SmoothStep((time - spans[i].start) / rules.mix);
        Numbers old;
        Dress gone;
        spans[i - 1].clip->At(time - spans[i - 1].start, old, gone);
        for (int c = 0; c < MotionWords().Count(); ++c)
            if (now.Has(c) || old.Has(c)) {
                float a = old.Get(c, rules.Rest(c));
                now.Set(c, a + (now.Get(c, rules.Rest(c)) - a) * u);
            }
    }
    numbers = rules.stance;
    for (int c = 0; c < int(now.known.size()); ++c)
        if (now.Has(c)) numbers.Set(c, now.Get(c));
    for (auto* clip : over) {
        float u = clip->loop ? 1 : SmoothStep(std::min(time, clip->length - time) / rules.mix);
        Numbers top;
        Dress worn = dress;
        clip->At(time, top, worn);
        for (int c = 0; c < int(top.known.size()); ++c)
            if (top.Has(c)) {
                float a = numbers.Get(c, rules.Rest(c));
                numbers.Set(c, a + (top.Get(c) - a) * u);
            }
        if (u > 0.5f) dress = worn;
    }
}
