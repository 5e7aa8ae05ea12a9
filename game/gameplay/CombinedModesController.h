#pragma once
#include "kit/kit.h"

/// The way into a game that is a scene of its own, and home again. A scene is loaded while the curtain closes, and enters
/// behind the leaves; those of its own curtain part.
class CombinedModesController {
public:
    static void LoadcarScene();
    static void LoadrunScene();                             // its pack has to be loaded
    static void LoadThemeModeScene();                       // the one that the pack of the seasons has
    static void GoHome();

    // For the curtain:
    static inline bool goesHome = false;                    // that takes less time
    static bool IsLoading() { return bool(asyncLoad); }
    static void ActivateScene() { asyncLoad->held = false, arrives = true; }
    static bool HasArrived() { return std::exchange(arrives, false); }

private:
    friend class ArrivesBehindCurtain;
    static void Enter(const std::string& scene, std::shared_ptr<const Pack> from = {});
    static void Load(const std::string& scene, std::shared_ptr<const Pack> from = {});
    static inline Ref<SceneLoad> asyncLoad;                 // empty once the scene is there
    static inline bool arrives = false;
};
