#include "game/modes/fireflies/FireflyJarCountingController.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"

REGISTER(FireflyJarCountingController)

static constexpr int MAX_VISIBLE_BEES = 9, RESPAWN_THRESHOLD = 4;

void FireflyJarCountingController::Bind(Binder& b)
{
    b("Sky", Sky)("jars", jars)("fireflyTemplate", fireflyTemplate)("pomboPresenter", pomboPresenter)
     ("audioController", audioController)("helpSystem", helpSystem);
}

void FireflyJarCountingController::Initialize(FireflyLevelsDatabase database)
{
    levels.Initialize(std::move(database));
    Run(RunLevelIntro());
}

void FireflyJarCountingController::Leave()
{
    StopRoutines();
    helpSystem->StopHelp();
    State = TransitionOut;
    gameInputController::Instance->EnableInput();
}

std::vector<Ref<JarController>> FireflyJarCountingController::ShownJars() const
{
    auto shown = jars;
    std::erase_if(shown, [](auto& jar) { return !jar->object->IsShown(); });
    return shown;
}

// ---- a night begins

Routine FireflyJarCountingController::RunLevelIntro()
{
    State = LevelIntro;
    placedThisLevel = 0;
    ConfigureJarsForLevel(levels.GetCurrentLevel());
    Run(SpawnFirstWave());
    co_await pomboPresenter->PlayEntry();
    for (auto& jar : ShownJars()) co_await jar->PlayIntroPop();

    auto first = jars.front();
    audioController->PlayLidOpen();
    co_await first->OpenLid();

    float explains = std::exchange(isFirstLevel, false)
        ? pomboPresenter->Tell("Firefly/Po_Lets_fill_this_jar", audioController->vocalLetsFillThisJar) : 0;
    AskFor(first, explains + 0.2f);
    if (explains) co_await Seconds(0.5f);
    State = Playing;
    helpSystem->NotifyGameplayReady();
}

void FireflyJarCountingController::AskFor(Ref<JarController> jar, float delay) { gamePlaySound::Instance->numSound(jar->TargetCount, delay); }

void FireflyJarCountingController::ConfigureJarsForLevel(const FireflyLevelConfig& level)
{
    std::vector<int> numbers{1, 2, 3, 4, 5, 6, 7, 8, 9};
    Shuffle(numbers);
    needed = 0;
    for (size_t i = 0; i < jars.size(); ++i) {
        jars[i]->object->Show(i < level.jarTargets.size());
        if (!jars[i]->object->IsShown()) continue;
        jars[i]->Configure(i < level.jarColors.size() ? level.jarColors[i] : FireflyJarColor(i), numbers[i]);
        needed += numbers[i];
    }
    jars.front()->Unlock();
}

// ---- fireflies come

Routine FireflyJarCountingController::SpawnFirstWave()
{
    spawned = 0;
    Sky->PrepareSkyPositions(needed, levels.CurrentLevelIndex());
    for (int i = std::min(needed, MAX_VISIBLE_BEES); i > 0; --i) {
        SpawnSingleFirefly();
        co_await Seconds(0.08f);
    }
}

void FireflyJarCountingController::SpawnSingleFirefly()
{
    Object& made = Copy(*fireflyTemplate, *Sky->object);
    made.Show();
    auto firefly = made.Get<FireflyController>();
    firefly->SkyPosition = Sky->FindFreeSkyPosition(spawned++, fireflies);
    made.anchor = {firefly->SkyPosition, firefly->SkyPosition};
    firefly->Run(firefly->PlayEntryAnimation(Random(1.5f, 2.5f)));
    fireflies.push_back(firefly);
}

/// Never too many at a time, and never too few.
void FireflyJarCountingController::CheckAndSpawnMoreBees()
{
    int inSky = int(std::ranges::count_if(fireflies, [](auto& firefly) { return firefly->IsInSky(); }));
    if (inSky > RESPAWN_THRESHOLD) return;
    for (; inSky < MAX_VISIBLE_BEES && spawned < needed; ++inSky) SpawnSingleFirefly();
}

// ---- one is taken

bool FireflyJarCountingController::CanDragFireflies() const
{
    return State == Playing && std::ranges::none_of(fireflies, [](auto& firefly) { return firefly->IsEntering(); });
}

void FireflyJarCountingController::NotifyUserInteraction()
{
    helpSystem->OnUserInteraction();
    audioController->PlayPickupSound();
}

void FireflyJarCountingController::UpdateJarHighlightsForDrag(Pointer& finger)
{
    auto under = FindJarUnder(finger);
    for (auto& jar : jars) jar->SetHighlight(jar == under && jar->IsOpen());
}

void FireflyJarCountingController::ClearJarHighlights()
{
    for (auto& jar : jars) jar->SetHighlight(false);
}

Ref<JarController> FireflyJarCountingController::FindJarUnder(Pointer& finger) const
{
    for (auto& jar : ShownJars())
        if (finger.IsOn(*jar->DropZone)) return jar;
    return {};
}

void FireflyJarCountingController::HandleFireflyDrop(Ref<FireflyController> firefly, Ref<JarController> jar)
{
    Run(jar->IsOpen() ? AcceptFireflyRoutine(firefly, jar) : RejectFireflyRoutine(firefly, jar));
}

// ---- the jar takes it

