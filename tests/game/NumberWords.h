#pragma once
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
