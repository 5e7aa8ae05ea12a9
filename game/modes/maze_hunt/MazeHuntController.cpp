/*
 * Runs a round of the maze hunt from the draw of number and maze to the offer of the next one.
 * StartLevel builds the grid first and hands it to tokens, flag, movement and help; play opens
 * only when the preview card has closed. From then on each move of Pombo goes to the tokens and
 * the flag, whose events come back here and are turned into progress, sound and effects.
 * Initialize must run once before anything else, since it loads the levels and chooses the
 * movement.
 */
#include "game/modes/maze_hunt/MazeHuntController.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"
#include "kit/numbers.h"

REGISTER(MazeHuntController)

static constexpr int NumberCount = 20;

void MazeHuntController::Bind(Binder& b)
{
    b("gridBuilder", gridBuilder)("movement", directMovement)("pathMovement", pathMovement)("tokens", tokens)
     ("exitFlag", exitFlag)("ui", ui)("audioController", audio)("helpSystem", helpSystem)("pomboAnimator", pomboAnimator)
     ("trail", trail)("effects", effects)("usePathDragControls", usePathDragControls)("previewHoldSeconds", previewHoldSeconds);
}

void MazeHuntController::Initialize()
{
    // The pack must already be among the downloaded bundles.
    database = MazeLevelsDatabase::Load(*AssetBundleManager::Instance->dictDownloadedBundles.at("mode_mazehunt"));
    directMovement->Enable(!usePathDragControls);
    pathMovement->Enable(usePathDragControls);
    // Both ways of steering exist in the scene, but one alone is enabled; the rest of the class
    // mostly speaks to it through this common reference.
    movement = usePathDragControls ? Ref<MazeMovement>(pathMovement) : Ref<MazeMovement>(directMovement);
    Listen(movement->OnMoved, [this](Vec3 place) { HandlePomboMoved(place); });
    // Each touch puts the hint away and starts the idle wait again.
    Listen(movement->OnDragStarted, [this] { helpSystem->ScheduleHint(); });
    Listen(movement->OnInteractionEnded, [this] { helpSystem->ScheduleHint(); });
    Listen(pathMovement->OnMoveComplete, [this] { helpSystem->ScheduleHint(); });
    Listen(tokens->OnCorrectCollected, [this](Ref<MazeToken> token) { HandleCorrectCollected(token); });
    Listen(tokens->OnWrongTouched, [this](Ref<MazeToken>) { pomboAnimator->PlaySadShake(), audio->PlayWrongSequence(); });
    Listen(tokens->OnAllCorrectCollected, [this] { HandleAllCollected(); });
    Listen(exitFlag->OnExitReached, [this] { HandleExitReached(); });
    DrawNumberAndLevel();
    StartLevel();
}

// ---- which number, which maze

static std::string OfChild(const std::string& key) { return "MazeHunt_" + key + '_' + UserDataManager::CurrentUser(); }

/// Each value comes once before one comes again, and none twice running. What is left in the bag is kept for the child.
static int DrawFromBag(const std::string& name, int first, int count, int avoid)
{
    // The bag is a comma-separated text. With "7,3,15" stored, 7 is returned and "3,15" is written
    // back. Values outside the range are dropped, so a bag saved when there were more mazes cannot
    // point past the end. The count must be at least one, or there is no front to return.
    std::vector<int> bag;
    for (auto& part : Binder::Split(Prefs::GetText(OfChild(name)), ','))
        if (auto value = NumberIn<int>(part); value && *value >= first && *value < first + count) bag.push_back(*value);
    if (bag.empty()) {
        for (int i = 0; i < count; ++i) bag.push_back(first + i);
        Shuffle(bag);
        // A fresh bag could begin with the value drawn last. It then changes places with the one
        // at the end; in a bag of one this changes nothing, and the value repeats.
        if (bag.front() == avoid) std::swap(bag.front(), bag.back());
    }
    std::string rest;
    for (size_t i = 1; i < bag.size(); ++i) rest += (i > 1 ? "," : "") + std::to_string(bag[i]);
    Prefs::Set(OfChild(name), rest);
    return bag.front();
}

void MazeHuntController::DrawNumberAndLevel()
{
    targetNumber = DrawFromBag("NumberBag", 1, NumberCount, Prefs::GetInt(OfChild("LastNumber")));
    // The default is -1 because 0 is a real maze, which would otherwise be avoided on a child's
    // first draw.
    levelIndex = DrawFromBag("LevelBag", 0, int(database.levels.size()), Prefs::GetInt(OfChild("LastLevel"), -1));
    // Kept at the draw and not at the end, so a maze left halfway counts as used. RestartLevel
    // draws nothing and plays the same pair again.
    Prefs::Set(OfChild("LastNumber"), targetNumber);
    Prefs::Set(OfChild("LastLevel"), levelIndex);
    UserDataManager::SetPrefsValue("MazeHunt_CurrentNumber", std::to_string(targetNumber));
    UserDataManager::SetPrefsValue("MazeHunt_Level", std::to_string(levelIndex));
}

