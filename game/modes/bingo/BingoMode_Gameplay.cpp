#include "game/modes/bingo/BingoMode_Gameplay.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "game/savedata/UserDataManager.h"

REGISTER(BingoMode_Gameplay)
REGISTER(BingoMode_BirdFlyAnimation)

static const bool hangs = GameRow::Add({.tile = "BingoMode", .press = "OnBingoModeButtonPressed",
    .screen = "BingoMode_GamePlay", .location = "BingoMode", .pack = "bingomode", .openedKey = "BingoModeBundleDownLoaded",
    .badgeKey = "IsBingoModeBadge"});

static constexpr Vec3 birdPlace{-318, 206};

static bool IsEnglish() { return LocaleManager::Code() == "EN"; }

void BingoMode_Gameplay::Bind(Binder& b)
{
    b("MainBoard", MainBoard)("Cards", Cards)("Card", Card)("BirdFlyAnimation", BirdFlyAnimation)("BirdBoard", BirdBoard)
     ("ThoughtBubble", ThoughtBubble)("_sText", _sText)("wings", wings)("HandHelpParent", HandHelpParent)
     ("SuccessCard", SuccessCard)("cellsEntrySound", cellsEntrySound)("CorrectAnsSound", CorrectAnsSound)
     ("WrongAnsSound", WrongAnsSound)("LevelFinishedSound", LevelFinishedSound)("BirdEntrySound", BirdEntrySound)
     ("BirdCompleteSound", BirdCompleteSound)("BirdExitSound", BirdExitSound)("ConfettiCompleteSound", ConfettiCompleteSound)
     ("textPopSound", textPopSound)("OnBingoCellClicked", &BingoMode_Gameplay::OnBingoCellClicked);
}

void BingoMode_Gameplay::AtCreation()
{
    plainCard = Card->Get<Image>()->sprite;
    for (int i = 0; i < 25; ++i) {
        bingoGrid[i].cellObject = Copy(*Card, *Cards);
        bingoGrid[i].cellObject->position = {-200.0f + 100 * (i % 5), 201.5f - 100 * (i / 5)};
    }
    for (auto& part : {MainBoard, BirdBoard, ThoughtBubble}) part->scale = {};
}

void BingoMode_Gameplay::AtFirstFrame() { Run(Begin()); }

void BingoMode_Gameplay::WhenDisabled()
{
    BgMusicController::Instance->stopAudioLoop(BgMusicController::_Vocal);
    gamePlaySound::Instance->MakeDefaultSoundPool();
}

Routine BingoMode_Gameplay::Begin()
{
    co_await LeavesPart();
    co_await InitializeGame();
}

// ---- a new board

Routine BingoMode_Gameplay::InitializeGame()
{
    SetupBingoBoards();
    birdEntryAnimationComplete = false;
    wings->frameRate = 0.1f;
    StopTweens(BirdFlyAnimation);
    BirdFlyAnimation->position = {-object->FullSize().x / 2 - 200, 330};
    BirdFlyAnimation->rotation = {};
    BirdBoard->Show();
    LionScriptGamePlay::Instance->Perform("Idle");
    Scale(MainBoard, {1, 1, 1}, 0.5f).By(OutBack);
    Scale(ThoughtBubble, {1, 1, 1}, 0.5f).By(OutBack);
    Scale(BirdBoard, {1, 1, 1}, 0.3f).By(OutBack);
    PlaySFX(textPopSound);
    co_await Seconds(0.3f);

    Run(AnimateBirdFly());
    std::array<int, 25> order;
    for (int i = 0; i < 25; ++i) order[i] = i;
    Shuffle(order);
    for (int i : order) {
        if (i < 10) PlaySFX(cellsEntrySound);
        Scale(bingoGrid[i].cellObject, {1, 1, 1}, 0.3f).By(OutBack);
        co_await Seconds(0.03f);
    }
    co_await Until([this] { return birdEntryAnimationComplete; });
    co_await Call();
}

void BingoMode_Gameplay::SetupBingoBoards()
{
    static constexpr Color colours[] = {{0.941f, 0.263f, 0.247f}, {0.961f, 0.514f, 0}, {0.247f, 0.62f, 0.122f},
        {0.102f, 0.525f, 0.863f}, {0.522f, 0.314f, 0.878f}};
    auto deal = BingoDeal::New(!IsEnglish());
    for (int i = 0; i < 25; ++i) {
        auto& cell = bingoGrid[i];
        cell.assignedNumber = deal.numbers[i];
        cell.isMatched = false;
        cell.cellObject->Show();
        StopTweens(cell.cellObject);
        cell.cellObject->scale = {};
        cell.cellObject->Get<Image>()->sprite = plainCard;
        auto& number = *cell.cellObject->Get<Text>("Number");
        number.object->Show();
        number.color = colours[i % 5];
        WriteNumber(number, cell.assignedNumber);
    }
    targetNumberQueue.assign(deal.calls.rbegin(), deal.calls.rend());
    currentTargetNumber = 0;
    SetRandomTargetNumber();
}

