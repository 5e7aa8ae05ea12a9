#include "game/modes/fishing/FishingMode_GamePlay.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "game/savedata/AudioManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(FishingMode_GamePlay)

static const bool hangs = GameRow::Add({.tile = "box7", .press = "OnFishMode", .screen = "FishingMode_GamePlay",
    .location = "FishingMode", .pack = "mode_fishing", .openedKey = "FishModeBundleDownLoaded", .badgeKey = "IsFishModeBadge",
    .parentsKey = "IsFishMode"});

static constexpr int last = 20, Nooflevel = 5, funLevelInterVal = 10, funLevelFishes = 4;
static constexpr auto kept = "CounterForSettingtext", countKey = "FishModeQuestionCompleteCount", helpKey = "isFishingModeHelp";

void FishingMode_GamePlay::Bind(Binder& b)
{
    b("objContent", objContent)("boat", boat)("shelf", shelf)("hand", hand)("Popup_Question", Popup_Question)
     ("CenterLetter", CenterLetter)("TargetLetter", TargetLetter)("Sea", Sea)("Ground", Ground)("txt_D1", txt_D1)
     ("aboveWater", aboveWater)("music", music)("Underwater_Loop", Underwater_Loop)("thoughtSound", thoughtSound)
     ("Correct_Button_Tap", Correct_Button_Tap)("Wrong_BTN", Wrong_BTN)("_catchTheFishSound", _catchTheFishSound);
}

void FishingMode_GamePlay::AtFirstFrame()
{
    WhenResized();
    BgmusicChange::Instance->PlayFor(*this, music);
    questionsDone = UserDataManager::GetPrefsValueInt(countKey, 0);
    letterPlace = CenterLetter->position;
    Run(Begin());
}

/// On a narrow screen what stands above the water is smaller, and the water higher; fish keep their size.
void FishingMode_GamePlay::WhenResized()
{
    static constexpr float normal = 1136, drawn = 1422, sky = 214.5f;
    const float width = object->FullSize().x, wide = width / drawn, size = width < normal ? width / normal : std::max(1.0f, wide);
    objContent->screenWidth = width;
    for (auto& part : aboveWater) part->scale = {size, size, 1};
    const float depth = (640 - sky * size) / (640 - sky);
    Sea->scale = {std::max(depth, wide), depth, 1};
    Ground->scale = {size, size, 1};
}

/// All ends before the screen does: its bar is gone by then.
void FishingMode_GamePlay::OnBeforeChangeScreen()
{
    hand->Stop();
    for (Component* part : {static_cast<Component*>(objContent.Get()), static_cast<Component*>(boat.Get()), static_cast<Component*>(shelf.Get())})
        part->StopRoutines(), part->CancelAll();
}

// ---- the boat comes, and then the fish

Routine FishingMode_GamePlay::Begin()
{
    co_await LeavesPart();
    if (auto source = object->Get<SoundSource>(); AudioManager::IsBtnSound) source->clip = Underwater_Loop, source->loop = true, source->Play();
    co_await Seconds(0.5f);

    Run(SetCurrentQuestion(0, true));
    Run(SendFish());
    co_await boat->SailIn();
    boat->Play("wave");
    PlayBeside(*this, thoughtSound);
    co_await ThinkOfIt();
}

Routine FishingMode_GamePlay::SendFish()
{
    std::vector<float> pauses{3.5f, 2, 2.5f, 3, 1.5f};
    Shuffle(pauses);
    objContent->GenerateDarkFish();
    co_await Seconds(1.1f);                                 // it is in the picture as its number is named
    objContent->Run(objContent->GenerateFish());
    for (float pause : pauses) {
        co_await Seconds(pause);
        objContent->Run(objContent->GenerateFish());
    }
    for (float pause : {1.0f, 2.0f, 3.0f}) {
        co_await Seconds(pause);
        objContent->GenerateDarkFish();
    }
}

// ---- the number

Routine FishingMode_GamePlay::SetCurrentQuestion(float delay, bool isFromLoad)
{
    co_await Seconds(delay);
    const bool isNew = localQuestionCount % Nooflevel == 0;
    isAddHandHelp = true;
    if (isNew) {
        ChooseNumber();
        Run(PlayInstructionSound(isFromLoad ? 2 : 0));
    }
    WriteNumber(*txt_D1, RightAnswer);
    if (isFromLoad) co_return;

    PlayBeside(*this, thoughtSound);
    if (isNew) co_await ThinkOfIt();
    else OpenQuestion(true);
}

