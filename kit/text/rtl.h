#pragma once
#include <string>
#include <string_view>
#include <vector>

// Texts written from right to left reach the screen in display order, their letters already joined: so the game's own
// wrapping and colouring can count on what stands where.

/// How a text writes Latin digits: as they are, Arabic, Persian, or as Urdu does.
enum class Digits { Latin, Arabic, Persian, Urdu };

/// Turns a text without tags round. Letters and blanks come out reversed; Latin words and numbers stay readable.
/// Done twice it gives the same text again.
std::u32string TurnRound(const std::u32string& text);
/// Where each letter of the turned text stood before.
std::vector<size_t> TurnedOrder(const std::u32string& text);

/// Joins the letters of a text without tags, and writes its digits.
std::u32string JoinLetters(const std::u32string& text, Digits digits);
/// Plain letters again, which a font joins better, and plain digits.
std::u32string Loosened(const std::u32string& text);
bool IsJoinedForm(char32_t letter);
/// Joined to the one behind it, and to the one before it.
bool JoinsOn(char32_t form), JoinsBack(char32_t form);

std::u32string ToUtf32(std::string_view text);      // what is no letter becomes U+FFFD
std::string ToUtf8(std::u32string_view text);
/// The letter at a place, which moves behind it.
char32_t NextLetter(std::string_view text, size_t& place);
/// Every letter as a capital, where the script has any; languages differ in some.
std::string UpperCase(std::string_view text, const std::string& language);
