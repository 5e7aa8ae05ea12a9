#pragma once
#include <cctype>
#include <string>

// Of the letters A to Z alone, whatever the language: for names, codes and paths. Words have UpperCase in kit/text/rtl.h.

inline std::string Capitals(std::string text)
{
    for (char& c : text) c = char(std::toupper(static_cast<unsigned char>(c)));
    return text;
}

inline std::string SmallLetters(std::string text)
{
    for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
    return text;
}
