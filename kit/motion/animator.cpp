#include "kit/kit.h"

REGISTER(Animator)
