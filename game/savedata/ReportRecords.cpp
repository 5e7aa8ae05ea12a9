#include "game/data/XMLParser.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"
#include "kit/numbers.h"
#include <array>
#include <iomanip>
#include <sstream>

using Records = std::vector<pugi::xml_node>;

static Records Find(auto fits)
{
    Records found;
    for (auto record : UserDataManager::StudentData.document_element().child("ReportData").children("Character"))
        if (fits(record)) found.push_back(record);
    return found;
}

static bool Says(pugi::xml_node record, const char* attribute, const std::string& text) { return record.attribute(attribute).value() == text; }

Records UserDataManager::GetReportDataCharacterArray() { return Find([](auto) { return true; }); }
Records UserDataManager::GetElementsOfTracingMode() { return Find([](auto record) { return Says(record, "mode", "tracing"); }); }

Records UserDataManager::GetAttributefromLetterName(const std::string& name, const std::string& language)
{
    return Find([&](auto record) { return Says(record, "Name", name) && Says(record, "lang", language); });
}

/// Records have a day and a clock time. In older ones the time may be seconds.
std::optional<std::time_t> UserDataManager::MomentOf(pugi::xml_node record)
{
    std::string time = record.attribute("time").value();
    if (!time.empty() && time.find_first_not_of("0123456789") == time.npos) return record.attribute("time").as_llong();
    std::tm moment = {};
    std::istringstream text(record.attribute("date").value() + (' ' + time));
    text >> std::get_time(&moment, "%d-%m-%Y %I:%M:%S %p");
    moment.tm_isdst = -1;
    return text.fail() ? std::nullopt : std::optional(std::mktime(&moment));
}

// ---- a new one

/// "7_0_2" is the third attempt at "7_0".
static int NextAttempt(const std::string& item)
{
    int next = 0;
    for (auto record : UserDataManager::GetElementsOfTracingMode()) {
        std::string name = record.attribute("Name").value();
        if (name.starts_with(item + "_")) next = std::max(next, NumberIn<int>(name.substr(item.size() + 1)).value_or(-1) + 1);
    }
    return next;
}

static std::string Now(const char* form)
{
    auto now = Calendar::Now();
    std::ostringstream text;
    text << std::put_time(std::localtime(&now), form);
    return text.str();
}

static void AddStrokes(pugi::xml_node record, const UserDataManager::Strokes& strokes)
{
    int id = 0;
    for (auto& stroke : strokes) {
        auto line = record.append_child("LineID");
        line.append_attribute("Id") = id++;
        int number = 0;
        for (auto& place : stroke) {
            auto point = line.append_child("Point");
            point.append_attribute("ID") = number++;
            point.append_attribute("X") = ShortestText(place.x).c_str();
            point.append_attribute("Y") = ShortestText(place.y).c_str();
            point.append_attribute("Z") = ShortestText(place.z).c_str();
        }
    }
}

void UserDataManager::SaveReportData(std::string item, const std::string& language, const std::string& mode, const Strokes& strokes)
{
    if (!IsReportWanted()) return;
    auto child = StudentData.document_element();
    auto records = child.child("ReportData");
    if (!records) records = child.append_child("ReportData");
    if (mode == "tracing") {
        int attempt = NextAttempt(item);
        Prefs::Set(item, attempt);
        item += "_" + std::to_string(attempt);
    }
    auto record = records.append_child("Character");
    record.append_attribute("Name") = item.c_str();
    record.append_attribute("date") = Now("%d-%m-%Y").c_str();
    record.append_attribute("time") = Now("%I:%M:%S %p").c_str();
    record.append_attribute("mode") = mode.c_str();
    record.append_attribute("lang") = language.c_str();
    AddStrokes(record, strokes);
    if (GetReportDataCount() >= 50) records.remove_child("Character");      // the oldest: 49 stay
    SaveStudentData();
}

static bool AreSame(pugi::xml_node a, pugi::xml_node b)
{
    return std::ranges::all_of(std::array{"X", "Y"}, [&](auto axis) { return Says(a, axis, b.attribute(axis).value()); });
}

static size_t Count(pugi::xml_node stroke) { return size_t(std::distance(stroke.begin(), stroke.end())); }

/// From the last one to the first, since each is compared with all that the one before it has.
bool UserDataManager::PartStrokes()
{
    Records strokes;
    for (auto record : GetElementsOfTracingMode()) std::ranges::copy(record.children("LineID"), std::back_inserter(strokes));
    bool found = false;
    for (size_t i = strokes.size(); i-- > 1;) {
        auto before = strokes[i - 1], stroke = strokes[i];
        size_t old = Count(before);
        if (!old || Count(stroke) < old || !std::equal(before.begin(), before.end(), stroke.begin(), AreSame)) continue;
        while (old--) stroke.remove_child(stroke.first_child());
        int number = 0;
        for (auto point : stroke) point.attribute("ID") = number++;
        found = true;
    }
    return found;
}

int UserDataManager::GetReportDataCount() { return int(GetReportDataCharacterArray().size()); }

void UserDataManager::DeleteAllReport()
{
    StudentData.document_element().child("ReportData").remove_children();
    SaveStudentData();
}
