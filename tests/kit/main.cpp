#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <doctest/doctest.h>
#include <filesystem>

static const bool ready = [] {
    std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
    Log::silent = true;
    for (auto pack : {TEST_FILES "/templates", ASSETS "/fonts.pack", ASSETS "/cast.pack"}) Assets::Add(Pack::Open(pack));
    return true;
}();
