/*
 * Loads clips, rows of names and rules from the pack, once each when first asked for, and turns
 * the name of a motion into an Act that gives the numbers and the dress of a moment. Act::Of looks
 * the name up, lays its clips end to end, mirrors them where that is possible and keeps the
 * result. Act::At then asks the clip of that time, mixes it with the one before and lays others
 * over it. Channels, slots and parts share the numbers of MotionWords. Reading clips asks the
 * rules for rests, so reading the rules must never ask for clips.
 */
#include "kit/motion/clips.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <nlohmann/json.hpp>
#include <set>

using Json = nlohmann::json;

int Words::operator[](const std::string& word)
{
    // A word's number is its place in texts. Nothing is ever taken out, so a number once given
    // stays good. An unknown word is added, which may move the list, so a reference from Text must
    // not be kept across this call.
    auto [known, isNew] = numbers.try_emplace(word, int(texts.size()));
    if (isNew) texts.push_back(word);
    return known->second;
}

Words& MotionWords()
{
    static Words words;
    return words;
}

void Numbers::MixWith(const Numbers& others, double share)
{
    auto& rules = MotionRules::Get();
    for (int c = 0; c < std::max(Count(), others.Count()); ++c) {
        if (!Has(c) && !others.Has(c)) continue;
        // A channel that only one side names is mixed with its rest: with a rest of 1 and others
        // at 2, a share of 0.25 gives 1.25.
        double rest = rules.Rest(c), now = Get(c, rest);
        Set(c, now + (others.Get(c, rest) - now) * share);
    }
}

void Numbers::CoverWith(const Numbers& others, double share)
{
    auto& rules = MotionRules::Get();
    for (int c = 0; c < others.Count(); ++c) {
        if (!others.Has(c)) continue;
        double now = Get(c, rules.Rest(c));
        Set(c, now + (others.Get(c) - now) * share);
    }
}

// ---- reading

/// Hands each entry of a file to a reader. One that is damaged is told, and the others still count.
template <class Reader>
static void ReadEach(const std::string& path, Reader read)
{
    auto text = Assets::Read(path);
    if (!text) return;
    // The false keeps parse from throwing: a file that is no JSON comes back discarded and is told
    // as a whole, while errors inside an entry are caught one by one below.
    auto json = Json::parse(*text, nullptr, false);
    if (json.is_discarded()) return Log::Fail(path + " is damaged");
    for (auto& [name, entry] : json.items()) {
        try {
            read(name, entry);
        } catch (const std::exception& error) {
            Log::Fail(path + ": '" + name + "' is damaged: " + error.what());
        }
    }
}

/// One value may stand for a list.
template <class T>
static std::vector<T> Many(const Json& json)
{
    return json.is_array() ? json.get<std::vector<T>>() : std::vector<T>{json.get<T>()};
}

/// Values that change at once; null takes back what was set.
template <class T>
static void ReadSteps(const Json& clip, const char* kind, std::vector<MotionClip::Steps<T>>& all)
{
    // Must come first: clip is const, and [] on a const Json may not be asked for a key that is
    // not there.
    if (!clip.contains(kind)) return;
    auto value = [](const Json& v) { return v.is_null() ? std::optional<T>() : std::optional<T>(v.template get<T>()); };
    for (auto& [name, keys] : clip[kind].items()) {
        MotionClip::Steps<T> steps{MotionWords()[name], {}, !keys.is_array()};
        if (steps.constant) steps.keys.push_back({0, value(keys)});
        else for (auto& key : keys) steps.keys.push_back({key.at(0).template get<double>(), value(key.at(1))});
        if (steps.keys.empty()) throw std::runtime_error(name + " has no keys");
        all.push_back(std::move(steps));
    }
}

