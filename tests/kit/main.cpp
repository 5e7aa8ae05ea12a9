#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "kit/kit.h"
#include <doctest/doctest.h>

static const bool ready = (SetTemplateFolder(TEST_FILES "/templates"), Log::silent = true, true);
