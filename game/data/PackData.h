#pragma once
#include <string>
#include <vector>

/// The packaged tables that steer the voice packs. Each is read once.
namespace PackData {

/// Which pack speaks a language.
struct Language { std::string LangCode, LangBundleName; };
const std::vector<Language>& Languages();

/// What a clip is called in the packs of the languages added later; the given name where it has no other.
std::string NewClipName(const std::string& oldName);

}
