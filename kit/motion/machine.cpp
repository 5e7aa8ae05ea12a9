/*
 * Builds a Machine from XML and keeps it as long as its pack lives. Machine::Read answers from a
 * cache and lets a MachineReader parse a path when it is first asked for. The reader goes over the
 * root's children twice, first to name the states and then to fill them, so that a way can lead to
 * a state further down. The helpers before it throw plain runtime errors that know no place; Check
 * catches them and adds path and line.
 */
#include "kit/motion/machine.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/numbers.h"
#include <pugixml.hpp>
#include <sstream>

// The index is what Way::to holds. Of two states with the same name the first is found.
std::optional<size_t> Machine::Find(const std::string& state) const
{
    auto found = std::find_if(states.begin(), states.end(), [&](auto& s) { return s.name == state; });
    return found == states.end() ? std::nullopt : std::optional(size_t(found - states.begin()));
}

static double Number(const std::string& text)
{
    if (auto number = NumberIn<double>(text)) return *number;
    throw std::runtime_error("'" + text + "' is not a number");
}

// An absent attribute counts as 0; one that is there must hold a number.
static double Number(pugi::xml_node node, const char* name) { return node.attribute(name) ? Number(std::string(node.attribute(name).value())) : 0; }

static bool IsYes(pugi::xml_node node, const char* name)
{
    std::string text = node.attribute(name).value();
    // Absent and empty both mean false. Other words are refused, so that "yes" does not quietly
    // become false.
    if (!text.empty() && text != "true" && text != "false") throw std::runtime_error("'" + text + "' is neither true nor false");
    return text == "true";
}

/// Numbers or a colour, and perhaps how they are reached: "1.12", "0 -90 out", "#ffd95e".
struct NumericValue { std::vector<double> parts; Keys::Ease ease = Keys::Ease::Flows; };

// No value means that the text can only be read as text. "0 -90 out" gives the parts 0 and -90 and
// the ease named "out". A word that is no number counts as an ease only at the end and after a
// number, so "happy" alone is a text.
static std::optional<NumericValue> NumericValueIn(const std::string& text)
{
    NumericValue value;
    auto words = Binder::Split(text, ' ');
    for (auto& word : words) {
        if (word[0] == '#') {
            auto color = Binder::Parse<Color>(word);
            // A colour sets all parts at once. "#ffd95e" has 7 characters and gives three; a
            // longer one brings its alpha as a fourth.
            value.parts = {color.r, color.g, color.b};
            if (word.size() > 7) value.parts.push_back(color.a);
        } else if (auto number = NumberIn<double>(word)) value.parts.push_back(*number);
        else if (!value.parts.empty() && &word == &words.back()) value.ease = Keys::EaseNamed(word);
        else return {};
    }
    return value.parts.empty() ? std::nullopt : std::optional(value);
}

/// A field may be made of numbers or not: only its owner can tell. So both readings are kept, where there are two.
static void AddKey(Machine::Move& move, double time, const std::string& text, bool jumps)
{
    auto value = NumericValueIn(text);
    // The first key decides how many parts there are: texts is empty only then, since each call
    // adds to it. Later keys made of numbers must have as many.
    if (move.texts.empty() && value) move.numbers.resize(value->parts.size());
    if (value && value->parts.size() != move.numbers.size()) throw std::runtime_error("the values of '" + move.what + "' are not alike");
    // One key that is no number ends the reading as numbers for the whole move. The count is 0
    // from then on, so a key of numbers that comes later throws.
    if (!value) move.numbers.clear();
    for (size_t i = 0; i < move.numbers.size(); ++i) {
        // A set at time 0 becomes a Keys made of the value alone; a later one is added with Hold
        // in place of the ease in its text.
        if (jumps && time == 0) move.numbers[i] = Keys(value->parts[i]);
        else move.numbers[i].Add(time, value->parts[i], jumps ? Keys::Ease::Hold : value->ease);
    }
    move.texts.push_back({time, text});
}