/// One after another; after twenty comes one again.
void FishingMode_GamePlay::ChooseNumber()
{
    const int before = Prefs::GetInt(kept, -1), index = before >= 0 && before < last - 1 ? before + 1 : 0;
    Prefs::Set(kept, index);
    RightAnswer = index + 1;
    WriteNumber(*CenterLetter->Get<Text>(), RightAnswer);
    shelf->SetCollectedLetters(RightAnswer);
    isBetweenNumbers = false;
    objContent->BeginNumber();
}

/// He speaks English only, but every language leaves him the time.
Routine FishingMode_GamePlay::PlayInstructionSound(float delay)
{
    co_await Seconds(delay);
    if (LocaleManager::Code() == "EN") PlayBeside(*this, _catchTheFishSound);
    co_await Seconds(_catchTheFishSound.seconds);
    gamePlaySound::Instance->numSound(RightAnswer);
}

void FishingMode_GamePlay::AskAgain()
{
    if (isFunLevel) gamePlaySound::Instance->MotivationalAudio();
    else Run(PlayInstructionSound(0));
}

/// It appears in his thoughts and flies onto the shelf, where the shells have it then.
Routine FishingMode_GamePlay::ThinkOfIt()
{
    Stop(idleHint);
    idleHint = Run(IdleHint([this] { AskAgain(); }, [this] { Stop("help"), Run(ShowHand(), "help"); }));
    txt_D1->object->alpha = 0;
    CenterLetter->position = letterPlace;
    CenterLetter->scale = {};
    CenterLetter->alpha = 1;
    OpenQuestion(true);
    co_await Scale(CenterLetter, {1, 1, 1}, 1).By(OutBack);
    co_await Seconds(1);

    Fade(txt_D1->object, 1, 2.5f);
    Sequence(CenterLetter).Next(Scale(CenterLetter, {0.5f, 0.5f, 1}, 0.6f).By(OutExpo))
        .Next(Scale(CenterLetter, {0.6f, 0.6f, 1}, 0.2f)).Next(Scale(CenterLetter, {0.4f, 0.4f, 1}, 0.1f));
    co_await MoveInWorld(CenterLetter, TargetLetter->WorldPosition(), 0.6f).By(OutExpo);
    co_await Seconds(0.3f);
    Fade(CenterLetter, 0, 0.3f);
    shelf->ShowShells(true);
}

void FishingMode_GamePlay::OpenQuestion(bool open)
{
    const float size = open ? 1 : 0;
    Glide(Scale(Popup_Question, {size, size, 1}, open ? 0.4f : 0.2f)).By(open ? Ease(OutBack) : Ease(InQuad));
}

/// The ten smallest others, in any order.
int FishingMode_GamePlay::TakeWrongAnswer()
{
    std::erase(wrongNumbers, RightAnswer);
    if (wrongNumbers.empty()) {
        for (int number = 1; wrongNumbers.size() < 10; ++number)
            if (number != RightAnswer) wrongNumbers.push_back(number);
        Shuffle(wrongNumbers);
    }
    const int wrong = wrongNumbers.back();
    wrongNumbers.pop_back();
    return wrong;
}

void FishingMode_GamePlay::HandHelp(Ref<Object> fish)
{
    if (!isAddHandHelp || hand->object->IsShown() || UserDataManager::GetPrefsValueInt(helpKey, 0)
        || UserDataManager::GetPrefsValueInt("clickhelp", 0)) return;
    hand->Tap(fish);
}

/// On one that can be caught, as soon as it is in the picture.
Routine FishingMode_GamePlay::ShowHand()
{
    co_await Until([this] {
        for (auto& fish : objContent->FishPanel->FindAll<FishModeController>())
            if (!fish->isCatched && (isFunLevel || fish->txtVal == RightAnswer)
                && std::abs(fish->object->position.x) < objContent->screenWidth / 2 - 120)
                return bool(hand->Tap(fish->object, 4));
        return false;
    });
}

// ---- a touch

void FishingMode_GamePlay::OnFishTap(FishModeController& fish)
{
    Stop("help");
    Object& ring = Create("Effects/TapRing", *fish.object);
    ring.Destroy(1);
    if (isBetweenNumbers || Clock::Now() < busyUntil) return void(Punch(fish.body, &Object::rotation, {0, 0, 8}, 0.4f, 3));
    if (fish.fishType == FishModeController::Dolphin) CatchDolphin(fish);
    else if (fish.fishType != FishModeController::Normal) Run(OnSpecialFishClick(fish));
    else if (fish.txtVal == RightAnswer) Run(RightClickAnimation(fish));
    else WrongClickAnimation(fish);
}

