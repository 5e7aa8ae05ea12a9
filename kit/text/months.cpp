#include "kit/text/months.h"
#include "kit/letters.h"
#include <unicode/dtfmtsym.h>

static icu::DateFormatSymbols NamesIn(const std::string& language)
{
    auto error = U_ZERO_ERROR;
    auto code = language == "ZHsi" ? "zh_Hans" : language == "ZHtr" ? "zh_Hant" : SmallLetters(language);
    return {icu::Locale(code.c_str()), error};
}

std::string MonthName(int month, const std::string& language)
{
    int32_t count;
    auto names = NamesIn(language);
    auto* all = names.getMonths(count, icu::DateFormatSymbols::STANDALONE, icu::DateFormatSymbols::WIDE);
    std::string name;
    if (month >= 1 && month <= count) all[month - 1].toUTF8String(name);
    return name;
}

int MonthNamed(const std::string& word, const std::string& language)
{
    auto wanted = icu::UnicodeString::fromUTF8(word).foldCase();
    auto names = NamesIn(language);
    for (auto context : {icu::DateFormatSymbols::STANDALONE, icu::DateFormatSymbols::FORMAT})
        for (auto width : {icu::DateFormatSymbols::WIDE, icu::DateFormatSymbols::ABBREVIATED}) {
            int32_t count;
            auto* all = names.getMonths(count, context, width);
            for (int month = 0; month < count; ++month)
                if (icu::UnicodeString(all[month]).foldCase() == wanted) return month + 1;
        }
    return 0;
}
