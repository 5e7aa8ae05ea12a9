#include "game/frame/ParticleSpawner.h"

REGISTER(ParticleSpawner)
