#include "game/modes/tracing/Strokes.h"
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

static float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

float Stroke::ReachAt(Vec3 place) const
{
    for (auto& zone : zones)
        if (Distance(place, zone.middle) <= reach) return zone.reach;
    return reach;
}

// ---- marks: "start2", "part1-7", "box1-0-62"

namespace {

struct Marks {
    std::optional<Vec3> start, end, tap;
    std::vector<Vec3> inner, fixed;
    std::vector<Vec3> boxes;
    std::map<int, float> reaches;                           // by the box's number; 0 is the stroke's own
};

/// What cannot be read is 0, and nothing counts for stroke 0.
int ToNumber(std::string text)
{
    text.erase(0, std::min(text.size(), text.find_first_not_of(" ")));
    try { return std::stoi(text); } catch (const std::exception&) { return 0; }
}

std::string Without(std::string text, std::string_view word)
{
    for (size_t at; (at = text.find(word)) != text.npos;) text.erase(at, word.size());
    return text;
}

std::vector<std::string> Split(const std::string& text, char at)
{
    std::vector<std::string> pieces{""};
    for (char c : text) c == at ? pieces.push_back("") : pieces.back().push_back(c);
    return pieces;
}

void ReadBox(std::map<int, Marks>& strokes, const std::string& name, Vec3 place)
{
    auto pieces = Split(name, '-');
    int stroke = ToNumber(Without(pieces.front(), "box")), box = pieces.size() > 2 ? ToNumber(pieces[1]) : 0;
    strokes[stroke].reaches.emplace(box, std::trunc(float(ToNumber(pieces.back())) * 0.75f));
    if (stroke > 0) strokes[stroke].boxes.push_back(place);
}

void ReadMark(std::map<int, Marks>& strokes, const std::string& name, Vec3 place)
{
    auto has = [&](const char* word) { return name.find(word) != name.npos; };
    auto strokeOf = [&](const char* word, char end) -> Marks& { return strokes[ToNumber(Without(Split(name, end).front(), word))]; };
    if (has("start")) strokeOf("start", '.').start = place;
    else if (has("end")) strokeOf("end", '.').end = place;
    else if (has("box")) ReadBox(strokes, Split(name, '.').front(), place);
    else if (has("tap")) strokeOf("tap", '.').tap = place;
    else if (has("fixpart")) strokeOf("fixpart", '-').fixed.push_back(place);
    else if (has("part")) strokeOf("part", '-').inner.push_back(place);
}

// ---- the way from mark to mark

/// A soft curve through all points, which does not overshoot where they are close (centripetal Catmull-Rom).
Vec3 OnCurve(const std::vector<Vec3>& points, float along)
{
    size_t span = std::min(size_t(along * (points.size() - 1)), points.size() - 2);
    float t = along * (points.size() - 1) - span;
    Vec3 b = points[span], c = points[span + 1];
    Vec3 a = span ? points[span - 1] : b * 2 - c, d = span + 2 < points.size() ? points[span + 2] : c * 2 - b;

    float ab = std::sqrt(Distance(a, b)), bc = std::sqrt(Distance(b, c)), cd = std::sqrt(Distance(c, d));
    if (bc < 1e-4f) bc = 1;
    if (ab < 1e-4f) ab = bc;
    if (cd < 1e-4f) cd = bc;
    Vec3 leaves = ((b - a) * (1 / ab) - (c - a) * (1 / (ab + bc)) + (c - b) * (1 / bc)) * bc;
    Vec3 arrives = ((c - b) * (1 / bc) - (d - b) * (1 / (bc + cd)) + (d - c) * (1 / cd)) * bc;
    float t2 = t * t, t3 = t2 * t;
    return b * (2 * t3 - 3 * t2 + 1) + leaves * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + arrives * (t3 - t2);
}

std::vector<Vec3> PathThrough(const std::vector<Vec3>& points)
{
    float length = 0;
    for (int i = 0; i < 200; ++i) length += Distance(OnCurve(points, i / 200.0f), OnCurve(points, (i + 1) / 200.0f));
    std::vector<Vec3> path(size_t(length / 2 + 0.01f));
    for (size_t i = 0; i < path.size(); ++i) path[i] = OnCurve(points, float(i) / path.size());
    return path;
}

std::vector<Vec3> DotsOn(const std::vector<Vec3>& path)
{
    if (path.size() < 2) return path;
    int length = int(path.size()), count = length < 60 ? 3 : length / 20, apart = length / count;
    std::vector<Vec3> dots;
    for (int i = 0; i < count; ++i) dots.push_back(path[std::max(0, apart - apart / 2 - 1 + i * apart)]);
    return dots;
}

/// None when nobody could write it.
std::optional<Stroke> ToStroke(const Marks& marks, float reachOfNumber)
{
    Stroke stroke;
    auto own = marks.reaches.find(0);
    stroke.reach = own == marks.reaches.end() ? reachOfNumber : own->second;
    for (size_t i = 1; i < marks.boxes.size(); ++i) {
        auto reach = marks.reaches.find(int(i));
        stroke.zones.push_back({marks.boxes[i], reach == marks.reaches.end() ? stroke.reach : reach->second});
    }
    if (marks.tap) {
        stroke.isTap = true;
        stroke.start = marks.start.value_or(*marks.tap), stroke.end = marks.end.value_or(*marks.tap);
        stroke.path = {*marks.tap};
    } else if (marks.start && marks.end) {
        stroke.start = *marks.start, stroke.end = *marks.end;
        auto points = marks.fixed.empty() ? marks.inner : marks.fixed;
        points.insert(points.begin(), stroke.start);
        points.push_back(stroke.end);
        stroke.path = PathThrough(points);
    }
    if (stroke.path.empty() || stroke.reach <= 0) return {};
    stroke.dots = marks.fixed.empty() ? DotsOn(stroke.path) : marks.fixed;
    return stroke;
}

}

std::optional<DigitLayout> ReadLayout(std::string_view json, std::optional<float> reachOfNumber)
{
    std::map<int, Marks> marks;
    try {
        auto layout = nlohmann::json::parse(json);
        int width = layout.at("documentSize").at("x"), height = layout.at("documentSize").at("y");
        for (auto& layer : layout.at("layers")) {
            auto [left, top, right, bottom] = layer.at("rect").get<std::array<int, 4>>();
            ReadMark(marks, layer.at("name"), {float((left + right) / 2 - width / 2), float(height / 2 - (top + bottom) / 2)});
        }
    } catch (const nlohmann::json::exception&) { return {}; }

    DigitLayout digit;
    auto& shared = marks[0].reaches;
    if (shared.contains(0)) digit.reach = shared[0];
    int count = 0;
    for (auto& [stroke, mark] : marks)
        if (mark.start || mark.end || mark.tap) count = std::max(count, stroke);
    for (int i = 1; i <= count; ++i) {
        auto stroke = ToStroke(marks[i], reachOfNumber.value_or(digit.reach.value_or(90)));
        if (!stroke) return {};
        digit.strokes.push_back(*std::move(stroke));
    }
    if (digit.strokes.empty()) return {};
    return digit;
}
