#include "game/modes/runner/GameManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/CombinedModesController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/localisation/LocaleManager.h"
#include "game/modes/runner/CoursePieces.h"
#include "game/modes/runner/PomboCollider.h"
#include "game/modes/runner/RunModePomboAnimationController.h"
#include "game/modes/runner/RunModeThemeController.h"
#include "game/modes/runner/Runner.h"
#include "game/modes/runner/UserInputController.h"
#include "game/savedata/AudioManager.h"
#include "kit/files/prefs.h"

REGISTER(GameManager)

static constexpr auto pack = "runmode", openedKey = "RunModeBundleDownLoaded";
static constexpr int winCount = 10;

/// The pack may lie on the device and yet be closed.
static Routine Open()
{
    auto& packs = *AssetBundleManager::Instance;
    auto below = StackManager::Instance->PeekScreen();
    co_await packs.LoadModeBundle(pack, openedKey);
    if (!packs.isBundleContains(pack) || StackManager::Instance->PeekScreen() != below) co_return;          // the child went elsewhere
    Prefs::Set("isRunModeBadge", 1);
    CombinedModesController::LoadrunScene();
}

static const bool hangs = GameRow::Add({.tile = "RunMode", .press = "OnCarRunModeButtonPressed", .pack = pack, .openedKey = openedKey,
    .open = [] { StackManager::Instance->Run(Open()); }});

void GameManager::Bind(Binder& b)
{
    b("movingBackground", movingBackground)("ObstacleParent", ObstacleParent)("once", once)("helpBackGround", helpBackGround)
     ("finalBackGround", finalBackGround)("currentObstacle", currentObstacle)("start", start)("RunnerPombo", RunnerPombo)
     ("FollowCamera", FollowCamera)("CloseGameplay", CloseGameplay)("tapHere", tapHere)("figure", figure)("HandHelp", HandHelp)
     ("bar", bar)("FlashAnimation", FlashAnimation)("confetti", confetti)("windsource", windsource)
     ("LetterSource", LetterSource)("speed", speed)("moveFinalValue", moveFinalValue)("timeScaleValue", timeScaleValue);
    b("music", music)("redRibbonSound", redRibbonSound)("Happy_Winer", Happy_Winer)("Victory_confetti_pop_Sound", Victory_confetti_pop_Sound);
}

void GameManager::WhenEnabled()
{
    isHelpAvailable = Prefs::GetInt("RunModeHelp") == 0;
    Listen(Runner::InitialRunComplete, [this] { Run(Runner_InitialRunComplete(), "run"); });
    Listen(PomboCollider::AnimatePickup, [this](Ref<Object> token, bool special) { FlyToBar(token, special); });
    Listen(PomboCollider::speedEvent, [this](bool on) { ChangeSpeed(on); });
    Listen(PomboCollider::HelpEvent, [this] { StartHelpEvent(); });
    Listen(UserInputController::TapEvent, [this] { HandHelp->Stop(), gameRunning = true; });
    Listen(PomboCollider::PauseGame, [this] { gameRunning = false; });
    Listen(BridgeAnimator::BridgeCLosed, [this] { gameRunning = true; });
    Listen(PomboCollider::PomboEndAnimation, [this] { Arrive(); });
    Listen(RunModePomboAnimationController::gameEndEvent, [this] { WhenRunEnds(); });
    Listen(bar->Filled, [](int tokens) { if (tokens >= winCount) winConditionReached.Raise(); });
}

void GameManager::AtFirstFrame()
{
    BgmusicChange::Instance->PlayFor(*this, music);
    landscape = Scene().FindAll<SetupBackGround>(Among::All);
    if (!RunModeThemeController::Instance) Run(StartAlone());
}

/// Without a choice of landscapes.
Routine GameManager::StartAlone()
{
    co_await Until([] { return !LoadingScreen_CC::IsShowing(); });
    GameStart();
}

void GameManager::PlaySoundClip(const Clip& clip, float delay) { PlayBeside(*this, clip, delay); }

/// Pombo speaks English only.
void GameManager::Say(const std::string& line)
{
    if (LocaleManager::Code() == "EN") SayBeside(*this, *figure, AssetBundleManager::LoadAudioFromAssetBundle(line), 0.5f);
}

// ---- he comes, and his number shows itself

void GameManager::GameStart()
{
    if (GamePlayCloseNew::IsLeaving()) return;
    RunnerPombo->Get<PomboCollider>()->ResetPowerUps();
    gameRunning = false, pace = 0;
    bar->Begin(winCount);
    Run(PrepareRun(), "run");
}

void GameManager::RestartLevel()
{
    FlashAnimation->Flash(0.25f, 1);
    CallAfter(0.25f, [this] { GameStart(); });
}

