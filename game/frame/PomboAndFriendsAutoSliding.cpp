#include "game/frame/PomboAndFriendsAutoSliding.h"

REGISTER(PomboAndFriendsAutoSliding)
