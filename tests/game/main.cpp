#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <doctest/doctest.h>

static const bool ready = (Log::silent = true, Assets::Add(Pack::Open(TEST_FILES "/../resources")), Assets::Add(Pack::Open(ASSETS "/fonts.pack")), true);