Routine GameManager::PrepareRun()
{
    co_await Seconds(1);
    for (auto& spray : confetti) spray->Hide();
    StopTweens(FollowCamera);
    FollowCamera->position = {};
    movingBackground->position = {};
    ShuffleChildren(*ObstacleParent);
    NextPiece();
    start->Show();
    initialRun.Raise();
}

Routine GameManager::Runner_InitialRunComplete()
{
    bar->Show();
    co_await bar->characterAnimationAtStart();
    CloseGameplay->Show();
    co_await Seconds(2);

    continueRun.Raise();
    co_await Seconds(0.15f);
    gameRunning = true;
}

// ---- the landscape

/// The one that has passed comes again after all others.
void GameManager::NextPiece()
{
    if (currentObstacle) {
        currentObstacle->Hide();
        bool comesOnce = currentObstacle == helpBackGround || currentObstacle == finalBackGround;
        currentObstacle->MoveUnder(comesOnce ? *once : *ObstacleParent, Keep::Local);
    }
    if (bar->Caught() >= winCount) currentObstacle = finalBackGround;
    else if (std::exchange(isHelpAvailable, false)) currentObstacle = helpBackGround, Prefs::Set("RunModeHelp", 1);
    else currentObstacle = *ObstacleParent->Children().front();
    currentObstacle->MoveUnder(*movingBackground, Keep::Local);
    currentObstacle->SetOrder(0);
    currentObstacle->Show();
}

void GameManager::EachFrame()
{
    float seconds = std::min(0.1f, float(Clock::Now() - std::exchange(last, Clock::Now())));
    MoveWorld(seconds);
    FollowPombo(seconds);
}

void GameManager::MoveWorld(float seconds)
{
    float change = 24 * seconds, way = pace += std::clamp((gameRunning ? speed * factor : 0) - pace, -change, change);
    way *= seconds;
    for (auto& layers : landscape) layers->way += way;
    movingBackground->position.x -= way;
    if (movingBackground->position.x > moveFinalValue) return;
    movingBackground->position.x -= moveFinalValue;
    start->Hide();
    NextPiece();
}

/// His head stays below the bar, and however fast he flies, he never leaves the picture.
void GameManager::FollowPombo(float seconds)
{
    static constexpr float cameraSpeed = 5, bar = 1.6f, above = 0.95f, below = 3.6f;
    float he = RunnerPombo->position.y + bar, way = cameraSpeed * seconds;
    float& y = FollowCamera->position.y;
    y += std::clamp((std::max(0.0f, he) - y) * 6 * seconds, -way, way);
    y = std::clamp(y, std::max(0.0f, he - above), std::max(0.0f, he + below));
}

// ---- on the way

void GameManager::FlyToBar(Ref<Object> token, bool special)
{
    float said = bar->SayNumber();
    auto& shared = CarModeManager::Instance();
    Cancel("praise");                                       // the next number is already due
    if (shared.NumberAudio()) CallAfter(said + 0.5f, [this, &shared] {
        auto praise = shared.motivationReutrn();
        PlayBeside(*LetterSource, praise, bar->TakeTurn(praise.seconds));
    }, "praise");
    Run(SlowDown());
    if (special) bar->Fill();
    else bar->AnimateObjectToFillBar(*token->Find("Canvas/Coin"));
    token->Hide();
}

Routine GameManager::SlowDown()
{
    Clock::speed = timeScaleValue;
    co_await RealSeconds(0.5f);
    Clock::speed = 1;
}

void GameManager::ChangeSpeed(bool on)
{
    factor = on ? 2 : 1;
    if (on && AudioManager::IsBtnSound) windsource->Play();
    else windsource->Pause();
}

void GameManager::StartHelpEvent()
{
    gameRunning = false;
    HandHelp->Tap(tapHere);
}

void GameManager::Leave()
{
    gameRunning = false;
    StopRoutines(), CancelAll();
    HandHelp->Stop();
    Clock::speed = 1;
}

// ---- he has arrived

/// He runs on through the ribbon, into the middle of the picture.
void GameManager::Arrive()
{
    Move(FollowCamera, {-4, Same}, 1).By(Linear);
    finalBackGround->FindFirst<FinishRibbon>()->Tear();
    PlaySoundClip(redRibbonSound), PlaySoundClip(Happy_Winer);
    Say("pombo_goal_done");
    confetti.front()->Show();
    CarModeManager::Instance().CalculateData();
    bar->Hide();
}

void GameManager::WhenRunEnds()
{
    gameRunning = false;
    for (auto& spray : confetti) spray->Show();
    PlaySoundClip(Victory_confetti_pop_Sound);
    GamePlayCloseNew::Instance->EnableNextButton();
    Say("pombo_happy");
}
