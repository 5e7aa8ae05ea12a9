#include "game/data/XMLParser.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/files.h"
#include "kit/files/prefs.h"
#include <filesystem>
#include <set>
#include <sstream>

// The first releases kept settings on the device, and traced numbers and switches in two plain files. The child who plays
// inherits them. They go only when that child's data is saved; so nothing is lost, nor doubled, when the game is killed.

static constexpr auto tracedFile = "Tracing_Data.xml", switchesFile = "reportcardsetting.xml";
static constexpr const char* oldSettings[] = {
    "isBgMusic", "isSound", "clickhelp", "FilltheblankHelp", "GiftHint", "IsMoreAppBtn", "stickerHint", "TouchClickHelp",
    "isBingoModeHelp", "RepeatNumber", "IsShowMode", "StopBtwn", "SelectedLetter", "TraceLetterName"};

static std::string Written(pugi::xml_node element)
{
    std::ostringstream text;
    element.print(text, "", pugi::format_raw);
    return text.str();
}

static void InheritRecords(pugi::xml_node records, pugi::xml_node old)
{
    std::set<std::string> known;                    // from a start that was cut short
    for (auto record : records) known.insert(Written(record));
    for (auto record : old)
        if (!known.contains(Written(record))) records.append_copy(record);
}

static void InheritSwitches(pugi::xml_node switches, pugi::xml_node old)
{
    for (auto value : old)
        if (auto known = switches.child(value.name())) known.text() = value.child_value();
}

void UserDataManager::DoCheckPreviousData()
{
    auto traced = XMLParser::ParseXML(tracedFile, XMLParser::PersistantResource),
        switches = XMLParser::ParseXML(switchesFile, XMLParser::PersistantResource);
    if (XMLParser::fileExists(tracedFile) || XMLParser::fileExists(switchesFile)) {
        auto child = StudentData.document_element();
        for (auto key : oldSettings)
            if (auto setting = child.child("Prefference").child(key); setting && Prefs::Has(key))
                setting.attribute("Value") = Prefs::GetText(key).c_str();
        if (traced) InheritRecords(child.child("ReportData"), traced->document_element());
        if (switches) InheritSwitches(child.child("ReportCardData"), switches->document_element());
        if (!SaveStudentData()) return;             // the disk is full: once more at the next start

        for (auto key : oldSettings) Prefs::Delete(key);
        for (auto key : {"SelectedNumber", "teachmode"}) Prefs::Delete(key);
        std::error_code error;
        if (traced) std::filesystem::remove(DataFolder() + tracedFile, error);
        if (switches) std::filesystem::remove(DataFolder() + switchesFile, error);
    }
    Prefs::Set("PatchV125", 1);
}
