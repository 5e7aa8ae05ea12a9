#include "kit/play/player.h"
#include "kit/device/device.h"
#include "kit/draw/camera.h"
#include "kit/draw/window.h"
#include "kit/files/files.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include "kit/numbers.h"
#include "kit/play/options.h"
#include "kit/play/program.h"
#include "kit/play/surroundings.h"
#include "kit/sound/sound.h"
#include <filesystem>
#include <set>

// ---- how commands are written

/// Takes off what stands behind the last such sign; none when it does not occur.
static std::optional<std::string> TakeBehind(std::string& text, std::string_view sign)
{
    auto at = text.rfind(sign);
    if (at == text.npos) return {};
    auto behind = text.substr(at + sign.size());
    text.erase(at);
    return behind;
}

/// Takes off the number at the end, if there is one and it is not all.
static double TakeNumber(std::string& text, double otherwise)
{
    auto at = text.rfind(' ');
    auto number = at == text.npos ? std::nullopt : NumberIn<double>(std::string_view(text).substr(at + 1));
    if (number) text.erase(at);
    return number.value_or(otherwise);
}

static std::vector<double> NumbersIn(const std::string& text, size_t count)
{
    std::vector<double> numbers;
    std::string rest = ' ' + text;
    while (auto word = TakeBehind(rest, " ")) {
        auto number = NumberIn<double>(*word);
        if (!number) throw ScriptError("'" + *word + "' is not a number");
        numbers.insert(numbers.begin(), *number);
    }
    if (numbers.size() != count) throw ScriptError("wants " + std::to_string(count) + " numbers");
    return numbers;
}

static float SecondsIn(const std::string& text)
{
    auto seconds = NumbersIn(text, 1)[0];
    if (seconds < 0) throw ScriptError("time only goes forwards");
    return float(seconds);
}

// ---- finding what they mean

/// "[2]" for the second of several that have one name and one parent; else nothing.
static std::string NumberOf(const Object& object)
{
    int all = 0, own = 0;
    for (auto& child : object.Parent()->Children()) {
        if (child->name == object.name) ++all;
        if (child.get() == &object) own = all;
    }
    return all > 1 ? '[' + std::to_string(own) + ']' : "";
}

static std::string PathOf(const Object& object)
{
    auto* parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + '/' + object.name + NumberOf(object) : object.name;
}

static bool IsCalled(const Object& object, std::string_view name)
{
    if (object.name == name || object.name == std::string(name) + "(Clone)") return true;
    size_t number = name.ends_with(']') ? name.rfind('[') : name.npos;
    return number != name.npos && object.Parent() && IsCalled(object, name.substr(0, number)) && NumberOf(object) == name.substr(number);
}

static bool Fits(const Object* object, std::string_view path)
{
    for (;; object = object->Parent()) {
        auto step = path.substr(path.rfind('/') + 1);
        if (!object || !IsCalled(*object, step)) return false;
        if (step.size() == path.size()) return true;
        path.remove_suffix(step.size() + 1);
    }
}

static std::vector<Ref<Object>> AllThatFit(const std::string& path, Among among)
{
    auto all = Root().Tree(among);
    std::erase_if(all, [&](auto& object) { return !Fits(object.Get(), path); });
    return all;
}

static Object& The(const std::string& path)
{
    auto fitting = AllThatFit(path, Among::Active);
    if (fitting.size() == 1) return *fitting[0];
    if (fitting.empty()) throw ScriptError((AllThatFit(path, Among::All).empty() ? "there is no '" : "hidden is '") + path + "'");
    std::string all;
    for (size_t i = 0; i < std::min<size_t>(fitting.size(), 5); ++i) all += "\n    " + PathOf(*fitting[i]);
    throw ScriptError("several are called '" + path + "':" + all);
}

template <class T>
static std::optional<std::string> FieldOf(T& bound, std::string_view name)
{
    for (auto& [field, value] : Binder::ListFields(bound))
        if (field == name) return value;
    return {};
}

