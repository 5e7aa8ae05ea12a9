#pragma once
#include "kit/scene/object.h"
#include "kit/time/running.h"
#include "kit/time/tween.h"

class Pack;

/// A scene on its way in. The reference to it is empty once the scene has taken the old one's place.
struct SceneLoad : Tracked {
    std::unique_ptr<Object> scene;
    bool held = false;                              // ready, but not yet allowed to
};

/// Everything that lives, and the frame that moves it. One at a time.
class World {
public:
    World();
    ~World();
    static World& Current() { return *current; }

    /// The order of its steps is fixed: much of the game relies on it.
    void Frame(float seconds = 1 / 60.0f);
    void Play(float seconds) { for (double end = Clock::RealNow() + seconds - Clock::instant; Clock::RealNow() < end;) Frame(); }

    /// The places in the frame of the kit's other parts; each sets its own.
    using Part = void (*)();                        // plain, so that they can be set before all else is made
    static inline Part input, physics, afterPhysics, skeletons, stateMachines, layout, drawing, saving;
    static constexpr double physicsStep = 0.02;     // seconds; a frame has none, one or more of them
    float SincePhysics() const { return float(Clock::Now() - physicsTime); }
    /// True when it begins, false when it ends. In the background no frame runs.
    static Event<bool> Paused, Focused;

    /// What hangs on the root lasts through all scenes; what hangs on the scene goes with it.
    Object& Root() { return *root; }
    Object& Scene() { return *scene; }
    /// A template brings a new scene, which takes the old one's place at the end of a frame.
    Ref<SceneLoad> LoadScene(const std::string& path, bool held = false, std::shared_ptr<const Pack> from = {});
    Ref<SceneLoad> LoadScene(int number, bool held = false) { return LoadScene(scenes.at(number), held); }
    static std::vector<std::string> scenes;         // by number
    static Event<std::string> SceneChanged;

    Routines routines;
    Tweens tweens;

    void Welcome(Component& component);
    void DestroyLater(Mortal& mortal, float seconds);
    void Bury(std::shared_ptr<void> dead);

private:
    using Components = std::vector<Ref<Component>>;
    void StepPhysics();
    void StepFirstFrames();
    void StepLayout();
    static void StepAll(const Components& components, void (Component::*step)());
    void DestroyDoomed();
    void ForgetTheDead();
    void EnterScene();

    static inline World* current = nullptr;
    std::unique_ptr<Object> root = std::make_unique<Object>("Root");
    Object* scene = nullptr;
    std::vector<std::unique_ptr<SceneLoad>> loads;
    bool started = false;                           // the first scene is there

    Components newcomers, physicsSteps, frameSteps, lateSteps, measured;      // in the order of their creation
    double physicsTime = 0;
    struct Doom { Ref<Mortal> mortal; double time; };
    std::vector<Doom> doomed;
    std::vector<std::shared_ptr<void>> graves;      // has died, but code of theirs may still be running
};

inline Object& Root() { return World::Current().Root(); }
inline Object& Scene() { return World::Current().Scene(); }

/// Runs once, when the first scene's objects are enabled and before their first frame:
///     static const bool hooked = AtStartUp([] { ... });
bool AtStartUp(void (*hook)());
