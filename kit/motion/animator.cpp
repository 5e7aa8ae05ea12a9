#include "kit/files/pack.h"
#include "kit/kit.h"
#include <pugixml.hpp>
#include <sstream>

REGISTER(Animator)

struct Animator::Machine {
    struct Target { std::string path, component, field; };          // "Float Image.color.a"
    struct Move { Target target; Curve curve; };
    struct Deed { float time; Target target; std::string value, call; };
    struct Way { std::string to; std::vector<std::string> conditions; };
    struct State { std::string name; float length = 0; bool loops = false; std::vector<Move> moves; std::vector<Deed> deeds; std::vector<Way> ways; };

    std::vector<State> states;
    std::vector<Way> always;

    int Find(std::string_view name) const
    {
        auto found = std::find_if(states.begin(), states.end(), [&](auto& state) { return state.name == name; });
        return found == states.end() ? -1 : int(found - states.begin());
    }
};

struct Animators {
    static inline std::vector<Ref<Animator>> all;
    static void Step()
    {
        static double last = 0;
        float passed = float(std::clamp(Clock::Now() - std::exchange(last, Clock::Now()), 0.0, 0.4));
        for (size_t i = 0; i < all.size(); ++i)
            if (auto one = all[i]; one && one->IsActive()) Guard(*one, [&] { one->Step(passed * one->speed); });
        std::erase_if(all, [](auto& one) { return !one; });
    }
    static inline const bool joined = (World::stateMachines = Step, true);
};

// ---- the file

static std::vector<std::string> Parts(const std::string& text, char between)
{
    std::vector<std::string> parts;
    std::istringstream all(text);
    for (std::string part; std::getline(all >> std::ws, part, between);) parts.push_back(part.substr(0, part.find_last_not_of(' ') + 1));
    return parts;
}

static auto ReadTarget(const std::string& text)
{
    struct { std::string path = ".", component, field; } target;
    auto blank = text.rfind(' ');
    if (blank != text.npos) target.path = text.substr(0, blank);
    target.field = text.substr(blank + 1);                          // npos + 1 is the beginning
    if (std::isupper(static_cast<unsigned char>(target.field[0]))) {
        auto dot = target.field.find('.');
        target.component = target.field.substr(0, dot);
        target.field = target.field.substr(dot + 1);
    }
    return target;
}

std::shared_ptr<const Animator::Machine> Animator::Read(const std::string& name)
{
    static std::map<std::string, std::weak_ptr<const Machine>> known;
    if (auto machine = known[name].lock()) return machine;
    pugi::xml_document file;
    auto text = Assets::Read(name);
    if (!text) return {};
    if (auto result = file.load_buffer(text->data(), text->size()); !result) return Log::Fail(name + ": " + result.description()), nullptr;

    auto target = [](pugi::xml_node node) {
        auto [path, component, field] = ReadTarget(node.attribute("what").value());
        return Machine::Target{path, component, field};
    };
    auto ways = [](pugi::xml_node node) {
        std::vector<Machine::Way> all;
        for (auto way : node.children("go")) all.push_back({way.attribute("to").value(), Parts(way.attribute("when").value(), ';')});
        return all;
    };
    auto machine = std::make_shared<Machine>();
    for (auto node : file.first_child().children("state")) {
        Machine::State state{node.attribute("name").value(), node.attribute("seconds").as_float(), node.attribute("loops").as_bool(), {}, {}, ways(node)};
        for (auto move : node.children("move")) {
            Machine::Move made{target(move), {}};
            for (auto& key : Parts(move.attribute("keys").value(), ';')) {
                std::istringstream numbers(key);
                numbers.imbue(std::locale::classic());
                auto& made_key = made.curve.keys.emplace_back();
                numbers >> made_key.time >> made_key.value >> made_key.slopeIn >> made_key.slopeOut;
            }
            state.moves.push_back(std::move(made));
        }
        for (auto deed : node.children()) {
            if (deed.name() == std::string_view("set")) state.deeds.push_back({deed.attribute("at").as_float(), target(deed), deed.attribute("to").value(), ""});
            if (deed.name() == std::string_view("call")) state.deeds.push_back({deed.attribute("at").as_float(), {}, "", deed.attribute("what").value()});
        }
        std::stable_sort(state.deeds.begin(), state.deeds.end(), [](auto& a, auto& b) { return a.time < b.time; });
        machine->states.push_back(std::move(state));
    }
    machine->always = ways(file.first_child().child("any"));
    known[name] = machine;
    return machine;
}

// ---- asked from outside