static MotionClip ReadClip(const Json& json)
{
    auto& word = MotionWords();
    MotionClip clip;
    clip.length = json.at("length");
    clip.travel = json.value("travel", 0.0f);
    clip.loop = json.value("loop", false);
    clip.shadow = json.value("shadow", true);
    clip.calm = json.value("calm", false);
    // Looped time is divided by the length, so it must be above 0. The throw ends in ReadEach,
    // which leaves out this clip alone.
    if (clip.length <= 0) throw std::runtime_error("it has no length");
    for (auto& [name, keys] : json.at("move").items()) {
        // A bare number becomes Keys that hold it at all times. Listed keys are added as they
        // come, so the file must have them in order of time.
        MotionClip::Channel channel{word[name], MotionRules::Get().Rest(word[name]), keys.is_array() ? Keys() : Keys(keys.get<double>())};
        if (keys.is_array())
            for (auto& key : keys) channel.keys.Add(key.at(0), key.at(1), key.size() > 2 ? Keys::EaseNamed(key[2]) : Keys::Ease::Flows);
        if (channel.keys.IsEmpty()) throw std::runtime_error(name + " has no keys");
        clip.moves.push_back(std::move(channel));
    }
    ReadSteps(json, "wear", clip.wears);
    ReadSteps(json, "z", clip.orders);
    if (json.contains("events"))
        for (auto& [name, times] : json["events"].items())
            for (double time : Many<double>(times)) clip.events.push_back({time, name});
    if (json.contains("hold"))
        for (auto& [thing, hand] : json["hold"].items()) clip.holds[word[thing]] = word[hand.get<std::string>()];
    return clip;
}

static const auto& Clips()
{
    static const auto clips = [] {
        std::map<std::string, MotionClip> all;
        ReadEach("motion/clips.json", [&](auto& name, auto& json) { all.emplace(name, ReadClip(json)); });
        return all;
    }();
    return clips;
}

struct Row { std::vector<std::string> body, over; std::vector<std::pair<double, std::string>> events; bool flip = false; };

static const auto& Rows()
{
    static const auto rows = [] {
        std::map<std::string, Row> all;
        // The key of the entry is not used: a row is known by its own "name", and emplace keeps
        // the first of two rows that share one.
        ReadEach("motion/names.json", [&](auto&, const Json& json) {
            Row row{Many<std::string>(json.at("body")), {}, {}, json.value("flip", false)};
            if (row.body.empty()) throw std::runtime_error("it has no body");
            if (json.contains("over")) row.over = Many<std::string>(json["over"]);
            if (json.contains("events"))
                for (auto& [name, times] : json["events"].items())
                    for (double time : Many<double>(times)) row.events.push_back({time, name});
            all.emplace(json.at("name").get<std::string>(), row);
        });
        return all;
    }();
    return rows;
}

static void ReadRule(MotionRules& rules, const std::string& name, const Json& json)
{
    auto& word = MotionWords();
    auto numbers = [&](const Json& named) {
        std::vector<std::pair<int, double>> all;
        for (auto& [channel, value] : named.items()) all.push_back({word[channel], value});
        return all;
    };
    auto addSprings = [&](const std::string& figure, const Json& springs) {
        for (auto& [part, s] : springs.items()) rules.springs[figure][word[part]] = {s.at(0), s.at(1), s.at(2), s.at(3), s.at(4), s.at(5)};
    };
    if (name == "friends") rules.first = json.at("first"), rules.marks = json.at("marks").get<std::vector<std::string>>();
    if (name == "stance") for (auto [channel, value] : numbers(json)) rules.stance.Set(channel, value);
    if (name == "mix") rules.mix = json;
    if (name == "breath") rules.breathTime = json.at("time"), rules.breathTorso = json.at("torso"), rules.breathHead = json.at("head");
    if (name == "blink") rules.blinkEvery = json.at("every"), rules.blinks = json.at("at").get<std::vector<double>>();
    if (name == "talk") {
        rules.talkFrame = json.at("frame"), rules.quiet = json.at("quiet"), rules.loud = json.at("loud");
        rules.soft = Many<std::string>(json.at("soft")), rules.shapes = Many<std::string>(json.at("shapes"));
        rules.talkAdds = numbers(json.at("add"));
    }
    if (name == "fit") for (auto& [figure, adds] : json.items()) rules.fits[figure] = numbers(adds);
    if (name == "follow") addSprings("", json);
    if (name == "follow_of") for (auto& [figure, own] : json.items()) addSprings(figure, own);
    if (name == "words") rules.suggestions = json.get<decltype(rules.suggestions)>();
}

