#pragma once
#include "kit/kit.h"

/// The way into a game that is a scene of its own. The curtain closes while the scene is loaded, and lets it in.
class CombinedModesController {
public:
    static void LoadcarScene();

    static bool IsLoading() { return bool(asyncLoad); }
    static void ActivateScene() { asyncLoad->held = false; }

private:
    static void Load(const std::string& scene, std::shared_ptr<const Pack> from = {});
    static inline Ref<SceneLoad> asyncLoad;                 // empty once the scene is there
};