void Animator::Bind(Binder& b) { b("machine", machine)("speed", speed); }
void Animator::AtCreation() { Animators::all.push_back(this); }
void Animator::Fire(const std::string& trigger) { Set(trigger, 1); }

float Animator::Get(const std::string& name) const
{
    auto found = values.find(name);
    return found == values.end() ? 0 : found->second;
}

std::string Animator::State() const { return state < 0 ? "" : plan->states[size_t(state)].name; }

float Animator::LengthOf(const std::string& name) const
{
    int found = plan ? plan->Find(name) : -1;
    return found < 0 ? 0 : plan->states[size_t(found)].length;
}

void Animator::Play(const std::string& name, float from)
{
    if (int found = plan ? plan->Find(name) : -1; found >= 0) Enter(found, from);
    else Log::Fail("the machine '" + machine + "' has no state '" + name + "'");
}

void Animator::WhenEnabled()
{
    plan = machine.empty() ? nullptr : Read(machine);
    state = -1;
    if (plan && !plan->states.empty()) Enter(0);
}

// ---- each frame

static Ref<Component> FindComponent(Object& object, const std::string& type)
{
    for (auto& component : object.Components())
        if (auto name = TypeName(typeid(*component)); name == type || name.ends_with(":" + type)) return component.get();
    throw TemplateError("'" + object.name + "' has no " + type);
}

void Animator::Enter(int next, float from)
{
    auto before = State();
    state = next, seconds = from;
    numbers.clear(), owners.clear();
    for (auto& [target, curve] : plan->states[size_t(state)].moves) {
        auto on = object->Find(target.path);
        if (!on) throw TemplateError(machine + ": there is no object '" + target.path + "' below '" + object->name + "'");
        float* number = nullptr;
        if (target.component.empty()) number = Binder::FindNumber(*on, target.field), owners.push_back(on.Get());
        else {
            auto component = FindComponent(*on, target.component);
            number = Binder::FindNumber(*component, target.field), owners.push_back(component.Get());
        }
        if (!number) throw TemplateError(machine + ": '" + target.field + "' is no number of '" + on->name + "'");
        numbers.push_back(number);
    }
    if (!before.empty()) Left.Raise(before);
    Entered.Raise(State());
    if (state == next && from == 0) Happen(-1, 0);
}

/// "Burst" and "!asleep" ask for triggers and switches, "wind < 3" for numbers.
bool Animator::Holds(const std::string& condition)
{
    std::istringstream words(condition);
    std::string name, sign;
    float value = 0;
    if (!(words >> name >> sign >> value)) return condition[0] == '!' ? Get(condition.substr(1)) == 0 : Get(condition) != 0;
    float now = Get(name);
    return sign == "<" ? now < value : sign == ">" ? now > value : now == value;
}

void Animator::Happen(float from, float to)
{
    auto machineNow = plan;
    int now = state;
    for (auto& deed : machineNow->states[size_t(now)].deeds) {
        if (deed.time <= from + 1e-5f || deed.time > to + 1e-5f || state != now) continue;
        if (!deed.call.empty()) { CallHandler(*object, deed.call); continue; }
        auto on = object->Find(deed.target.path);
        if (!on) throw TemplateError(machine + ": there is no object '" + deed.target.path + "'");
        if (deed.target.field == "shown") on->Show(deed.value == "true");
        else if (deed.target.component.empty()) Binder::SetFields(*on, *on, {{deed.target.field, deed.value}});
        else Binder::SetFields(*FindComponent(*on, deed.target.component), *on, {{deed.target.field, deed.value}});
    }
}

void Animator::Step(float passed)
{
    if (state < 0) return;
    auto machineNow = plan;
    auto& here = machineNow->states[size_t(state)];
    int before = state;
    float from = seconds, length = here.length;
    seconds += passed;
    Happen(from, std::min(seconds, length));
    if (state != before) return;
    bool isOver = seconds >= length - 1e-5f;
    if (isOver && here.loops && length > 0) {
        seconds = std::fmod(seconds, length);
        Happen(-1, seconds);
    }
    for (size_t i = 0; i < numbers.size(); ++i)
        if (owners[i]) *numbers[i] = here.moves[i].curve(std::min(seconds, length));

    for (auto* ways : {&machineNow->always, &here.ways})
        for (auto& way : *ways) {
            bool holds = way.conditions.empty() ? isOver && !here.loops : std::all_of(way.conditions.begin(), way.conditions.end(), [this](auto& c) { return Holds(c); });
            if (!holds) continue;
            for (auto& condition : way.conditions)
                if (std::isupper(static_cast<unsigned char>(condition[0])) && condition.find(' ') == condition.npos) TakeBack(condition);       // a trigger is used up
            return Play(way.to);
        }
}
