#pragma once
#include "kit/text/text.h"

// What games write, in the current language and its letters.

/// In the language's own digits while games show those.
void WriteNumber(Text& text, int number);
void WriteOwnDigits(Text& text, int number);             // always
/// A name takes the place of "###", and stays as it was written.
void WriteWords(Text& text, const std::string& words, const std::string& name = {});
void WriteWordsIn(const std::string& language, Text& text, std::string words, const std::string& name = {});