/// As templates name it.
static std::string NameOf(const Component& component)
{
    auto name = TypeName(typeid(component));
    return name.substr(name.rfind(':') + 1);
}

/// What is written on it: pictures have none, fields and texts have.
static std::optional<std::string> TextOn(const Object& object)
{
    for (auto& component : object.Components())
        if (auto text = FieldOf(*component, "text")) return text;
    return {};
}

static Vec3 FromTop(double x, double y) { return {float(x), Screen::height - float(y)}; }

/// Two numbers are pixels from the top left, anything else an object.
static Vec3 PlaceOf(const std::string& words)
{
    if (auto at = words.find(' '); at != words.npos && NumberIn<double>(words.substr(0, at)) && NumberIn<double>(words.substr(at + 1))) {
        auto numbers = NumbersIn(words, 2);
        return FromTop(numbers[0], numbers[1]);
    }
    Vec3 middle = Camera::AreaOf(The(words)).Middle();
    if (!Rect{0, 0, float(Screen::width), float(Screen::height)}.Contains(middle)) throw ScriptError("'" + words + "' lies outside the screen");
    return middle;
}

// ---- the finger

static void Wait(double seconds)
{
    for (double end = Clock::RealNow() + seconds - Clock::instant; Clock::RealNow() < end;) Program::Frame();
}

Vec3& ScriptPlayer::Finger(int number)
{
    auto finger = fingers.find(number);
    if (finger == fingers.end()) throw ScriptError("finger " + std::to_string(number) + " is not down");
    return finger->second;
}

void ScriptPlayer::Press(int finger, Vec3 place)
{
    Input::Press(finger, fingers[finger] = place);
    Program::Frame();
}

void ScriptPlayer::Move(int finger, Vec3 to, double seconds)
{
    Vec3 pointer = to;
    Vec3& place = finger || fingers.contains(0) ? Finger(finger) : pointer;         // a mouse moves without a button, too
    Vec3 from = place;
    int steps = std::max(1, Round(float(seconds * 60)));
    for (int step = 1; step <= steps; ++step) {
        Input::Move(finger, place = from + (to - from) * (float(step) / steps));
        Program::Frame();
    }
}

void ScriptPlayer::Release(int finger)
{
    Input::Release(finger, Finger(finger));
    fingers.erase(finger);
    Program::Frame();
}

// ---- looking

static std::string Describe(Object& object)
{
    auto area = Camera::AreaOf(object);
    auto number = [](float value) { return std::to_string(Round(value)); };
    auto lines = PathOf(object) + "\nat " + number(area.x) + ' ' + number(Screen::height - area.y - area.height) + " size "
        + number(area.width) + ' ' + number(area.height);
    lines += " alpha " + FieldOf(object, "alpha").value() + '\n';
    for (auto& component : object.Components()) {
        lines += NameOf(*component) + (component->IsEnabled() ? "" : " (off)") + '\n';
        for (auto& [name, value] : Binder::ListFields(*component)) lines += "    " + name + " = " + value + '\n';
    }
    return lines;
}

static std::string FindWords(const std::string& words)
{
    std::string found;
    for (auto& object : Root().Tree(Among::Active)) {
        auto text = TextOn(*object);
        if (object->name.find(words) != words.npos || (text && text->find(words) != words.npos))
            found += PathOf(*object) + (text ? ": " + *text : "") + '\n';
    }
    return found;
}

static std::string TextOf(const std::string& path)
{
    for (auto& object : The(path).Tree(Among::Active))
        if (auto text = TextOn(*object)) return *text;
    throw ScriptError("nothing is written on '" + path + "'");
}

/// "Image.sprite" of the object, or "alpha" of itself.
static std::string ValueOf(const std::string& path, const std::string& field)
{
    Object& object = The(path);
    auto dot = field.find('.');
    auto name = field.substr(dot + 1);
    if (dot == field.npos)
        if (auto value = FieldOf(object, name)) return *value;
    for (auto& component : object.Components())
        if (NameOf(*component) == field.substr(0, dot))
            if (auto value = FieldOf(*component, name)) return *value;
    throw ScriptError("'" + path + "' has no '" + field + "'");
}

