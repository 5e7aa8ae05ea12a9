#include "kit/motion/machine.h"
#include "kit/motion/moved.h"
#include "kit/scene/tell.h"

REGISTER(Animator)
static const bool joined = (World::stateMachines = Moved<Animator>::Step, true);

/// A field that the machine moves: by the numbers behind it, or else by a text, written as in templates.
struct Animator::Property {
    Ref<Object> object;
    Ref<Component> component;
    bool isOfComponent = false;                     // else the field is the object's own
    std::string field;
    const Pack* pack = nullptr;                     // where pictures are looked for first

    std::vector<float*> numbers;
    std::vector<float> rest, written, before;       // as it was at first; written last; when the state began
    std::string restText, writtenText;
    bool isMoved = false, goesBack = false;

    bool CanTake(const Machine::Move& move) const { return numbers.empty() || !move.numbers.empty(); }
    bool IsSwitch() const { return field == (isOfComponent ? "enabled" : "shown"); }
    bool IsThere() const { return object && (!isOfComponent || component); }
    template <class F> auto With(F f) const { return isOfComponent ? f(*component) : f(*object); }

    std::string Text() const
    {
        if (IsSwitch()) return (isOfComponent ? component->IsEnabled() : object->IsShown()) ? "true" : "false";
        for (auto& [name, value] : With([](auto& owner) { return Binder::ListFields(owner); }))
            if (name == field) return value;
        throw TemplateError("there is no field '" + field + "' on '" + object->name + "'");
    }
    void SetText(const std::string& text)
    {
        bool isNew = std::exchange(writtenText, text) != text;
        if (IsSwitch()) isOfComponent ? component->Enable(text == "true") : object->Show(text == "true");
        else if (isNew) With([&](auto& owner) { Binder::SetFields(owner, *object, {{field, text}}, pack); });
    }
    void SetNumber(size_t i, double value) { *numbers[i] = written[i] = float(value); }

    /// What others have moved since it was written last is at rest where they left it.
    void TakeRest()
    {
        for (size_t i = 0; i < numbers.size(); ++i)
            if (*numbers[i] != written[i]) rest[i] = *numbers[i];
        if (numbers.empty()) if (auto now = Text(); now != writtenText) restText = now;
    }
    void GoBack(double share)
    {
        for (size_t i = 0; i < numbers.size(); ++i)
            if (*numbers[i] == written[i]) SetNumber(i, before[i] + (rest[i] - before[i]) * share);
        if (numbers.empty() && Text() == writtenText) SetText(restText);
        goesBack = share < 1;
    }
};

void Animator::Bind(Binder& b) { b("machine", machine)("speed", speed); }

/// The first state begins with this frame's step: by then whoever made the object has set its fields.
void Animator::WhenEnabled()
{
    Moved<Animator>::Join(this);
    plan = machine ? Machine::Read(machine) : nullptr;
    wanted = Wish{0, 0, 0, Clock::Now()};
    hasBegun = false;
}

void Animator::WhenDisabled() { std::erase_if(values, [](auto& value) { return value.second.wasFired; }); }

// ---- asked from outside

float Animator::Get(const std::string& name) const
{
    auto found = values.find(name);
    return found == values.end() ? 0 : found->second.number;
}

std::string Animator::State() const { return plan ? plan->states[wanted ? wanted->state : state].name : ""; }

float Animator::LengthOf(const std::string& name) const
{
    auto found = plan ? plan->Find(name) : std::nullopt;
    return found ? float(plan->states[*found].length) : 0;
}

void Animator::Play(const std::string& name, float from, float mixSeconds)
{
    if (auto found = plan ? plan->Find(name) : std::nullopt) wanted = Wish{*found, from, mixSeconds, Clock::Now()};
    else Log::Fail("the machine '" + machine.name + "' has no state '" + name + "'");
}

// ---- what it moves

/// "Float Image.color": the path of an object, a component of it, a field.
std::shared_ptr<Animator::Property> Animator::Find(const Machine::Move& move) const
{
    auto property = std::make_shared<Property>();
    auto blank = move.what.rfind(' ');
    auto path = blank == move.what.npos ? "." : move.what.substr(0, blank), field = move.what.substr(blank + 1);
    property->object = object->Find(path);
    if (!property->object) throw TemplateError("there is no object '" + path + "' below '" + object->name + "'");
    if (std::isupper(static_cast<unsigned char>(field[0]))) {
        auto type = field.substr(0, field.find('.'));
        for (auto& component : property->object->Components())
            if (auto name = TypeName(typeid(*component)); name == type || name.ends_with(":" + type)) property->component = component.get();
        if (!property->component) throw TemplateError("'" + property->object->name + "' has no " + type);
        property->isOfComponent = true;
        field.erase(0, type.size() + 1);
    }
    property->field = field, property->pack = machine.pack.get();
    property->numbers = property->With([&](auto& owner) { return Binder::FindNumbers(owner, field, move.numbers.size()); });
    for (auto* list : {&property->rest, &property->written, &property->before}) list->resize(property->numbers.size(), Same);
    property->TakeRest();
    return property;
}

/// All fields of all states, so that each is known as it was before the machine touched it. What is missing is told once.
void Animator::Begin()
{
    for (auto& here : plan->states)
        for (auto& move : here.moves) {
            auto& property = properties[move.what];
            Guard(*this, [&] {
                if (!property || !property->IsThere()) property = Find(move);
                if (!property->CanTake(move)) throw TemplateError("'" + move.what + "' wants numbers");
            });
        }
    hasBegun = true;
}

