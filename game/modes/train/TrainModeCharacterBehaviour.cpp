#include "game/modes/train/TrainModeCharacterBehaviour.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "game/seasons/ThemedSession.h"

REGISTER(TrainModeCharacterBehaviour)

namespace {

struct Manner {
    const char* clip;
    std::map<std::string, const char*> lines;               // of each friend; not all have one
};

}

/// One of these is chosen each time.
static const std::vector<Manner>& WaysOf(TrainModeCharacterBehaviour::Mood mood)
{
    static const std::vector<Manner> ways[] = {
        {{"ask_hand", {{"pombo", "Pombo_Can_You_Help"}, {"zuli", "Zuli_Can_You_Help"}, {"dravo", "Dravo_Can_You_Help"}, {"mipsy", "Mipsy_Can_You_Help"}}},
         {"ask_both", {{"pombo", "Pombo_Help_me_Load"}, {"zuli", "Zuli_help_me_Load"}, {"dravo", "Dravo_Help_me_Load"}, {"mipsy", "Mipsy_Help_me_Load"}}},
         {"ask_both", {{"pombo", "Pombo_I_Am_ready"}, {"zuli", "Zuli_I_Am_Ready_Are"}, {"dravo", "Dravo_I_Am_Ready_Are"}, {"mipsy", "Mipsy_I_Am_Ready_Are"}}}},
        {{"wonder", {{"pombo", "Pombo_Are_You_There"}, {"zuli", "Zuli_Are_You_There"}, {"dravo", "Dravo_Are_You_There"}, {"mipsy", "Mipsy_Are_You_There"}}}},
        {{"glad", {{"pombo", "yaayyy"}, {"zuli", "yaayyy"}, {"dravo", "yaayyy"}, {"mipsy", "yaayyy"}}},
         {"glad", {{"pombo", "Woohoo"}, {"zuli", "Woohoo"}, {"dravo", "Woohoo"}, {"mipsy", "Woohoo"}}},
         {"clap", {{"pombo", "yaayyy"}, {"zuli", "Clapping_Sound"}, {"dravo", "yaayyy"}, {"mipsy", "Clapping_Sound"}}}},
        {{"no", {{"pombo", "says_no"}, {"zuli", "says_no"}, {"dravo", "says_no"}, {"mipsy", "says_no"}}}},
        {{"thumb_up", {{"pombo", "Pombo_Thank_You"}, {"zuli", "Zuli_Thank_You_For"}, {"dravo", "Dravo_Thank_You_For"}, {"mipsy", "Mipsy_Thank_You_For"}}},
         {"cheer", {{"pombo", "Pombo_Yay_You_Did"}, {"zuli", "Zuli_Yay_You_Did_It"}, {"dravo", "Dravo_Yay_You_Did"}, {"mipsy", "Mipsy_Yay_You_Did"}}}},
        {{"present", {{"pombo", "Pombo_Trains_Full"}, {"dravo", "Dravo_Trains_Full"}}}},
        {{"clap", {{"pombo", "Pombo_You_Helped_Pombo"}, {"dravo", "Dravo_You_Helped_Pombo"}}}}};
    return ways[mood];
}

void TrainModeCharacterBehaviour::Become(const std::string& who)
{
    figure->figure = who;
    figure->Play("idle", true);
    figure->Play("no_tail", true, 3);
}

void TrainModeCharacterBehaviour::Play(const std::string& clip, bool loops)
{
    figure->Play(clip, loops);
    if (!loops) figure->Queue("idle", true);
}

/// Shouts are the same for all, and heard in every language; those of joy not in autumn.
float TrainModeCharacterBehaviour::Feel(Mood mood)
{
    auto& ways = WaysOf(mood);
    auto& way = ways[size_t(Random(int(ways.size())))];
    Play(way.clip);
    float seconds = Skeleton::LengthOf(way.clip);
    if (mood == Happy && AutumnThemedSession::IsActive()) return seconds;
    auto line = way.lines.find(figure->figure);
    if (line == way.lines.end() || (LocaleManager::Code() != "EN" && mood != Happy && mood != Sad)) return seconds;
    auto words = AssetBundleManager::LoadModeSpecificAudio(line->second, "trainmode");
    SayBeside(*this, *figure, words);
    return std::max(seconds, words.seconds);
}