static Machine::Condition ReadCondition(const std::string& text)
{
    // "!open" gives HoldsNot for "open", "open" gives Holds, and "speed above 3" gives Above with
    // 3. Two words, or an unknown one in the middle, throw.
    auto words = Binder::Split(text, ' ');
    if (words.size() == 1 && text[0] == '!') return {text.substr(1), Machine::Condition::HoldsNot};
    if (words.size() == 1) return {text};
    static const std::map<std::string, Machine::Condition::Kind> kinds{{"is", Machine::Condition::Is},
        {"below", Machine::Condition::Below}, {"above", Machine::Condition::Above}};
    auto kind = words.size() == 3 ? kinds.find(words[1]) : kinds.end();
    if (kind == kinds.end()) throw std::runtime_error("'" + text + "' is no condition");
    return {words[0], kind->second, float(Number(words[2]))};
}

namespace {

/// Goes through the file. What goes wrong is told with its line.
class MachineReader {
public:
    MachineReader(std::string path, std::string_view text) : path(std::move(path)), text(text) {}

    std::shared_ptr<const Machine> Read()
    {
        pugi::xml_document file;
        if (auto result = file.load_buffer(text.data(), text.size()); !result) throw At(result.offset, result.description());
        auto root = file.first_child();
        // This also gives states its final size: the references handed to ReadState below would
        // break if the vector still grew.
        for (auto node : root.children())
            if (node.name() == std::string_view("state")) machine.states.emplace_back().name = node.attribute("name").value();
        if (machine.states.empty()) throw At(root.offset_debug(), "there is no state");
        // Counts the state nodes in the order of the first pass, so two states with the same name
        // still get their own contents.
        size_t next = 0;
        for (auto node : root.children()) {
            if (node.name() == std::string_view("state")) ReadState(node, machine.states[next++]);
            else if (node.name() == std::string_view("any")) ReadParts(node, nullptr, machine.always);
            else throw At(node.offset_debug(), "a machine has no <" + std::string(node.name()) + ">");
        }
        // The machine is moved out, so a reader is good for one Read.
        return std::make_shared<Machine>(std::move(machine));
    }

private:
    void ReadState(pugi::xml_node node, Machine::State& state)
    {
        Check(node, {"name", "seconds", "loops"}, [&] { state.loops = IsYes(node, "loops"); });
        ReadParts(node, &state, state.ways);
        // This comes after the parts because keys, sets and calls push the length up to their own
        // times, and given seconds must win. With the last key at 1.2, seconds="2" makes 2 and
        // seconds="0.5" makes 0.5. The test for loops covers a length from either source.
        Check(node, {"name", "seconds", "loops"}, [&] {
            if (node.attribute("seconds")) state.length = Number(node, "seconds");
            if (state.loops && state.length < 0.01) throw std::runtime_error("a loop needs its seconds");
        });
    }

    // Without a state, as for "any", only "go" is let through: the other kinds need a state to be
    // stored in.
    void ReadParts(pugi::xml_node node, Machine::State* state, std::vector<Machine::Way>& ways)
    {
        for (auto part : node.children()) {
            std::string kind = part.name();
            if (kind == "go") Check(part, {"to", "when", "after", "mix"}, [&] { ways.push_back(ReadWay(part)); });
            else if (state && kind == "move") Check(part, {"what", "keys"}, [&] { ReadMove(part, *state); });
            else if (state && kind == "set") Check(part, {"what", "to", "at"}, [&] {
                // Each set is a move of its own with a single key, at 0 when "at" is absent.
                AddKey(state->moves.emplace_back(Machine::Move{part.attribute("what").value(), {}, {}}), Number(part, "at"),
                    part.attribute("to").value(), true);
                state->length = std::max(state->length, Number(part, "at"));
            });
            else if (state && kind == "call") Check(part, {"what", "at"}, [&] {
                state->calls.push_back({Number(part, "at"), part.attribute("what").value()});
                state->length = std::max(state->length, Number(part, "at"));
            });
            else throw At(part.offset_debug(), "there can be no <" + kind + "> here");
        }
    }

