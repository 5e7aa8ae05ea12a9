/*
 * Shows a resting child what to do, by voice and by a hand that draws a path from Pombo towards
 * the nearest goal. ScheduleHint is the centre: it clears whatever is shown and starts the idle
 * wait anew, and the controller calls it at each touch. When the wait is over, RunHint repeats
 * passes of the hand, finding the way afresh each time. Setup must come before play is made
 * active, as the hints need the grid and the movement.
 */
#include "game/modes/maze_hunt/MazeHuntHelpSystem.h"
#include "game/gameplay/IdleHint.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(MazeHuntHelpSystem)

void MazeHuntHelpSystem::Bind(Binder& b)
{
    b("hand", hand)("tokens", tokens)("trail", trail)("audio", audio)("idleDelay", idleDelay)("loopDelay", loopDelay)("cornerPause", cornerPause)
     ("idleVoiceRepeatDelay", idleVoiceRepeatDelay)("secondsPerCell", secondsPerCell)("previewSteps", previewSteps);
}

void MazeHuntHelpSystem::Setup(std::shared_ptr<const MazeGrid> maze, Ref<MazeMovement> led)
{
    grid = maze, movement = led;
    SetGameplayActive(false);
}

void MazeHuntHelpSystem::SetGameplayActive(bool on)
{
    gameplayActive = on;
    ScheduleHint();
}

void MazeHuntHelpSystem::CancelHint()
{
    Stop("hint"), Stop(idleHint);
    // A pass stopped halfway never reaches its own EndStroke, so the stroke is closed here.
    if (std::exchange(isDrawing, false)) trail->EndStroke();
    StopTweens(hand);
    hand->Hide();
}

void MazeHuntHelpSystem::ScheduleHint()
{
    CancelHint();
    if (!gameplayActive) return;
    idleHint = Run(IdleHint([this] { if (CanStart()) audio->PlayIdleHintVoice(idleVoiceIndex++); }, [this] { ShowWay(); },
        idleDelay, idleVoiceRepeatDelay));
    auto helpKey = "MazeHunt_HasSeenHelp_" + UserDataManager::CurrentUser();
    if (Prefs::GetInt(helpKey)) return;
    // Noted before the hand is seen, so the immediate help comes once per child even if a touch
    // cuts it short.
    Prefs::Set(helpKey, 1);
    ShowWay();
}

void MazeHuntHelpSystem::ShowWay()
{
    // A pass under way is left alone; a routine merely pausing between passes is replaced.
    if (!isDrawing) Stop("hint"), Run(RunHint(), "hint");
}

Routine MazeHuntHelpSystem::RunHint()
{
    while (CanStart()) {
        RebuildWaypoints();
        // With Pombo's own place alone there is no way to draw, and the search is tried again
        // after the pause.
        if (waypoints.size() > 1) co_await PlayHandPassOnce();
        co_await Seconds(loopDelay);
    }
}

/// Past the wrong numbers to the nearest right one. Once all are found they no longer count, and the way leads out.
void MazeHuntHelpSystem::RebuildWaypoints()
{
    waypoints = {movement->PomboPosition()};
    auto goals = tokens->GetRemainingCorrectCells();
    auto avoid = goals.empty() ? goals : tokens->GetWrongCells();
    if (goals.empty()) goals = {grid->exitCell};
    auto has = [](const std::vector<MazeCell>& cells, MazeCell cell) { return std::ranges::find(cells, cell) != cells.end(); };

    MazeCell start = grid->LocalToLattice(waypoints[0]);
    // Between cells Pombo's place can fall on a wall. Setting the lowest bit moves an even
    // coordinate to the next odd one, 4 to 5, and the clamp keeps it off the border: of 15
    // columns, 14 becomes 15 and then 13.
    if (grid->IsWall(start)) start = {std::clamp(start.x | 1, 1, grid->latticeCols - 2), std::clamp(start.y | 1, 1, grid->latticeRows - 2)};
    auto way = FindWay(start, [&](MazeCell cell) { return grid->IsOpen(cell) && !has(avoid, cell); }, [&](MazeCell cell) {
        return has(goals, cell);
    });
    // A long way is cut, so the hand may stop before the goal.
    way.resize(std::min(way.size(), size_t(previewSteps)));
    for (MazeCell cell : way) waypoints.push_back(grid->LatticeCellCenter(cell));
}

Routine MazeHuntHelpSystem::PlayHandPassOnce()
{
    hand->Show();
    hand->position = waypoints[0];
    hand->alpha = 0;
    hand->scale = {1, 1, 1};
    trail->BeginStroke(waypoints[0]);
    isDrawing = true;
    Scale(hand, {1.1f, 1.1f, 1}, 0.25f).By(OutBack);
    co_await Fade(hand, 1, 0.25f);

    auto way = [this](size_t i) {
        auto sign = [](float step) { return step > 0.01f ? 1 : step < -0.01f ? -1 : 0; };
        Vec3 step = waypoints[i] - waypoints[i - 1];
        return std::pair(sign(step.x), sign(step.y));
    };
    for (size_t i = 1, corner = 0; i < waypoints.size(); ++i) {
        bool isLast = i + 1 == waypoints.size();
        // Points on a straight line are passed over, and the hand moves from corner to corner. If
        // the turn is at point 3 and the end at 5, the moves take 3 and 2 times 0.42 seconds, so
        // the pace stays even.
        if (!isLast && way(i) == way(i + 1)) continue;
        co_await Move(hand, waypoints[i], secondsPerCell * float(i - std::exchange(corner, i))).By(Linear);
        if (!isLast) co_await Seconds(cornerPause);
    }
    Scale(hand, {0.95f, 0.95f, 1}, 0.25f);
    co_await Fade(hand, 0, 0.25f);
    trail->EndStroke();
    isDrawing = false;
}

void MazeHuntHelpSystem::EachFrame()
{
    // The trail copies the hand as it glides, and so needs no timing of its own.
    if (isDrawing) trail->AddPoint(hand->position);
}