// ---- the bird

Routine BingoMode_Gameplay::AnimateBirdFly()
{
    PlaySFX(BirdEntrySound);
    Rotate(BirdFlyAnimation, {0, 0, 2}, 2).By(InOutQuad);
    co_await Move(BirdFlyAnimation, birdPlace, 2).By(InOutQuad);
    co_await Rotate(BirdFlyAnimation, {}, 0.3f);
    birdEntryAnimationComplete = true;
    Float();
}

/// Each time a little differently.
void BingoMode_Gameplay::Float()
{
    struct Way { float height, beat, angle, swing; };
    static constexpr Way ways[] = {{8, 1.5f, 2, 2}, {10, 1.2f, 3, 2.4f}, {6, 1, 1.5f, 2}, {12, 1.8f, 2.5f, 3.6f}, {9, 1.3f, 2.2f, 2.6f}};
    auto& way = ways[Random(5)];
    Animate(BirdFlyAnimation, 0, 1, way.beat, [this,
        way](float beats) { BirdFlyAnimation->position.y = birdPlace.y + way.height * std::sin(beats * 3.1416f); }).By(Linear).Onward();
    Rotate(BirdFlyAnimation, {0, 0, way.angle}, way.swing).By(InOutSine).Swing();
}

void BingoMode_BirdFlyAnimation::WhenEnabled() { Run(Fly()), Run(Blink()); }

Routine BingoMode_BirdFlyAnimation::Fly()
{
    for (;;)
        for (int picture : {0, 1, 2, 1, 0}) {
            wings->sprite = flyImages[picture];
            co_await Seconds(frameRate);
        }
}

Routine BingoMode_BirdFlyAnimation::Blink()
{
    for (;;) {
        co_await Seconds(Random(1.5f, 2.5f));
        eyes->Hide();
        co_await Seconds(0.15f);
        eyes->Show();
    }
}

// ---- it calls a number

/// What is still to be called; then whatever is left on the board.
void BingoMode_Gameplay::SetRandomTargetNumber()
{
    std::vector<int> left;
    for (auto& cell : bingoGrid)
        if (!cell.isMatched) left.push_back(cell.assignedNumber);
    if (targetNumberQueue.empty()) currentTargetNumber = left[Random(int(left.size()))];
    else currentTargetNumber = targetNumberQueue.back(), targetNumberQueue.pop_back();

    int number = currentTargetNumber;
    Ref<Text> sign = _sText;
    Sequence(sign->object).Next(Scale(sign->object, {0, 0, 1}, 0.2f).By(InBack)).Call([sign, number] { WriteNumber(*sign, number); })
        .Next(Scale(sign->object, {1, 1, 1}, 0.3f).By(OutBack));
}

float BingoMode_Gameplay::PlayNumberAudio()
{
    float wait = gamePlaySound::Instance->UntilQuiet();
    gamePlaySound::Instance->numSound(currentTargetNumber, wait);
    CallAfter(wait, [this] { Punch(BirdBoard, &Object::scale, {0.12f, 0.12f}, 0.8f, 1); });
    return 1.5f;
}

Routine BingoMode_Gameplay::Call()
{
    bool isFirst = ++levelCount == 1;
    if (IsEnglish()) {
        auto words = AssetBundleManager::LoadAudioFromAssetBundle(isFirst ? "find_the_number" : "Tap_the_number");
        if (isFirst) LionScriptGamePlay::Instance->Tell("Bingo/Po_Find_the_number", words);
        else gamePlaySound::Instance->PlayBtnClip(words);
        co_await Seconds(words.seconds + (isFirst ? 0.4f : 0));
        PlayNumberAudio();
    } else co_await Seconds(PlayNumberAudio());
    LetTap();
    if (!MayHint() || UserDataManager::GetPrefsValueString("isBingoModeHelp") != "0") co_return;
    UserDataManager::SetPrefsValue("isBingoModeHelp", "1");
    CallAfter(1, [this] { ShowHandHelp(); }, "hint");
}

void BingoMode_Gameplay::LetTap()
{
    mayTap = true;
    idleHint = Run(IdleHint([this] { PlayNumberAudio(); }, [this] { ShowHandHelp(); }, 15));
}

void BingoMode_Gameplay::ShowHandHelp()
{
    for (auto& cell : bingoGrid)
        if (!cell.isMatched && cell.assignedNumber == currentTargetNumber) HandHelpParent->Tap(cell.cellObject);
}

// ---- the child taps a card

void BingoMode_Gameplay::OnBingoCellClicked(Ref<Object> card)
{
    auto cell = std::find_if(bingoGrid.begin(), bingoGrid.end(), [&](auto& cell) { return cell.cellObject == card; });
    if (!mayTap || cell->isMatched || !gameInputController::Instance->canInput) return;
    mayTap = false;
    Cancel("hint"), Stop(idleHint);
    HandHelpParent->Stop();
    if (cell->assignedNumber != currentTargetNumber) return void(Run(AnimateWrongAnswer(card)));

    cell->isMatched = true;
    Run(AnimateSuccessCard(card));
    if (auto* line = CheckForBingo()) {
        PlayNumberAudio();
        Run(BingoFound(*line));
    } else Run(Right(card));
}