const MotionRules& MotionRules::Get()
{
    static const auto rules = [] {
        MotionRules all;
        ReadEach("motion/rules.json", [&](auto& name, auto& json) { ReadRule(all, name, json); });
        // Waits until the whole file is read, so the order of its entries does not matter. Only
        // figures named in "fit" get the springs meant for all.
        for (auto& [figure, adds] : all.fits) all.springs[figure].insert(all.springs[""].begin(), all.springs[""].end());       // but its own stay
        return all;
    }();
    return rules;
}

double MotionRules::Rest(int channel) const
{
    if (stance.Has(channel)) return stance.Get(channel);
    auto& name = MotionWords().Text(channel);
    return name.ends_with(".sx") || name.ends_with(".sy") ? 1 : 0;
}

void MotionRules::AddBreath(Numbers& numbers, double time) const
{
    static const int torso = MotionWords()["torso.q"], head = MotionWords()["head.y"];
    // With a breathTime of 2.4 the sine is 1 at 0.6 and -1 at 1.8. So the torso goes between
    // -breathTorso and 0, to one side only, while the head swings as far one way as the other. Add
    // counts from 0, not from rest, where a channel is not there yet.
    double breath = std::sin(2 * 3.14159265358979323846 * time / breathTime);
    numbers.Add(torso, -breathTorso * (1 + breath) / 2);
    numbers.Add(head, -breathHead * breath);
}

// ---- one clip

template <class T>
static std::optional<T> StepAt(const MotionClip::Steps<T>& steps, double time, double length, bool loop)
{
    if (steps.constant) return steps.keys[0].second;
    if (loop) time -= std::floor(time / length) * length;
    // In a loop, the time before the first key belongs to the last key of the round before: keys
    // at 0.2 and 0.6 in a length of 1 give, at 1.1, the value of 0.6. Without a loop nothing is
    // set yet. The last key that fits wins, so they must be in order of time.
    auto value = loop ? steps.keys.back().second : std::optional<T>();
    for (auto& [at, v] : steps.keys)
        if (at <= time + 1e-6) value = v;
    return value;
}

void MotionClip::At(double time, Numbers& numbers, Dress& dress) const
{
    // An empty step, be it null or a first key still to come, also takes off what dress had in
    // that slot before. Slots that the clip does not name are left alone.
    auto take = [&](auto& all, auto& into) {
        for (auto& steps : all) {
            if (auto value = StepAt(steps, time, length, loop)) into[steps.name] = *value;
            else into.erase(steps.name);
        }
    };
    for (auto& channel : moves) numbers.Set(channel.name, channel.keys.At(time, channel.rest, length, loop));
    take(wears, dress.slots);
    take(orders, dress.order);
}

// ---- what a name asks for

static std::string Replaced(std::string text, const std::string& what, const std::string& with)
{
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
    return text;
}

/// All friends move alike: names that differ only in the mark of who moves are one motion.
static std::string WithoutFriend(const std::string& name)
{
    // The slash in front lets a mark at the very start be found like the others. The sign before a
    // mark stays: with a mark "bo_", "town/bo_wave" becomes "town/wave".
    auto marked = "/" + name;
    for (auto& mark : MotionRules::Get().marks)
        for (std::string before : {"/", "_"}) marked = Replaced(marked, before + mark, before);
    return marked.substr(1);
}

/// The row that was written for another friend: the first one's, if he has one. Empty when nobody has.
static std::string OfAnotherFriend(const std::string& name)
{
    static const auto names = [] {
        std::map<std::string, std::string> all;
        auto& marks = MotionRules::Get().marks;
        // Two rounds, because emplace keeps what came first: rows with the first mark, then all
        // others. Without marks the first round takes none and the second takes all.
        for (bool isFirsts : {true, false})
            for (auto& [row, entry] : Rows())
                if (isFirsts == (!marks.empty() && ("/" + row).find("/" + marks[0]) != row.npos)) all.emplace(WithoutFriend(row), row);
        return all;
    }();
    auto known = names.find(WithoutFriend(name));
    return known == names.end() ? "" : known->second;
}

static std::string InWords(const std::string& name)
{
    // Begins with a space and never doubles one, so "Town/Wave__Left" becomes " town wave left"
    // and a suggestion can ask for the beginning of a word. The cast is needed because tolower is
    // undefined for a negative char.
    std::string plain = " ";
    for (char c : name) {
        if (c == '_' || c == '/' || c == '.') c = ' ';
        if (c != ' ' || plain.back() != ' ') plain += char(std::tolower(static_cast<unsigned char>(c)));
    }
    return plain;
}