std::string ScriptPlayer::NewLines(Log::Level from)
{
    std::string lines;
    for (size_t& next = read[from]; next < Log::lines.size(); ++next)
        if (Log::lines[next].level >= from) lines += Log::lines[next].text + '\n';
    return lines;
}

// ---- the commands

using Words = std::string;
using Lines = std::string;

bool ScriptPlayer::IsLasting(const std::string& command) { return command.starts_with("device ") || command.starts_with("bring "); }

std::string ScriptPlayer::Do(const std::string& command)
{
    static const std::map<std::string, void (*)(ScriptPlayer&, Words)> deeds = {
        {"tap", [](ScriptPlayer& player, Words words) {
            player.Press(0, PlaceOf(words));
            Wait(0.05);
            player.Release(0);
        }},
        {"press", [](ScriptPlayer& player, Words words) {
            auto numbers = NumbersIn(words, 3);
            player.Press(int(numbers[0]), FromTop(numbers[1], numbers[2]));
        }},
        {"move", [](ScriptPlayer& player, Words words) {
            auto numbers = NumbersIn(words, 4);
            player.Move(int(numbers[0]), FromTop(numbers[1], numbers[2]), numbers[3]);
        }},
        {"release", [](ScriptPlayer& player, Words words) { player.Release(int(NumbersIn(words, 1)[0])); }},
        {"drag", [](ScriptPlayer& player, Words words) {
            auto seconds = TakeBehind(words, " in "), to = TakeBehind(words, " to ");
            if (!to) throw ScriptError("drag WHAT to WHERE in SECONDS");
            Vec3 end = PlaceOf(*to);
            player.Press(0, PlaceOf(words));
            player.Move(0, end, seconds ? NumbersIn(*seconds, 1)[0] : 0.5);
            player.Release(0);
        }},
        {"key", [](ScriptPlayer&, Words words) {
            bool holds = words.ends_with(" down"), lets = words.ends_with(" up");
            auto key = words.substr(0, holds || lets ? words.rfind(' ') : words.npos);
            if (!lets) Input::Key(key, true), Program::Frame();
            if (!holds) Input::Key(key, false), Program::Frame();
        }},
        {"type", [](ScriptPlayer&, Words words) { Input::Type(words), Program::Frame(); }},

        {"wait", [](ScriptPlayer&, Words words) { Wait(SecondsIn(words)); }},
        {"until", [](ScriptPlayer&, Words words) {
            double patience = TakeNumber(words, 10), end = Clock::RealNow() + patience - Clock::instant;        // game time may stand still
            for (; AllThatFit(words, Among::Active).empty(); Program::Frame())
                if (Clock::RealNow() >= end) throw ScriptError("after " + std::to_string(int(patience)) + " s there is still no '" + words + "'");
        }},
        {"pause", [](ScriptPlayer&, Words words) {                        // no frame runs; the next one finds the time gone
            float seconds = SecondsIn(words);
            World::Focused.Raise(false), World::Paused.Raise(true);
            Input::LetGo();
            World::Paused.Raise(false), World::Focused.Raise(true);
            Program::Frame(seconds);
        }},
        {"resize", [](ScriptPlayer&, Words words) {
            auto [width, height] = ReadSize(words);
            Window::Resize(width, height);
            Program::Frame();
        }},
        {"shot", [](ScriptPlayer&, Words words) {
            if (!Window::IsOpen() && !Window::Open("", Screen::width, Screen::height, true)) throw ScriptError("there is no way to draw here");
            auto pixels = Window::Shot();
            if (!WriteFile(words, words.ends_with(".jpg") ? EncodeJpeg(pixels) : EncodePng(pixels))) throw ScriptError("cannot write it");
        }},
        {"create", [](ScriptPlayer&, Words words) {                       // to look at what nothing opens
            auto parent = TakeBehind(words, " in ");
            bool opened = !parent && Program::open && Program::open(words);
            if (!opened) Create(words, parent ? The(*parent) : Scene());
            Program::Frame();
        }},
        {"device", [](ScriptPlayer&, Words words) { DescribeDevice(words); }},
        {"link", [](ScriptPlayer&, Words words) { Device::LinkArrived.Raise(Device::link = words), Program::Frame(); }},
        {"bring", [](ScriptPlayer& player, Words words) {
            if (!std::filesystem::is_directory(player.folder + words)) throw ScriptError("there is no folder '" + words + "' beside the story");
            Assets::Bring(Pack::Open(player.folder + words));
        }},
        {"restart", [](ScriptPlayer&, Words) { Program::Restart(); }},

        {"see", [](ScriptPlayer&, Words words) { if (AllThatFit(words, Among::Active).empty()) The(words); }},
        {"miss", [](ScriptPlayer&, Words words) { if (!AllThatFit(words, Among::Active).empty()) throw ScriptError("'" + words + "' is there"); }},
        {"expect", [](ScriptPlayer& player, Words words) {
            auto at = (words + ' ').find(" = ");
            if (at == words.npos) throw ScriptError("expect QUESTION = ANSWER");
            auto wanted = words.substr(std::min(words.size(), at + 3)), found = player.Do(words.substr(0, at));
            while (found.ends_with('\n')) found.pop_back();
            if (found != wanted) throw ScriptError("it is '" + found + "'");
        }}};

    static const std::map<std::string, Lines (*)(ScriptPlayer&, Words)> questions = {
        {"screens", [](ScriptPlayer&, Words) {
            Lines names;
            for (int depth = 0; auto screen = Program::screen ? Program::screen(depth) : nullptr; ++depth) names += screen->name + '\n';
            return names;
        }},
        {"show", [](ScriptPlayer&, Words words) { return Describe(The(words)); }},
        {"find", [](ScriptPlayer&, Words words) { return FindWords(words); }},
        {"text", [](ScriptPlayer&, Words words) { return TextOf(words); }},
        {"value", [](ScriptPlayer&, Words words) {
            auto field = TakeBehind(words, " ");
            return field ? ValueOf(words, *field) : throw ScriptError("value PATH Component.field");
        }},
        {"prefs", [](ScriptPlayer&, Words words) {
            auto blank = words.find(' ');
            if (blank == words.npos) return Prefs::GetText(words);
            Prefs::Set(words.substr(0, blank), words.substr(blank + 1));
            return Lines();
        }},
        {"heard", [](ScriptPlayer& player, Words) {
            Lines lines;
            for (auto& next = player.heard; next < Sounds::heard.size(); ++next) {
                char time[32];
                std::snprintf(time, sizeof time, "%.2f ", Sounds::heard[next].time);
                lines += time + Sounds::heard[next].clip + '\n';
            }
            return lines;
        }},
        {"asked", [](ScriptPlayer&, Words) { return Device::Asked(); }},
        {"log", [](ScriptPlayer& player, Words words) {
            if (words != "error" && words != "all") throw ScriptError("log error, or log all");
            return player.NewLines(words == "all" ? Log::Note : Log::Error);
        }}};

    auto blank = command.find(' ');
    auto name = command.substr(0, blank), words = blank == command.npos ? "" : command.substr(command.find_first_not_of(' ', blank));
    auto deed = deeds.find(name);
    auto question = questions.find(name);
    if (deed == deeds.end() && question == questions.end()) throw ScriptError("there is no command '" + name + "'");
    static const std::set<std::string> sayAll = {"restart", "screens", "heard", "find", "asked"};
    if (words.empty() && !sayAll.contains(name)) throw ScriptError(name + " what?");
    return deed == deeds.end() ? question->second(*this, words) : (deed->second(*this, words), "");
}