/// It shakes its head and swims on.
void FishingMode_GamePlay::WrongClickAnimation(FishModeController& fish)
{
    Block(1.2f);
    PlayBeside(*this, Wrong_BTN);
    Punch(fish.body, &Object::rotation, {0, 0, 14}, 0.8f, 5);
    boat->Play("no");
}

void FishingMode_GamePlay::CountCatch()
{
    ++localQuestionCount;
    hand->Stop();
    if (isFunLevel && localQuestionCount == funLevelFishes) isBetweenNumbers = true;
}

Routine FishingMode_GamePlay::RightClickAnimation(Ref<FishModeController> fish)
{
    Block(5);
    CountCatch();
    if (localQuestionCount % 3 == 0) PlayBeside(*this, gamePlaySound::PraiseWord());
    UserDataManager::SetPrefsValue(helpKey, "1");
    isAddHandHelp = false;
    if (!isFunLevel) UserDataManager::SetPrefsValue(countKey, std::to_string(++questionsDone));
    PlayBeside(*this, Correct_Button_Tap);
    fish->TakeTaps(false);
    co_await boat->PullUp(fish);

    OpenQuestion(false);
    co_await boat->PutIntoAquarium(fish);
    if (isFunLevel) co_return co_await Advance();

    shelf->SetColorWhileCollecting();
    gamePlaySound::Instance->numSound(RightAnswer);
    co_await Seconds(0.3f);

    if (localQuestionCount % funLevelInterVal == 0) StartFunLevel();
    else if (localQuestionCount % Nooflevel == 0) {
        isBetweenNumbers = true;
        objContent->FunLevelStart(RightAnswer);
        if (AudioManager::IsBtnSound) co_await Seconds(3);
        GoOn();
    } else {
        Run(SetCurrentQuestion(1.5f, false));
        objContent->Run(objContent->GenerateFish());
    }
}

/// The next number, after some time to breathe.
void FishingMode_GamePlay::GoOn()
{
    shelf->ShowShells(false);
    Run(SetCurrentQuestion(1.5f, false));
    objContent->Run(objContent->GenerateFish());
}

// ---- a fun level

void FishingMode_GamePlay::StartFunLevel()
{
    isFunLevel = true;
    localQuestionCount = 0;
    shelf->ShowShells(false);
    shelf->ShowProgress();
    objContent->FunLevelStart(RightAnswer);
    objContent->Run(objContent->GenerateSpecialFish(0));
}

Routine FishingMode_GamePlay::OnSpecialFishClick(Ref<FishModeController> creature)
{
    Block(creature->fishType == FishModeController::Electric ? 5.7f : creature->fishType == FishModeController::Whale ? 4.7f : 4.3f);
    CountCatch();
    creature->TakeTaps(false);
    co_await boat->OnSpecialFishClick(creature);
    co_await Advance();
}

void FishingMode_GamePlay::CatchDolphin(FishModeController& dolphin)
{
    static constexpr const char* states[] = {"DanceP", "Rotate1", "LowJump", "Rotate2"};
    const auto trick = ChooseTrick(dolphin.object->position.x, dolphin.SwimDir, objContent->screenWidth);
    Block(1.5f);
    CountCatch();
    dolphin.TakeTaps(false);
    dolphin.StopSwimming();
    dolphin.object->FindFirst<Animator>()->Play(states[int(trick)]);
    boat->Play(trick == DolphinState::Dance ? "dance_hips" : "cheer");
    Run(Advance());
}

/// The bar grows, and when it is full the next number comes.
Routine FishingMode_GamePlay::Advance()
{
    const int caught = localQuestionCount;
    if (caught < funLevelFishes) objContent->Run(objContent->GenerateSpecialFish(0));
    co_await shelf->UpdateProgressBar(caught, funLevelFishes);
    if (caught < funLevelFishes) co_return;

    objContent->FunLevelStart(0);
    boat->Play("cheer");
    co_await shelf->OnFunLevelCompleted(boat->BB_Aquarium);
    isFunLevel = false;
    localQuestionCount = 0;
    GoOn();
}