static Row Find(const std::string& name)
{
    // The name itself goes before another friend's, and a row before a clip. If neither is there,
    // the words decide: "town/wave_left" looks for a suggestion in " wave left", then in the whole
    // name, and is flipped. The earliest suggestion that fits wins, so their order in the file
    // counts.
    for (auto& n : {name, OfAnotherFriend(name)}) {
        if (auto row = Rows().find(n); row != Rows().end()) return row->second;
        if (Clips().contains(n)) return {{n}, {}, {}};
    }
    auto last = InWords(name.substr(name.rfind('/') + 1));
    Row row{{"talk_a"}, {}, {}, last.find("left") != last.npos && last.find("left to right") == last.npos};
    auto& suggestions = MotionRules::Get().suggestions;
    for (auto& text : {last, InWords(name)}) {
        auto word = std::find_if(suggestions.begin(), suggestions.end(), [&](auto& s) { return text.find(s.first) != text.npos; });
        if (word == suggestions.end()) continue;
        row.body = {word->second};
        break;
    }
    return row;
}

bool HasMotion(const std::string& name) { return Rows().contains(name) || Clips().contains(name) || !OfAnotherFriend(name).empty(); }

static const MotionClip* ClipNamed(const std::string& name)
{
    // Stands in for a missing clip: one second long and moving nothing, so callers never get null
    // or a length of 0.
    static const MotionClip still;
    auto clip = Clips().find(name);
    if (clip != Clips().end()) return &clip->second;
    Log::Fail("there is no motion '" + name + "'");
    return &still;
}

/// "armL.x" is "armR.x"; what has no side is itself.
static std::string OtherSide(std::string name)
{
    // The letter before the dot, or the last one without a dot, tells the side. So a name may
    // neither be empty nor begin with a dot.
    auto& last = name[std::min(name.find('.'), name.size()) - 1];
    last = last == 'L' ? 'R' : last == 'R' ? 'L' : last;
    return name;
}

/// Angles of what has two sides count outwards, all others to the right.
static bool IsTurnedRound(const std::string& channel)
{
    auto kind = channel.substr(std::min(channel.find('.'), channel.size()));
    if (kind == ".x") return true;
    // So "head" and "stepL.a" change their sign. "armL" does not, as changing sides is enough for
    // it, nor do "squash" and "head.y".
    return OtherSide(channel) == channel ? kind.empty() && channel != "squash" : channel.starts_with("step") && kind == ".a";
}

/// What one hand did the other one does, and his tail stays where it is. None when he is seen from the side, or has
/// something with him: then all of him must be mirrored.
static const MotionClip* WithOtherHand(const MotionClip& clip)
{
    static std::map<const MotionClip*, MotionClip> all;
    static const std::set<std::string> worn{"eye", "eyeL", "eyeR", "mouth", "hand", "handL", "handR", "foot", "footL", "footR"};
    auto& word = MotionWords();
    if (std::any_of(clip.moves.begin(), clip.moves.end(), [&](auto& move) { return word.Text(move.name) == "side"; })) return nullptr;
    if (std::any_of(clip.wears.begin(), clip.wears.end(), [&](auto& wear) { return !worn.contains(word.Text(wear.name)); })) return nullptr;
    // Only a new copy is mirrored, since doing it again would turn it back. It is found by the
    // clip's address, so clips must stay where they are, as those in Clips() do.
    auto [known, isNew] = all.try_emplace(&clip, clip);
    if (!isNew) return &known->second;
    // OtherSide works on its own copy of the text, which matters because word[] may add a word and
    // move the texts.
    auto swap = [&](int& name) { name = word[OtherSide(word.Text(name))]; };
    for (auto& move : known->second.moves) {
        if (IsTurnedRound(word.Text(move.name))) move.keys = -move.keys;
        swap(move.name);
    }
    for (auto& wear : known->second.wears) {
        swap(wear.name);
        for (auto& [time, look] : wear.keys)
            if (look == "left" || look == "right") look = look == "left" ? "right" : "left";
    }
    for (auto& order : known->second.orders) swap(order.name);
    return &known->second;
}