// ---- a level

void MazeHuntController::StartLevel()
{
    // Moves are ignored from here until the preview has closed.
    levelActive = false;
    ui->HideAllImmediate();
    auto& level = database.levels[size_t(levelIndex)];
    auto grid = gridBuilder->Build(level, database.wallSprites);
    if (!grid) return Log::Fail("[MazeHuntController.StartLevel] Failed to build layout '" + level.layoutId + "'.");
    // The tokens come before the progress and the card, which read TargetTotal and the badge from
    // them.
    tokens->SpawnTokens(*grid, targetNumber, Random(6, 9), level.wrongNumberPool, level.distractorDifficulty);
    exitFlag->Setup(*grid);
    // Pombo begins 35 percent into the entrance zone, at the height of the start cell: a zone at x
    // 10 and 100 wide puts him at 45.
    movement->Setup(grid, {grid->entranceZone.x + 0.35f * grid->entranceZone.width, grid->LatticeCellCenter(grid->startCell).y});
    helpSystem->Setup(grid, movement);
    ui->SetProgress(0, tokens->TargetTotal);
    ui->ShowTargetPreview(targetNumber, tokens->badge, previewHoldSeconds, [this] { OnPreviewClosed(); });
    audio->PlayLevelIntro(targetNumber);
}

void MazeHuntController::OnPreviewClosed()
{
    ui->ShowBanner(targetNumber, tokens->badge);
    // Raised before movement is enabled, so that the very first step already counts.
    levelActive = true;
    movement->SetMovementEnabled(true);
    tokens->StartCorrectShine();
    helpSystem->SetGameplayActive(true);
}

void MazeHuntController::HandlePomboMoved(Vec3 place)
{
    if (!levelActive) return;
    audio->NotifyPomboMoved();
    tokens->HandlePomboMoved(place);
    exitFlag->HandlePomboMoved(place);
}

void MazeHuntController::HandleCorrectCollected(Ref<MazeToken> token)
{
    int collected = tokens->CollectedCount;
    ui->SetProgress(collected, tokens->TargetTotal);
    // Praise comes with every second number but not with the last, where the flag has its say. Of
    // seven, the 2nd, 4th and 6th are praised; of six, only the 2nd and 4th.
    audio->PlayCollectFeedback(targetNumber, collected < tokens->TargetTotal && collected % 2 == 0);
    Burst("Effects/StarBurst", token->LocalPosition, 1.5f);
}

void MazeHuntController::HandleAllCollected()
{
    exitFlag->Unlock();
    audio->PlayFlagUnlocked();
    Burst("Effects/Popper", exitFlag->object->position, 5);
}

void MazeHuntController::HandleExitReached()
{
    // Lowered first: further steps no longer reach the flag, and the ending is not set off by them
    // again.
    levelActive = false;
    movement->SetMovementEnabled(false, true);
    helpSystem->SetGameplayActive(false);
    pomboAnimator->Rejoice();
    Burst("Effects/StarBurst", movement->PomboPosition(), 1.5f);
    Create("Effects/Confetti", *object).Destroy(6);
    Run(CompleteSequence());
}

Routine MazeHuntController::CompleteSequence()
{
    // Input stays shut for 1.2 seconds, which outlasts the 0.9 seconds before the next round is
    // offered.
    gameInputController::Instance->DisableInputForDelay(1.2f);
    ui->HideBanner();
    audio->PlayLevelComplete();
    co_await Seconds(0.9f);
    CloseAnim::Instance->OfferNext(3.35f);
}

void MazeHuntController::Burst(const char* effect, Vec3 place, float seconds)
{
    Object& made = Create(effect, *effects);
    // Anchored to the same corner as the hedges, so that places in the maze can be used as they
    // are.
    made.anchor = {{0, 0}, {0, 0}};
    made.position = place;
    made.Destroy(seconds);
}

Routine MazeHuntController::OnNextPressed()
{
    DrawNumberAndLevel();
    ui->HideCompleteOverlay();
    // One frame passes between hiding the overlay and building the new maze.
    co_await Frames(1);
    StartLevel();
}

void MazeHuntController::Shutdown()
{
    levelActive = false;
    // A CompleteSequence still waiting would otherwise offer the next round after the child has
    // left.
    StopRoutines();
    if (!movement) return;                                          // the curtain was still closed
    movement->SetMovementEnabled(false);
    helpSystem->SetGameplayActive(false);
    audio->StopAll();
}
