#pragma once
#include <string>

// Texts written from right to left reach the screen in display order, their letters already joined: so the game's own
// wrapping and colouring can count on what stands where.

/// How a text writes Latin digits: as they are, Arabic, Persian, or as Urdu does.
enum class Digits { Latin, Arabic, Persian, Urdu };

/// Turns a text without tags round. Letters and blanks come out reversed; Latin words and numbers stay readable.
std::u32string TurnRound(const std::u32string& text);

/// Joins the letters of a text without tags, and writes its digits.
std::u32string JoinLetters(const std::u32string& text, Digits digits);

std::u32string ToUtf32(std::string_view text);      // what is no letter becomes U+FFFD
std::string ToUtf8(std::u32string_view text);
