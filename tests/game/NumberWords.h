#pragma once
#include "game/content/AssetBundleManager.h"
#include "kit/sound/sound.h"
#include <cctype>
#include <set>
#include <string>

/// Whether a sound that was heard is a spoken number, by its name.
inline bool IsNumberWord(const std::string& clip)
{
    static const std::set<std::string> upToTwenty{"One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "Eleven", "Twelve", "Thirteen",
                                                  "Fourteen", "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty"};
    return upToTwenty.contains(clip) || (!clip.empty() && std::isdigit(static_cast<unsigned char>(clip[0])));
}

/// Whether it is a word of praise.
inline bool IsPraise(const std::string& clip)
{
    static const std::set<std::string> praises{"Fantastic!", "Marvelous!", "Outstanding!", "Perfect", "Superb", "Wonderful!", "Nice", "Amazing"};
    return praises.contains(clip);
}

/// Whether numbers and words of praise were said one after the other, and how many.
inline int SaidOneByOne()
{
    double until = 0;
    int said = 0;
    for (auto& sound : Sounds::heard) {
        if (!IsNumberWord(sound.clip) && !IsPraise(sound.clip)) continue;
        if (sound.time < until - 0.1) return 0;
        until = sound.time + AssetBundleManager::LoadAudioFromAssetBundle(sound.clip).seconds;
        ++said;
    }
    return said;
}
