#pragma once
#include <ctime>
#include <string>

// Days and times as people of a language write them, with usual digits.

/// "March 2025", "marzo de 2025", "2025年3月"
std::string MonthName(int month, int year, const std::string& language);
/// Which month a word means: its name, its short name, or the form that it has in a date. 0 is none.
int MonthNamed(const std::string& word, const std::string& language);
/// "Today", "Yesterday", "12 March", with the year when it is another one.
std::string DayName(std::time_t day, std::time_t today, const std::string& language);
/// "4:12 pm"
std::string TimeOfDay(std::time_t moment, const std::string& language);
