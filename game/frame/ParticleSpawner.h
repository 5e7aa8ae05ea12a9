#pragma once
#include "kit/scene/pool.h"

/// Small effects that all screens share, by the names of their templates; they rest below this object.
///     ParticleSpawner::ParticlePool->Spawn("stars", star)
class ParticleSpawner : public Component {
public:
    static inline Ref<Pool> ParticlePool;
    static inline Ref<Object> PartiplePoolRoot;

private:
    void AtCreation() override { PartiplePoolRoot = object; }
    void AtFirstFrame() override { ParticlePool = object->Get<Pool>(); }
};
