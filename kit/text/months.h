#pragma once
#include <string>

/// The name of a month, 1 to 12, as it stands alone in a language; none for any other number.
std::string MonthName(int month, const std::string& language);
/// Which month a word of a language means: its name, its short name, or the form that it has in a date. 0 is none.
int MonthNamed(const std::string& word, const std::string& language);
