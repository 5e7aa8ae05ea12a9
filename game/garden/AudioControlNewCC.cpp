/*
 * Finds recordings in the garden's pack by name. Find tries Zuli's version first if she is asked
 * for, then the name itself, and outside English swaps a sentence for a wordless call. AnyOf draws
 * among numbered recordings through Find and remembers which are still to come.
 */
#include "game/garden/AudioControlNewCC.h"
#include "game/content/AssetBundleManager.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/pack.h"

static Clip Load(const std::string& name) { return AssetBundleManager::LoadModeSpecificAudio(name, AssetBundleManager::PomboGardenBundle); }

static std::string Zulis(const std::string& name)
{
    static const std::map<std::string, std::string> lines = {
        {"Hi i am Pombo", "ZL_Hi i am Zuli"}, {"I love My Car_Ring_Done", "ZL_Whoa This car is amazing"},
        {"Wobble toy Pombo Laugh", "ZL_Wobble toy ZL Laugh"}};
    // Names that follow no rule are looked up first. Otherwise a leading Pombo_ or Po_ gives way
    // to ZL_, and a name with neither just gets ZL_ in front.
    if (auto line = lines.find(name); line != lines.end()) return line->second;
    for (std::string his : {"Pombo_", "Po_"})
        if (name.starts_with(his)) return "ZL_" + name.substr(his.size());
    return "ZL_" + name;
}

/// What is heard in place of a sentence where nobody speaks English.
static std::string Wordless(const std::string& sentence)
{
    static const std::map<std::string, std::string> calls = {
        {"Mooo_I_am_a_cow", "Mooo_Mooo"}, {"Quack_Quack_here_comes", "Quack_Quack"}, {"oinky_oinky_here_comes_pig", "oinky_oinky"},
        {"lets go_Starting", "Yahoo_2"}, {"Hi I am pombo", "Po_Bath_Tube_1time"}, {"Hey_Zuli", "Ohh2"}, {"Lets_have_some_fun", "Yahhhh1"},
        {"yes_Pombo _ZULI", "Yahhhh1"}, {"I love My Car_Ring_Done", "Yahoo_2"}, {"hurray_horse", "Yahhhh1"}};
    auto call = calls.find(sentence);
    return call == calls.end() ? "Hehehehehe_Laugh3" : call->second;
}

Clip AudioControlNewCC::Find(const std::string& name, CharacterName who)
{
    auto hers = who == CharacterName::Zuli ? Load(Zulis(name)) : Clip();
    auto clip = hers ? hers : Load(name);
    // Loudness data marks a sentence. Its replacement goes through Find again, so the calls must
    // carry no such data, or the search would not end.
    bool isSentence = clip.recording && !clip.recording->loudness.empty();
    return isSentence && LocaleManager::Code() != "EN" ? Find(Wordless(name), who) : clip;
}

Clip AudioControlNewCC::AnyOf(const std::string& name, CharacterName who)
{
    static std::map<std::string, std::vector<int>> left;
    auto& numbers = left[name + Names(who)[size_t(who)]];
    // Counts from 1 up to the first gap: with _1, _2 and _4 there are only 1 and 2. Where not even
    // _1 exists, the plain name is played.
    if (numbers.empty())
        for (int number = 1; Find(name + "_" + std::to_string(number), who); ++number) numbers.push_back(number);
    if (numbers.empty()) return Find(name, who);
    auto drawn = numbers.begin() + Random(int(numbers.size()));
    auto clip = Find(name + "_" + std::to_string(*drawn), who);
    numbers.erase(drawn);
    return clip;
}
