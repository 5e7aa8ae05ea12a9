#include "game/garden/BackGroundMoving.h"

REGISTER(BackGroundMoving)
