#include "game/modes/pop_it/PopUpHandler.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/VibationController.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/PomboBeside.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <nlohmann/json.hpp>

REGISTER(PopUpHandler)

static bool HasNewNumbers() { return UserDataManager::GetPrefsValueString("IsNumberPopItNewNumbersBadge") == "0"; }

static const bool hangs = GameRow::Add({.tile = "NumberPopitMode", .press = "OnNumberPopItModeButtonPressed",
    .screen = "PopIt_Mode", .location = "PopItUpMode", .prefab = "MainContent_Popit", .pack = "popitmode",
    .openedKey = "NumberPopItModeBundleDownLoaded", .badgeKey = "IsNumberPopItModeBadge", .isNew = HasNewNumbers});

static constexpr auto counterKey = "board_counterValue";
static constexpr int boards = 20;
static constexpr float sampled = 12;                        // pixels between the points that a stroke is looked at

void PopUpHandler::Bind(Binder& b)
{
    b("BoardParent", BoardParent)("ClickHint", ClickHint)("Number_Change_Positive_impact", Number_Change_Positive_impact)
     ("Re_Load", Re_Load)("Tile_tap", Tile_tap)
     ("Confetti_time_Kids_Cheers_and_Clap_in_Mode", Confetti_time_Kids_Cheers_and_Clap_in_Mode)
     ("Task_Completed_Tone", Task_Completed_Tone);
}

void PopUpHandler::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [](Locale) { Prefs::Set(counterKey, 0); });
}

void PopUpHandler::AtFirstFrame()
{
    boardsBegun = Prefs::GetInt(counterKey);
    UserDataManager::SetPrefsValue("IsNumberPopItNewNumbersBadge", "1");
    BoardParent->scale = {};
    Run(Begin());
}

void PopUpHandler::WhenDisabled() { gamePlaySound::Instance->MakeDefaultSoundPool(); }

// ---- a board

Routine PopUpHandler::Begin()
{
    MakeBoard();
    co_await LeavesPart();
    BoardParent->scale = {0.7f, 0.7f, 1};
    co_await Scale(BoardParent, {1.07f, 1.07f, 1}, 0.2f);
    co_await Scale(BoardParent, {1, 1, 1}, 0.1f);

    AskAloud();
    PlaySound(Re_Load, 0.2f);
    WaitForPops();
    if (UserDataManager::GetPrefsValueInt("clickhelp", 0)) co_return;
    co_await Seconds(1.5f);
    ShowHandHelp();
    UserDataManager::SetPrefsValue("clickhelp", "1");
}

void PopUpHandler::AskAloud()
{
    if (LocaleManager::Code() == "EN")
        LionScriptGamePlay::Instance->Tell("Number_Pop/Po_Pop_all_the_bubbles", AssetBundleManager::LoadAudioFromAssetBundle("pop_all_the_bubbles"));
    gamePlaySound::Instance->numSound(boardsBegun + 1, 3);
}

void PopUpHandler::MakeBoard()
{
    if (boardsBegun >= boards) boardsBegun = 0;
    auto number = std::to_string(boardsBegun + 1);
    auto& pack = *AssetBundleManager::Instance->dictDownloadedBundles.at("popitmode");
    auto plan = nlohmann::json::parse(pack.Read("pop_it/boards.json").value())[number];
    float bubble = plan["bubble"];
    bool two = boardsBegun >= 9;
    reach = two ? 38 : 46;

    Board = BoardParent->AddChild("Board");
    Board->size = {plan["size"][0].get<float>(), plan["size"][1].get<float>()};
    Board->scale = {0.97f, 0.97f, 1};
    Board->Add<Image>().sprite = pack.FindSprite("pop_it/board_" + number);
    Board->Get<Image>()->takesTaps = false;
    BoardParent->position.x = two ? 60 : 10;
    object->Get<PomboBeside>()->Stand({two ? -444.0f : -400.0f, 28}, two ? 0.352f : 0.433f);
    Bubbles.clear();
    for (auto& at : plan["bubbles"]) {
        Object& pressed = Board->AddChild("Bubble");
        pressed.position = {at[0], at[1]};
        pressed.size = {84, 84};
        pressed.scale = {bubble / 75, bubble / 75, 1};
        auto& picture = pressed.Add<Image>();
        picture.sprite = pack.FindSprite("pop_it/pressed_" + std::to_string(at[2].get<int>()));
        picture.takesTaps = false;
        pressed.alpha = 0;
        Bubbles.push_back({pressed.position, pressed});
    }
}

/// The old one tips over to the left, and the new one drops in.
Routine PopUpHandler::ShowBoard(bool isFromNext)
{
    isLevelCompleted = false;
    auto old = Board;
    boardsBegun += isFromNext;
    Run(LionScriptGamePlay::Instance->Idol());              // no dance goes on over a new board
    Rotate(old, {0, 0, 40}, 0.35f).By(InQuad);
    Move(old, {-object->FullSize().x, -120}, 0.35f).By(InQuad);
    co_await Seconds(0.35f);

    old->Destroy();
    MakeBoard();
    PlaySound(Number_Change_Positive_impact);
    Create("Effects/StarBurst", *BoardParent).Destroy(2);
    Board->position.y = Above(300);
    co_await Move(Board, {0, 0}, 0.5f).By(OutBounce);
    gamePlaySound::Instance->numSound(boardsBegun + 1);
    WaitForPops();
}