const Act& Act::Of(const std::string& name)
{
    static std::map<std::string, Act> all;
    // Entries of a map keep their place, so references given out stay good when other names are
    // added.
    auto [known, isNew] = all.try_emplace(name);
    auto& act = known->second;
    if (!isNew) return act;
    auto row = Find(name);
    act.events = row.events;
    for (auto& body : row.body) {                   // "walk*3" goes on for three lengths
        auto star = body.find('*');
        auto* clip = ClipNamed(body.substr(0, star));
        // One span, however many rounds: with a clip of 0.8 and an event at 0.2, "walk*3" lasts
        // 2.4 and has events at 0.2, 1.0 and 1.8. Anything but a number above 0 after the star
        // counts as one round.
        act.spans.push_back({act.length, clip});
        for (int rounds = star == body.npos ? 1 : std::max(1, std::atoi(body.c_str() + star + 1)); rounds--; act.length += clip->length)
            for (auto& [time, event] : clip->events) act.events.push_back({act.length + time, event});
    }
    for (auto& clip : row.over) act.over.push_back(ClipNamed(clip));
    // Points at the places that hold the clips, so that all are exchanged or none: if a single one
    // cannot be mirrored, flip stays set for the whole act. Spans and over must not grow from here
    // on, or these pointers go stale.
    std::vector<const MotionClip**> clips;
    for (auto& span : act.spans) clips.push_back(&span.clip);
    for (auto& clip : act.over) clips.push_back(&clip);
    if (row.flip && std::all_of(clips.begin(), clips.end(), [](auto clip) { return WithOtherHand(**clip); })) {
        for (auto clip : clips) *clip = WithOtherHand(**clip);
        row.flip = false;
    }
    // Stable, so at the same moment the row's own events come before those of its clips.
    std::stable_sort(act.events.begin(), act.events.end(), [](auto& a, auto& b) { return a.first < b.first; });
    act.loop = row.body.size() == 1 && act.spans[0].clip->loop;
    act.shadow = act.spans[0].clip->shadow;
    act.calm = act.loop && act.over.empty() && act.spans[0].clip->calm;
    act.travel = act.spans[0].clip->travel;
    act.flip = row.flip;
    return act;
}

double Act::StepAfter(const Act& before, double place) const
{
    // A place 2.5 seconds into a clip of 0.8 goes on at 0.1. A mirrored copy is a clip of its own,
    // so a change of hands begins at 0.
    auto* clip = spans[0].clip;
    return travel > 0 && loop && over.empty() && before.loop && before.spans[0].clip == clip
        && before.flip == flip ? std::fmod(place, clip->length) : 0;
}

size_t Act::SpanAt(double time) const
{
    // Searches from the end for the last span that has begun; a time before 0 gets the first. The
    // small margin keeps rounding from missing a start.
    size_t i = spans.size() - 1;
    while (i && spans[i].start > time + 1e-9) --i;
    return i;
}

void Act::At(double time, Numbers& numbers, Dress& dress) const
{
    auto& rules = MotionRules::Get();
    size_t i = SpanAt(time);
    Numbers now;
    spans[i].clip->At(time - spans[i].start, now, dress);
    // The clip before plays on past its end while the new one comes in; with a mix of 0.18 they
    // are even after 0.09. Its dress is dropped, as that changes at once.
    if (double since = time - spans[i].start; i && since < rules.mix) {
        Numbers before;
        Dress worn;
        spans[i - 1].clip->At(time - spans[i - 1].start, before, worn);
        before.MixWith(now, SmoothStep(since / rules.mix));
        now = before;
    }
    numbers.CoverWith(now);
    for (auto* clip : over) {
        // A loop covers fully. Others come and go softly: with a mix of 0.18 and a length of 1,
        // the share at 0.955 is SmoothStep(0.25), about 0.16. Past the end it is clamped to 0.
        double share = clip->loop ? 1 : SmoothStep(std::min(time, clip->length - time) / rules.mix);
        Numbers top;
        // A copy, because At also erases slots: the dress is taken over as a whole, or not at all.
        Dress worn = dress;
        clip->At(time, top, worn);
        numbers.CoverWith(top, share);
        if (share > 0.5) dress = worn;
    }
}