void Animator::Enter(Wish wish)
{
    auto left = hasBegun ? plan->states[state].name : "";
    bool isNew = !hasBegun;
    if (isNew) Begin();
    state = wish.state, age = wish.from, mix = wish.mix, mixed = 0;
    for (auto& [what, property] : properties) {
        if (!property || !property->IsThere()) continue;
        if (isNew || (!property->isMoved && !property->goesBack)) property->TakeRest();
        for (size_t i = 0; i < property->numbers.size(); ++i) property->before[i] = *property->numbers[i];
        property->goesBack = std::exchange(property->isMoved, false) || property->goesBack;
    }
    for (auto& move : plan->states[state].moves)
        if (auto& property = properties[move.what]) property->isMoved = true, property->goesBack = false;

    if (!left.empty()) Tell(left, &HandlesStates::OnLeave);
    if (hasBegun) Tell(plan->states[state].name, &HandlesStates::OnEnter);          // else a handler has changed the machine
}

void Animator::Tell(const std::string& name, void (HandlesStates::*what)(Animator&, const std::string&))
{
    ::Tell<HandlesStates>(object, [&](auto& handler) { (handler.*what)(*this, name); });
}

void Animator::Write()
{
    auto& here = plan->states[state];
    double share = mixed < mix ? SmoothStep(mixed / mix) : 1, place = here.loops ? std::fmod(age, here.length) : std::min(age, here.length);
    for (auto& [what, property] : properties)
        if (property && property->goesBack && property->IsThere()) property->GoBack(share);
    for (auto& move : here.moves) {
        auto& property = properties[move.what];
        if (!property || !property->IsThere() || !property->CanTake(move)) continue;
        for (size_t i = 0; i < property->numbers.size(); ++i) {
            double value = move.numbers[std::min(i, move.numbers.size() - 1)].At(place, property->rest[i], here.length, here.loops);
            property->SetNumber(i, property->before[i] + (value - property->before[i]) * share);
        }
        if (!property->numbers.empty()) continue;
        const std::string* text = &property->restText;
        for (auto& [time, value] : move.texts)
            if (time <= place + Clock::instant) text = &value;
        property->SetText(*text);
    }
}

// ---- each frame

bool Animator::Holds(const Machine::Condition& condition) const
{
    float value = Get(condition.name);
    switch (condition.kind) {
    case Machine::Condition::Holds: return value != 0;
    case Machine::Condition::HoldsNot: return value == 0;
    case Machine::Condition::Is: return value == condition.value;
    case Machine::Condition::Below: return value < condition.value;
    default: return value > condition.value;
    }
}

/// The first way that is open. What was fired for it is used up.
const Machine::Way* Animator::ChooseWay(bool ends)
{
    auto wasFired = [&](auto& condition) { auto value = values.find(condition.name); return value != values.end() && value->second.wasFired; };
    auto isOpen = [&](const Machine::Way& way) {
        return (!way.atEnd || ends) && age >= way.after - Clock::instant
            && std::all_of(way.conditions.begin(), way.conditions.end(), [&](auto& c) { return Holds(c); });
    };
    const Machine::Way* chosen = nullptr;
    for (auto& way : plan->always)                  // a switch that stays on does not bring it to where it is, again and again
        if (!chosen && isOpen(way) && (way.to != state || std::any_of(way.conditions.begin(), way.conditions.end(), wasFired))) chosen = &way;
    for (auto& way : plan->states[state].ways)
        if (!chosen && isOpen(way)) chosen = &way;
    if (chosen)
        for (auto& condition : chosen->conditions)
            if (wasFired(condition)) TakeBack(condition.name);
    return chosen;
}

/// Calls what is due between two ages of the state, round after round. False when a handler has chosen another state.
bool Animator::CallHandlers(double from, double to)
{
    auto& here = plan->states[state];
    int first = here.loops ? int(std::max(0.0, from) / here.length) : 0, last = here.loops ? int(to / here.length) : 0;
    for (int round = first; round <= last; ++round)
        for (auto& [time, handler] : here.calls) {
            double at = round * here.length + time;
            if (at <= from + Clock::instant || at > to + Clock::instant) continue;
            CallHandler(*this, handler);
            if (wanted || !IsActive()) return false;
        }
    return true;
}

void Animator::Step()
{
    auto keptPlan = plan;                           // a handler may change the machine
    double now = Clock::Now(), pace = Tempo(speed), passed = (now - std::exchange(last, now)) * pace;
    for (int hops = 0; hops < 8 && plan && IsActive(); ++hops) {            // a ring of open ways goes on in the next frame
        double from = age;
        if (wanted) {
            auto wish = *std::exchange(wanted, std::nullopt);
            passed = (now - wish.since) * pace;
            Enter(wish);
            from = wish.from > 0 ? wish.from : -1;  // what is called at its very beginning
            if (wanted || !IsActive()) continue;
        }
        double before = age;
        age += passed, mixed += passed, passed = 0;
        if (!CallHandlers(from, age)) continue;
        auto& here = plan->states[state];
        bool ends = here.loops ? int(age / here.length + Clock::instant) > int(before / here.length + Clock::instant)
            : age >= here.length - Clock::instant;
        auto* way = ChooseWay(ends);
        if (!way) break;
        wanted = Wish{way->to, 0, way->mix, now};
    }
    if (hasBegun && IsActive()) Write();
}