/// The card blushes, and its number shakes.
Routine BingoMode_Gameplay::AnimateWrongAnswer(Ref<Object> card)
{
    LionScriptGamePlay::Instance->WrongClick();
    PlaySFX(WrongAnsSound);
    auto number = card->Get<Text>("Number");
    auto face = card->Get<Image>();
    Color colour = number->color;
    number->color = {1, 1, 1};
    face->color = {1, 0.42f, 0.4f};
    Scale(number->object, {1.25f, 1.25f, 1}, 0.15f).By(OutBack);
    co_await Seconds(0.15f);
    Shake(number->object, &Object::position, {6, 6}, 0.45f, 18, 70);
    Shake(number->object, &Object::rotation, {0, 0, 8}, 0.45f, 15, 120);
    co_await Seconds(0.45f);
    co_await Scale(number->object, {1, 1, 1}, 0.25f).By(InBack);
    number->color = colour;
    face->color = {1, 1, 1};
    co_await Seconds(0.1f);
    LetTap();
    CallAfter(1.5f, [this] { ShowHandHelp(); }, "hint");
}

Routine BingoMode_Gameplay::AnimateSuccessCard(Ref<Object> card)
{
    auto number = card->Find("Number");
    wings->frameRate = 0.03f;                               // it beats its wings for joy
    co_await Scale(number, {0, 0, 1}, 0.2f).By(InBack);
    number->Hide();
    number->scale = {1, 1, 1};
    card->Get<Image>()->sprite = SuccessCard;
    card->scale = {};
    Create("Effects/StarBurst", *card).Destroy(2);
    PlaySFX(CorrectAnsSound);
    co_await Scale(card, {1.15f, 1.15f, 1}, 0.2f);
    co_await Scale(card, {1, 1, 1}, 0.2f).By(InQuad);
    wings->frameRate = 0.1f;
}

/// The number is said once more, and the next one comes.
Routine BingoMode_Gameplay::Right(Ref<Object> card)
{
    PlayNumberAudio();
    co_await Seconds(2);
    Punch(card, &Object::scale, {0.08f, 0.08f}, 0.4f, 2);
    co_await Seconds(1);
    co_await Seconds(gamePlaySound::Instance->UntilQuiet());                // Pombo may cheer the child on just now
    SetRandomTargetNumber();
    PlayNumberAudio();
    LetTap();
}

// ---- five in a row

const BingoDeal::Line* BingoMode_Gameplay::CheckForBingo() const
{
    for (auto& line : BingoDeal::Lines())
        if (std::all_of(line.begin(), line.end(), [this](int place) { return bingoGrid[place].isMatched; })) return &line;
    return nullptr;
}

Routine BingoMode_Gameplay::BingoFound(BingoDeal::Line line)
{
    PlaySFX(BirdExitSound);
    Run(PopSuccessCards(line));
    co_await Seconds(IsEnglish() ? 0.9f : 1.7f);            // the last number is said to its end

    LionScriptGamePlay::Instance->OnCompleteAnimation();
    confetti = Create("Effects/Confetti", *object);
    PlaySFX(LevelFinishedSound);
    PlaySFX(BirdCompleteSound);
    BgMusicController::Instance->playAudioLoop(ConfettiCompleteSound, BgMusicController::_Vocal);
    wings->frameRate = 0.03f;
    BirdBoard->Hide();
    StopTweens(BirdFlyAnimation);
    Rotate(BirdFlyAnimation, {0, 0, -15}, 2.8f).By(InOutQuad);
    co_await Move(BirdFlyAnimation, {object->FullSize().x / 2 + 200, birdPlace.y + 60}, 2.8f).By(InOutQuad);
    co_await Seconds(0.2f);
    CloseAnim::Instance->OfferNext();
}

Routine BingoMode_Gameplay::PopSuccessCards(BingoDeal::Line line)
{
    co_await Seconds(0.75f);
    for (int place : line) {
        auto card = bingoGrid[place].cellObject;
        co_await Scale(card, {1.2f, 1.2f, 1}, 0.2f);
        co_await Scale(card, {1, 1, 1}, 0.2f).By(InQuad);
        co_await Seconds(0.1f);
    }
    for (int place : line) Scale(bingoGrid[place].cellObject, {1.08f, 1.08f, 1}, 0.8f).By(InOutSine).Swing();
}

Routine BingoMode_Gameplay::OnNextButtonClick()
{
    BgMusicController::Instance->stopAudioLoop(BgMusicController::_Vocal);
    gameInputController::Instance->DisableInputForDelay(0.7f);
    if (confetti) confetti->Destroy();
    Scale(ThoughtBubble, {}, 0.3f).By(InBack);
    Scale(MainBoard, {}, 0.4f).By(InBack);
    BirdBoard->scale = {};
    co_await Seconds(0.8f);
    Run(InitializeGame());
}
