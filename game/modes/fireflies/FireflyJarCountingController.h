#pragma once
#include "game/modes/fireflies/FireflyAudioFeedbackController.h"
#include "game/modes/fireflies/FireflyHelpSystem.h"
#include "game/modes/fireflies/FireflyPomboPresenter.h"
#include "game/modes/fireflies/FireflySky.h"
#include "game/modes/fireflies/JarController.h"

/// The rules of the game: jars are filled one after another, each with as many fireflies as it asks for. Then all fly free.
class FireflyJarCountingController : public Component {
public:
    enum FireflyGameState { Loading, LevelIntro, Playing, SettlingFirefly, ReturningFirefly, LevelComplete, WaitForNext, TransitionOut };
    FireflyGameState State = Loading;
    Ref<FireflySky> Sky;

    void Initialize(FireflyLevelsDatabase database);
    Routine OnNextPressed();
    /// The game is being left: nothing begins any more.
    void Leave();

    // What a firefly asks and tells.
    bool CanDragFireflies() const;
    void NotifyUserInteraction();
    void UpdateJarHighlightsForDrag(Pointer& finger);
    void ClearJarHighlights();
    Ref<JarController> FindJarUnder(Pointer& finger) const;
    void HandleFireflyDrop(Ref<FireflyController> firefly, Ref<JarController> jar);

    void AskAgain();
    Ref<FireflyController> GetHintSourceFirefly() const;
    Ref<JarController> GetHintTargetJar() const;

private:
    void Bind(Binder& b) override;

    Routine RunLevelIntro();
    void ConfigureJarsForLevel(const FireflyLevelConfig& level);
    Routine SpawnFirstWave();
    void SpawnSingleFirefly();
    void CheckAndSpawnMoreBees();
    void AskFor(Ref<JarController> jar, float delay = 0.2f);

    Routine AcceptFireflyRoutine(Ref<FireflyController> firefly, Ref<JarController> jar);
    Routine Finish(Ref<JarController> jar);
    Routine RejectFireflyRoutine(Ref<FireflyController> firefly, Ref<JarController> jar);
    Routine LevelCompleteRoutine();
    Routine ExitAllFirefliesRoutine();
    std::vector<Ref<JarController>> ShownJars() const;

    std::vector<Ref<JarController>> jars;
    Ref<Object> fireflyTemplate;
    Ref<FireflyPomboPresenter> pomboPresenter;
    Ref<FireflyAudioFeedbackController> audioController;
    Ref<FireflyHelpSystem> helpSystem;

    FireflyLevelDataProvider levels;
    std::vector<Ref<FireflyController>> fireflies;   // of this night, wherever they are
    bool isFirstLevel = true;
    int needed = 0, spawned = 0, placedThisLevel = 0;
};