    static void ReadMove(pugi::xml_node node, Machine::State& state)
    {
        auto& move = state.moves.emplace_back(Machine::Move{node.attribute("what").value(), {}, {}});
        for (auto& key : Binder::Split(node.attribute("keys").value(), ';')) {
            auto blank = key.find(' ');
            if (blank == key.npos) throw std::runtime_error("'" + key + "' is no key: it wants a time and a value");
            // The first blank parts time from value: "0.5 0 -90 out" is time 0.5 and value "0 -90
            // out".
            double time = Number(key.substr(0, blank));
            AddKey(move, time, key.substr(key.find_first_not_of(' ', blank)), false);
            state.length = std::max(state.length, time);
        }
        if (move.texts.empty()) throw std::runtime_error("'" + move.what + "' has no keys");
    }

    Machine::Way ReadWay(pugi::xml_node node) const
    {
        Machine::Way way;
        auto to = machine.Find(node.attribute("to").value());
        if (!to) throw std::runtime_error("there is no state '" + std::string(node.attribute("to").value()) + "'");
        way.to = *to, way.mix = Number(node, "mix");
        for (auto& condition : Binder::Split(node.attribute("when").value(), ';')) way.conditions.push_back(ReadCondition(condition));
        std::string after = node.attribute("after").value();
        // A way with neither "when" nor "after" waits for the end. With "when" alone atEnd is
        // false and after is 0; with after="end" the conditions are kept beside it.
        way.atEnd = after == "end" || (after.empty() && way.conditions.empty());
        if (!way.atEnd) way.after = Number(node, "after");
        return way;
    }

    template <class F>
    void Check(pugi::xml_node node, std::initializer_list<std::string_view> attributes, F read) const
    {
        // An unknown attribute stops the reading, so a misspelt one is not silently ignored. This
        // throw stands outside the try because it has its line already.
        for (auto attribute : node.attributes())
            if (std::find(attributes.begin(), attributes.end(), attribute.name()) == attributes.end())
                throw At(node.offset_debug(), "<" + std::string(node.name()) + "> has no '" + attribute.name() + "'");
        try {
            read();
        } catch (const std::runtime_error& error) {
            throw At(node.offset_debug(), error.what());
        }
    }

    TemplateError At(ptrdiff_t offset, const std::string& what) const
    {
        return TemplateError(path + ":" + std::to_string(1 + std::count(text.begin(), text.begin() + offset, '\n')) + ": " + what);
    }

    std::string path;
    // Only a view: the text must outlive the reader.
    std::string_view text;
    Machine machine;
};

}

std::shared_ptr<const Machine> Machine::Read(const PackedFile& file)
{
    // The keys are weak, so the cache keeps no pack alive; owner_less can still order them once a
    // pack has gone.
    static std::map<std::weak_ptr<const Pack>, std::map<std::string, std::shared_ptr<const Machine>>, std::owner_less<>> known;
    std::erase_if(known, [](auto& machines) { return machines.first.expired(); });
    // "door" and "door.xml" share one entry.
    auto path = file.name.ends_with(".xml") ? file.name : file.name + ".xml";
    auto pack = Assets::Holder(path, file.pack);
    if (!pack) return Log::Fail("there is no machine '" + file.name + "'"), nullptr;
    auto [machine, isNew] = known[pack].try_emplace(path);
    // The entry is there, still null, before the reading starts. A file that fails leaves it null,
    // and later calls get that null without parsing again while the pack lives.
    if (isNew) Guard("a machine", [&] { machine->second = MachineReader(path, pack->Read(path).value_or("")).Read(); });
    return machine->second;
}
