#pragma once
#include "kit/kit.h"

/// White grows out of a button over everything. Behind it one scene takes the place of another, and then it fades away.
Routine ThroughWhite(Ref<Object> button, Callback<void()> change);