Routine FireflyJarCountingController::AcceptFireflyRoutine(Ref<FireflyController> firefly, Ref<JarController> jar)
{
    State = SettlingFirefly;
    auto slot = jar->TryAccept(*firefly);
    co_await firefly->PlaySettleIntoJar(*slot);

    audioController->PlayCharacterAppear();
    gamePlaySound::Instance->numSound(jar->CurrentCount(), 0.1f);
    jar->PlayCountPopup();
    if (placedThisLevel++ % 3 == 0) {
        pomboPresenter->PlayCorrect();
        audioController->PlayPomboClapping();
    }
    co_await jar->PlayCorrectFeedback();

    if (jar->IsFull()) co_await Finish(jar);
    CheckAndSpawnMoreBees();
    State = Playing;
    if (std::ranges::all_of(ShownJars(), [](auto& each) { return each->IsFull(); })) Run(LevelCompleteRoutine());
}

/// The full jar is shut, and the next one opens.
Routine FireflyJarCountingController::Finish(Ref<JarController> jar)
{
    auto shown = ShownJars();
    auto next = std::ranges::find_if(shown, [](auto& each) { return each->IsLocked(); });
    bool isLast = next == shown.end(), isFirst = jar == shown.front();
    if (isLast) pomboPresenter->Tell("Firefly/Po_You_filled_all_the_jars", audioController->vocalYouFilledAllJars);
    audioController->PlayHappySound();
    audioController->PlayLidClose();
    co_await jar->CloseLid();
    if (isLast) co_return;

    float praise = isFirst ? audioController->PlayCelebrationPraise() : 0;
    if (!isFirst) co_await Seconds(pomboPresenter->Tell("Firefly/Po_That_jar_is_full", audioController->vocalThatJarIsFull));
    (*next)->Unlock();
    audioController->PlayLidOpen();
    co_await (*next)->OpenLid();
    AskFor(*next, std::max(0.2f, praise - 0.4f));           // after the word of praise
}

// ---- the jar does not want it

Routine FireflyJarCountingController::RejectFireflyRoutine(Ref<FireflyController> firefly, Ref<JarController> jar)
{
    State = ReturningFirefly;
    jar->PlayWrongShake();
    co_await audioController->PlayWrongSequence();

    if (jar->IsLocked()) {
        audioController->PlayPomboNoNoNo();
        pomboPresenter->PlayNoNoNo();
    } else {
        if (pomboPresenter->Tell("Firefly/Po_Try_another_jar", audioController->vocalTryAnotherJar)) co_await Seconds(0.5f);
        if (helpSystem->TryRepeatedFullJarHint()) jar->PulseBadge();
    }
    firefly->StartReturnToSky();
    co_await Seconds(0.55f);
    State = Playing;
}

// ---- all are full

Routine FireflyJarCountingController::LevelCompleteRoutine()
{
    State = LevelComplete;
    helpSystem->StopHelp();
    gameInputController::Instance->DisableInput();
    for (auto& jar : ShownJars()) co_await jar->PlayCompletionGlow();
    audioController->PlayLidOpen();
    for (auto& jar : ShownJars()) jar->Run(jar->OpenLid());
    co_await Seconds(0.3f);

    co_await ExitAllFirefliesRoutine();
    co_await Seconds(0.3f);

    Create("Effects/Confetti", *object).Destroy(8);
    audioController->PlayConfettiSound();
    audioController->PlayLevelComplete();
    pomboPresenter->PlayLevelComplete();
    co_await Seconds(1.75f);

    State = WaitForNext;
    CloseAnim::Instance->OfferNext(3.35f);
    gameInputController::Instance->DisableInputForDelay(1.2f);
}

Routine FireflyJarCountingController::ExitAllFirefliesRoutine()
{
    audioController->PlayWingsGoingOutside();
    double last = 0;
    for (auto& jar : ShownJars())
        for (auto& firefly : jar->LetAllGo()) {
            float seconds = Random(1.5f, 2.5f);
            last = std::max(last, Clock::Now() + seconds);
            firefly->Run(firefly->PlayExitToSkyZigzag(seconds));
            co_await Seconds(0.15f);
        }
    co_await Moment(last);
    for (auto& firefly : std::exchange(fireflies, {})) firefly->object->Destroy();
}

Routine FireflyJarCountingController::OnNextPressed()
{
    State = TransitionOut;
    gameInputController::Instance->DisableInput();
    pomboPresenter->PlayWave();
    for (auto& jar : ShownJars()) jar->Run(jar->Shrink());
    co_await Seconds(0.7f);
    levels.AdvanceLevel();
    gameInputController::Instance->EnableInput();           // no firefly can be taken yet, but the child can leave
    co_await RunLevelIntro();
}

// ---- nobody does anything

Ref<FireflyController> FireflyJarCountingController::GetHintSourceFirefly() const
{
    auto found = std::ranges::find_if(fireflies, [](auto& firefly) { return firefly->IsInSky(); });
    return found == fireflies.end() ? Ref<FireflyController>() : *found;
}

Ref<JarController> FireflyJarCountingController::GetHintTargetJar() const
{
    auto found = std::ranges::find_if(jars, [](auto& jar) { return jar->IsOpen(); });
    return found == jars.end() ? Ref<JarController>() : *found;
}

void FireflyJarCountingController::AskAgain()
{
    if (!CanDragFireflies()) return;
    auto jar = GetHintTargetJar();
    jar->SetGlow(true);
    CallAfter(1.2f, [jar] { jar->SetGlow(false); });
    GetHintSourceFirefly()->Figure->BlinkGlow();
    AskFor(jar, 0.2f + pomboPresenter->Tell("Firefly/Po_Can_you_help", audioController->vocalHelpPomboFillJars));
}
