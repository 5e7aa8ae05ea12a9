#pragma once
#include "kit/kit.h"

/// What a tapped tile shows: it gives way, and stars fly.
class HomeTapEffect {
public:
    static void Play(Ref<Object> tile);
};
