#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <doctest/doctest.h>
#include <filesystem>

/// All that ships with the game, and what only tests open.
static const bool ready = [] {
    std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
    Log::silent = true;
    for (auto folder : {TEST_FILES "/../resources", ASSETS "/toolbox"}) Assets::Add(Pack::Open(folder));
    for (auto name : {"texts", "fonts", "pictures", "cast", "sounds", "words", "plates"})
        Assets::Add(Pack::Open(std::string(ASSETS "/") + name + ".pack"));
    Assets::Add(Pack::Open(TEST_FILES "/game/templates"));
    return true;
}();
