#include "game/data/PackData.h"
#include "game/data/XMLParser.h"
#include <unordered_map>

const std::vector<PackData::Language>& PackData::Languages()
{
    static const auto languages = [] {
        std::vector<Language> all;
        auto document = XMLParser::ParseXML("DataFiles/LanguagesBundleNames.xml", XMLParser::ApplicationResource).value_or(pugi::xml_document());
        for (auto entry : document.child("LanguagesBundleNames").children("Language"))
            all.push_back({entry.attribute("LangCode").value(), entry.attribute("LangBundleName").value()});
        return all;
    }();
    return languages;
}

std::string PackData::NewClipName(const std::string& oldName)
{
    static const auto names = [] {
        std::unordered_map<std::string, std::string> all;
        auto document = XMLParser::ParseXML("DataFiles/SoundsDetails.xml", XMLParser::ApplicationResource).value_or(pugi::xml_document());
        for (auto entry : document.child("SoundsDetails").children("SoundFile"))
            all.emplace(entry.attribute("OldName").value(), entry.attribute("NewName").value());
        return all;
    }();
    auto found = names.find(oldName);
    return found == names.end() || found->second.empty() ? oldName : found->second;
}
