#include "game/garden/AudioControlNewCC.h"
#include "game/content/AssetBundleManager.h"

static Clip Load(const std::string& name) { return AssetBundleManager::LoadModeSpecificAudio(name, AssetBundleManager::PomboGardenBundle); }

static std::string Zulis(const std::string& name)
{
    static const std::map<std::string, std::string> lines = {
        {"Hi i am Pombo", "ZL_Hi i am Zuli"}, {"I love My Car_Ring_Done", "ZL_Whoa This car is amazing"}, {"Wobble toy Pombo Laugh", "ZL_Wobble toy ZL Laugh"}};
    if (auto line = lines.find(name); line != lines.end()) return line->second;
    for (std::string his : {"Pombo_", "Po_"})
        if (name.starts_with(his)) return "ZL_" + name.substr(his.size());
    return "ZL_" + name;
}

Clip AudioControlNewCC::Find(const std::string& name, CharacterName who)
{
    auto hers = who == CharacterName::Zuli ? Load(Zulis(name)) : Clip();
    return hers ? hers : Load(name);
}

Clip AudioControlNewCC::AnyOf(const std::string& name, CharacterName who)
{
    static std::map<std::string, std::vector<int>> left;
    auto& numbers = left[name + Names(who)[size_t(who)]];
    if (numbers.empty())
        for (int number = 1; Find(name + "_" + std::to_string(number), who); ++number) numbers.push_back(number);
    if (numbers.empty()) return Find(name, who);
    auto drawn = numbers.begin() + Random(int(numbers.size()));
    auto clip = Find(name + "_" + std::to_string(*drawn), who);
    numbers.erase(drawn);
    return clip;
}
