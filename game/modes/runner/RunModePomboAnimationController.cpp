#include "game/modes/runner/RunModePomboAnimationController.h"
#include "game/modes/runner/CoursePieces.h"
#include "game/modes/runner/GameManager.h"
#include "game/modes/runner/PomboCollider.h"
#include "game/modes/runner/Runner.h"
#include "game/modes/runner/UserInputController.h"

REGISTER(RunModePomboAnimationController)

void RunModePomboAnimationController::Bind(Binder& b)
{
    b("dust", dust)("magnet", magnet);
    for (auto event : {"Foot", "Foot_Long_Jump", "Pombo_Pick_up", "Pombo_Jump", "Pombo_Jump1", "Hehehehehe_Laugh3", "jet_pack_Start", "jet_pack_Loop", "jet_pack_End", "Pombo_running_break_skid_1"})
        b(event, sounds[event]);
}

void RunModePomboAnimationController::WhenEnabled()
{
    Listen(figure->Ended, [this](std::string clip) { PreviousAnimationComplete(clip); });
    Listen(figure->Happened, [this](std::string event) { TrackEvents(event); });
    Listen(GameManager::initialRun, [this] { GoOn(Run); });
    Listen(GameManager::continueRun, [this] { GoOn(IdleToRun); });
    Listen(BridgeAnimator::BridgeCLosed, [this] { GoOn(IdleToRun); });
    Listen(Runner::InitialRunComplete, [this] { Wait(); });
    Listen(PomboCollider::PauseGame, [this] { Wait(); });
    Listen(PomboCollider::HelpEvent, [this] { Wait(); });
    Listen(UserInputController::TapEvent, [this] { isHighJump = false, GoOn(Jump); });
    Listen(PomboCollider::HighJump, [this] { isHighJump = true, GoOn(DoubleJump); });
    Listen(Runner::jumpCompleteEvent, [this] { WhenLanded(); });
    Listen(Runner::InAirEvent, [this] { if (!waits) SetAnimationState(inAIrFall); });
    Listen(MagnetEffect::magnetActiveStatus, [this](bool on) { ShowMagnet(on); });
    Listen(PomboCollider::jetpackstart, [this] { SetAnimationState(jetpackstart); });
    Listen(PomboCollider::jetpackend, [this] { SetAnimationState(jetpackend); });
    Listen(PomboCollider::PomboEndAnimation, [this] { waits = true, SetAnimationState(PomboEnd); });
}

void RunModePomboAnimationController::SetAnimationState(RunModeAnimationType state)
{
    struct Part { const char* clip; bool loops = false, hasMagnet = false; };
    static const std::map<RunModeAnimationType, std::vector<Part>> parts = {
        {Run, {{"Po_Run", true}}}, {MagnetRun, {{"Po_Run_Megnet", true}}},
        {Jump, {{"Po_Run_Jump_P", false, true}, {"Po_Run_Jump", true, true}}}, {DoubleJump, {{"Po_Run_Long_Jump_2", true}}},
        {JumpEnd, {{"Po_Run_Jump_R", false, true}, {"Po_Run", true, true}}}, {inAIrFall, {{"Po_Run_Jump", true, true}}},
        {InitialIdle, {{"Po_Run_R_To_Idle"}, {"Po_Idle", true}}}, {IdleToRun, {{"Po_idle_To_Run_P"}, {"Po_Run", true}}},
        {jetpackstart, {{"Po_Run_Fly_Power_P"}, {"Po_Run_Fly_Power", true}}}, {jetpackend, {{"Po_Run_Fly_Power_R"}}},
        {PomboEnd, {{"Po_Run_Win"}}}, {GameEnd, {{"Po_Yeahh"}, {"Dance_Pose"}, {"Dance_Loop", true}}}};
    auto found = parts.find(state);
    if (found == parts.end()) return;
    bool isFirst = true;
    for (auto& part : found->second) {
        auto clip = std::string("Run/") + part.clip + (part.hasMagnet && isMagnetActive ? "_Megnet" : "");
        if (std::exchange(isFirst, false)) figure->Play(clip, part.loops);
        else figure->Queue(clip, part.loops);
    }
}

void RunModePomboAnimationController::Wait()
{
    waits = true;
    SetAnimationState(InitialIdle);
}

void RunModePomboAnimationController::GoOn(RunModeAnimationType state)
{
    waits = false;
    SetAnimationState(state);
}

void RunModePomboAnimationController::WhenLanded()
{
    if (!waits) SetAnimationState(isHighJump ? Run : JumpEnd);
}

void RunModePomboAnimationController::ShowMagnet(bool on)
{
    isMagnetActive = on;
    magnet->Show(on);
    if (!waits) SetAnimationState(on ? MagnetRun : Run);
}

void RunModePomboAnimationController::PreviousAnimationComplete(const std::string& clip)
{
    if (clip != "Run/Po_Run_Win") return;
    SetAnimationState(GameEnd);
    gameEndEvent.Raise();
}

void RunModePomboAnimationController::TrackEvents(const std::string& event)
{
    if (event == "Foot") dust->Emit(1);
    auto found = sounds.find(event);
    if (found != sounds.end() && !found->second.empty())
        GameManager::Instance->PlaySoundClip(found->second[size_t(Random(int(found->second.size())))]);
}

/// His feet keep up with the ground.
void RunModePomboAnimationController::EachFrame()
{
    auto* now = figure->Current();
    figure->speed = now && now->name.starts_with("Run/Po_Run") && now->loops ? GameManager::Instance->factor : 1;
}
