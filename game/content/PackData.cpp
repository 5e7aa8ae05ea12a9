#include "game/content/PackData.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <pugixml.hpp>
#include <unordered_map>

static pugi::xml_document Open(const std::string& path)
{
    pugi::xml_document document;
    auto text = Assets::Read(path);
    if (text && !document.load_buffer(text->data(), text->size())) Log::Fail(path + " is damaged");
    return document;
}

const std::vector<PackData::Language>& PackData::Languages()
{
    static const auto languages = [] {
        std::vector<Language> all;
        auto document = Open("DataFiles/LanguagesBundleNames.xml");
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
        auto document = Open("DataFiles/SoundsDetails.xml");
        for (auto entry : document.child("SoundsDetails").children("SoundFile"))
            all.emplace(entry.attribute("OldName").value(), entry.attribute("NewName").value());
        return all;
    }();
    auto found = names.find(oldName);
    return found == names.end() || found->second.empty() ? oldName : found->second;
}