// ---- pop

/// Of several that a finger touches the nearest one.
void PopUpHandler::OnPress(Pointer& finger)
{
    if (!Board || !gameInputController::Instance->canInput) return;
    Vec3 place = finger.In(*Board);
    Bubble* nearest = nullptr;
    float least = reach;
    for (auto& bubble : Bubbles)
        if (float away = (bubble.place - place).Length(); !bubble.isPopped && away <= least) nearest = &bubble, least = away;
    if (nearest) popIt(*nearest);
}

/// A stroke pops all that it crosses, however fast it is.
void PopUpHandler::OnDrag(Pointer& finger)
{
    if (!Board || !gameInputController::Instance->canInput) return;
    int points = std::max(1, int(std::ceil(finger.step.Length() / sampled)));
    for (int i = 1; i <= points; ++i) {
        Vec3 place = Camera::ToObject(*Board, finger.place - finger.step * (1 - float(i) / points));
        for (auto& bubble : Bubbles)
            if (!bubble.isPopped && (bubble.place - place).Length() <= reach * 0.8f) popIt(bubble);
    }
}

void PopUpHandler::popIt(Bubble& bubble)
{
    bubble.isPopped = true;
    PlaySound(Tile_tap);
    ClickHint->Stop();
    LionScriptGamePlay::Instance->LetPlay(10);

    Vec3 size = bubble.pressed->scale;
    bubble.pressed->alpha = 1;
    bubble.pressed->scale = size * 0.8f;
    Scale(bubble.pressed, size, 0.09f);
    auto& stars = Create("Effects/StarBurst", *Board);
    stars.position = bubble.place;
    stars.scale = {0.4f, 0.4f, 1};
    stars.Destroy(2);
    Squash();
    if (UserDataManager::GetPrefsValueInt("IsVibrationEnabled", 1) == 1) VibationController::Instance().Vibrate(50);

    bool all = std::all_of(Bubbles.begin(), Bubbles.end(), [](auto& one) { return one.isPopped; });
    if (all && !isRetrying && !std::exchange(isLevelCompleted, true)) Run(LevelCompletion(), "completion");
}

void PopUpHandler::Squash()
{
    StopTweens(BoardParent);
    Sequence(BoardParent).Next(Scale(BoardParent, {1.02f, 0.98f, 1}, 0.07f).By(InSine)).Next(Scale(BoardParent, {1, 1, 1}, 0.07f).By(Linear));
}

Routine PopUpHandler::LevelCompletion()
{
    Stop(idleHint);
    confetti = Create("Effects/Confetti", *object);
    PlaySound(Task_Completed_Tone);
    PlaySound(Confetti_time_Kids_Cheers_and_Clap_in_Mode);
    LionScriptGamePlay::Instance->OnCompleteAnimation();
    Sequence(Board).Next(Move(Board, {0, 34}, 0.18f)).Next(Move(Board, {0, 0}, 0.35f).By(OutBounce));
    float after = 0.2f;                                     // a wave runs down the number
    for (auto& bubble : Bubbles) Punch(bubble.pressed, &Object::scale, bubble.pressed->scale * 0.2f, 0.4f, 1).After(after += 0.04f);
    co_await Seconds(1.5f);

    BgmusicChange::Instance->TaskComplete("Common");
    CloseAnim::Instance->OfferNext(10);
    CloseAnim::Instance->OfferRetry();
}

// ---- on, or once more

Routine PopUpHandler::OnNextButtonClick()
{
    if (confetti) confetti->Destroy();
    Prefs::Set(counterKey, boardsBegun + 1);
    gameInputController::Instance->DisableInputForDelay(1.5f);
    co_await Seconds(0.3f);
    Run(ShowBoard(true));
    BgmusicChange::Instance->startGamePlayMusic();
}

/// The bubbles come up again one after another.
Routine PopUpHandler::OnRetryButtonClick()
{
    if (confetti) confetti->Destroy();
    BgmusicChange::Instance->startGamePlayMusic();
    isRetrying = true;
    Stop("completion");
    gameInputController::Instance->DisableInputForDelay(1.5f);
    co_await Seconds(0.3f);

    PlaySound(Re_Load);
    int count = 0;
    for (auto& bubble : Bubbles) {
        if (!std::exchange(bubble.isPopped, false)) continue;
        bubble.pressed->alpha = 0;
        if (++count % 3 == 0) Squash();
        co_await Seconds(0.05f);
    }
    isLevelCompleted = isRetrying = false;
    LionScriptGamePlay::Instance->Perform("Idle");
    WaitForPops();
}

// ---- help for who rests

void PopUpHandler::WaitForPops()
{
    Stop(idleHint);
    idleHint = Run(IdleHint([this] { AskAloud(); }, [this] { ShowHandHelp(); }, 15));
}

void PopUpHandler::ShowHandHelp()
{
    std::vector<Ref<Object>> left;
    for (auto& bubble : Bubbles)
        if (!bubble.isPopped) left.push_back(bubble.pressed);
    if (left.empty() || ClickHint->object->IsShown()) return;
    ClickHint->Tap(left[Random(int(left.size()))]);
}
