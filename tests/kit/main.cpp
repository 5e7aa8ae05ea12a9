#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <doctest/doctest.h>

static const bool ready = (Assets::Add(Pack::Open(TEST_FILES "/templates")), Assets::Add(Pack::Open(ASSETS "/fonts.pack")), Assets::Add(Pack::Open(ASSETS "/cast.pack")), Log::silent = true, true);
