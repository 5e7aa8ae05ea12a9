#include "game/savedata/UserDataManager.h"
#include <charconv>

/// An element of a section of the child who plays; none when anything on the way is missing.
static pugi::xml_node Find(const std::string& section, const std::string& key)
{
    return UserDataManager::StudentData.document_element().child(section.c_str()).child(key.c_str());
}

int UserDataManager::GetPrefsValueInt(const std::string& key, int otherwise)
{
    auto text = GetPrefsValueString(key);
    int number = 0;
    auto start = text.data() + std::min(text.find_first_not_of(' '), text.size());
    return std::from_chars(start, text.data() + text.size(), number).ec == std::errc() ? number : otherwise;
}

std::string UserDataManager::GetPrefsValueString(const std::string& key)
{
    return Find("Prefference", key).attribute("Value").value();
}

void UserDataManager::SetPrefsValue(const std::string& key, const std::string& value)
{
    auto setting = Find("Prefference", key);
    if (!setting) return;
    auto kept = setting.attribute("Value");
    (kept ? kept : setting.append_attribute("Value")) = value.c_str();
    SaveStudentData();
}

void UserDataManager::SetOrAddPrefsValue(const std::string& key, const std::string& value)
{
    auto settings = StudentData.document_element().child("Prefference");
    if (!settings.child(key.c_str())) settings.append_child(key.c_str()).append_attribute("Type") = "string";
    SetPrefsValue(key, value);
}

std::string UserDataManager::GetReportCardElementData(const std::string& section, const std::string& key)
{
    auto mode = Find(section, key);
    return mode ? mode.text().get() : "on";
}

void UserDataManager::SetReportCardElementData(const std::string& section, const std::string& key, const std::string& value)
{
    auto modes = StudentData.document_element().child(section.c_str());
    if (!modes) return;
    auto mode = modes.child(key.c_str());
    (mode ? mode : modes.append_child(key.c_str())).text() = value.c_str();
    SaveStudentData();
}

// ---- the numbers of the teach mode

static void SetNumbers(const char* choice, const std::string& numbers)
{
    auto kept = UserDataManager::StudentData.document_element().child(choice);
    if (!kept) return;
    kept.text() = numbers.c_str();
    UserDataManager::SaveStudentData();
}

std::string UserDataManager::GetTeachModeElementData() { return StudentData.document_element().child_value("TeachMode_SelectedNum"); }
std::string UserDataManager::GetTeachModeLocalizedElementData()
{
    return StudentData.document_element().child_value("TeachMode_SelectedNum_Localized");
}
void UserDataManager::SetTeachModeElementData(const std::string& numbers) { SetNumbers("TeachMode_SelectedNum", numbers); }
void UserDataManager::SetTeachModeLocalizedElementData(const std::string& numbers) { SetNumbers("TeachMode_SelectedNum_Localized", numbers); }
