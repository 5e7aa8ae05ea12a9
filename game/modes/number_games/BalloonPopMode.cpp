/*
 * Runs rounds in which balloons with one asked number are popped, as routines that wait on timers
 * and share a few counters. ChooseNumber sets up a round, and startGame presents it while the
 * balloons are made alongside; each balloon reports back through OnTouch or OnLost. A right one
 * goes through Collect, which raises winCount when the number arrives. That count ends the making
 * of balloons and, on reaching requireWinCount, leads to the board. The next button clears the
 * board and begins another round, unless a reward comes first.
 */
#include "game/modes/number_games/BalloonPopMode.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/GardenBackground.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/PomboBeside.h"
#include "game/gameplay/ScreenManager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/Words.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/AudioManager.h"
#include "game/savedata/UserDataManager.h"
#include <numeric>

REGISTER(BalloonPopMode)

static const bool hangs = GameRow::Add({.tile = "box5", .press = "OnPopMode", .screen = "BalloonPopMode", .location = "BalloonPopMode",
    .prefab = "UIPrefeb/Mode/BalloonPopMode", .parentsKey = "IsBalloonPopMode", .inGarden = true, .pointsItself = true,
    .rewards = {&BalloonPopMode::touchedNumberCount}});

static constexpr int certificate = 5;
static constexpr float ribbonIn = -80, ribbonOut = 140;
static constexpr float ringIsSeen = 0.6f;                   // the rest of it lies beyond the corner of the picture

void BalloonPopMode::Bind(Binder& b)
{
    b("BalloonContainer", BalloonContainer)("ring", ring)("cornerParent", cornerParent)("ribbonContainer", ribbonContainer)("Board", Board)
     ("boardShadow", boardShadow)("blueField", blueField)("before", before)("after", after)("thingsPlace", thingsPlace)
     ("Fill_Image", Fill_Image)("cornerNumberTxt", cornerNumberTxt)("ribbonNumberTxt", ribbonNumberTxt)("numberContainer", numberContainer)
     ("hand", hand)("GoodJob", GoodJob)("DefaultSound1", DefaultSound1)
     ("correntBlastSound", correntBlastSound)("objectMoveCorner", objectMoveCorner)("allCollectSound", allCollectSound)
     ("lastObjectCollectedSound", lastObjectCollectedSound)("objectMoveToBoard", objectMoveToBoard)("ToneTaskComplete", ToneTaskComplete)
     ("AudianceCheers", AudianceCheers);
}

void BalloonPopMode::AtFirstFrame()
{
    ringPlace = ring->position;
    // True until EndHelp has stored the setting, that is until a right balloon has been popped
    // once.
    isShowHelp = !UserDataManager::GetPrefsValueInt("Balloonhelp", 0);
    ChooseNumber();
    Run(Begin());
}

void BalloonPopMode::WhenDisabled()
{
    gamePlaySound::Instance->MakeDefaultSoundPool();
    auto& music = BgmusicChange::Instance;
    if (music && music->IsActive()) music->MainMenuMusic(2.5f);
}

// ---- the question

void BalloonPopMode::ChooseNumber()
{
    // Refilled only when empty, and taken from the back. The last number of one bag can therefore
    // also be the first of the next.
    if (usedNumbers.empty()) {
        usedNumbers.resize(20);
        std::iota(usedNumbers.begin(), usedNumbers.end(), 1);
        Shuffle(usedNumbers);
    }
    currentSelectedNumber = usedNumbers.back();
    usedNumbers.pop_back();
    // The upper bound is left out, so 8, 9 or 10 are needed.
    requireWinCount = Random(8, 11);
    // The counters start anew with each number, but patience and saysNumber keep their turn from
    // the round before.
    winCount = rightPops = wrongPops = idleTime = totalBalloonCount = sinceTarget = 0;

    WriteNumber(*ribbonNumberTxt, currentSelectedNumber);
    cornerNumberTxt->size = currentSelectedNumber < 10 ? 150 : 112;
    WriteNumber(*cornerNumberTxt, currentSelectedNumber);
    // The corner stays empty until the large number has flown there; moveObjectToCorner then lets
    // this one grow.
    cornerNumberTxt->object->scale = {0, 0, 1};
    Fill_Image->amount = 0;

    auto& number = *numberContainer->object;
    // After a round the number hangs under the board's blueField. It has to come back here before
    // its place and scale are set, as both are relative to the parent.
    number.MoveUnder(*object, Keep::Local);
    number.SetOrder(ribbonContainer->Order());
    number.position = {};
    number.scale = InMiddle();
    number.Show();
    numberContainer->Show(currentSelectedNumber);
}

/// There is more room than on the board, where two digits are small.
Vec3 BalloonPopMode::InMiddle() const
{
    float size = currentSelectedNumber < 10 ? 1 : 1.6f;
    return {size, size, 1};
}

/// As the leaves part, the number grows in the middle.
Routine BalloonPopMode::Begin()
{
    // Only the first number grows in like this. Later ones keep the scale from ChooseNumber and
    // come in from the side.
    numberContainer->object->scale = {0, 0, 1};
    co_await LeavesPart();

    co_await Scale(numberContainer->object, InMiddle(), 0.4f).By(OutBackBy(1.6f));
    co_await startGame();
}

Routine BalloonPopMode::startGame()
{
    LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->ShowingAlphabests());
    gamePlaySound::Instance->numSound(currentSelectedNumber);
    Punch(numberContainer->object, &Object::scale, {0.1f, 0.1f}, 0.8f, 3);
    co_await Seconds(1.1f);

    // Not awaited: the balloons go on by themselves beside this routine until winCount reaches its
    // goal.
    Run(GenerateBalloonRandomly());                         // the first one comes as the number arrives
    co_await moveObjectToCorner();
    co_await Seconds(1.5f);

    Move(ribbonContainer, {Same, ribbonIn}, 1).By(OutExpo);
    co_await Seconds(0.6f);

    co_await Seconds(gamePlaySound::Instance->UntilQuiet());                // a quick child has popped the first one
    LionScriptGamePlay::Instance->LookIn("Entry_Pointing");                 // once more, and then he makes room
    AskAloud();
    co_await Seconds(3.4f);

    Move(ribbonContainer, {Same, ribbonOut}, 1).By(InExpo);
}

void BalloonPopMode::AskAloud()
{
    auto words = AssetBundleManager::LoadAudioFromAssetBundle("Touch Number");
    PlayClip(words);
    // The number is timed to follow the words: if they last 1.2 seconds, it is said after 1.4.
    gamePlaySound::Instance->numSound(currentSelectedNumber, words.seconds + 0.2f);
}

/// The ring comes up in its corner, and the number flies into it.
Routine BalloonPopMode::moveObjectToCorner()
{
    PlayClip(objectMoveCorner);
    Move(ring, ringPlace, 0.6f).By(OutBack);
    co_await Seconds(0.6f);

    auto number = numberContainer->object;
    MoveInWorld(number, cornerParent->WorldPosition(), 0.6f).By(InOutQuad);
    Scale(number, {0.3f, 0.3f, 1}, 0.6f).By(InOutQuad);
    co_await Seconds(0.6f);

    // Hidden but not destroyed, for it waits here at this place and size until BoardParticle shows
    // it and sends it to the board.
    number->Hide();
    Create("Effects/StarBurst", *cornerParent).Destroy(2);
    Scale(cornerNumberTxt->object, {1, 1, 1}, 0.5f).By(OutBackBy(2));
}

// ---- the balloons

/// One after another, never two in a row from the same place: the first one not behind the ring, which hides the last place, and at
/// first none before Pombo, who stands at the left.
Routine BalloonPopMode::GenerateBalloonRandomly()
{
    static constexpr int lanes = 6;
    // Starting from the last lane is what keeps the first balloon out of it.
    int lane = lanes - 1;
    while (winCount < requireWinCount) {
        co_await Seconds(Random(1.0f, 1.5f));
        if (isStartHelpWait) co_await Until([this] { return !isStartHelpWait; });
        // Asked again because the waits above take time, and the last number may have reached the
        // ring meanwhile.
        if (winCount >= requireWinCount) co_return;
        // Draws among one lane fewer and steps over the one used last, so no redraw is needed.
        // After lane 2, a draw of 1 stays 1, while 2, 3 and 4 become 3, 4 and 5. With a lower
        // bound of 1, lane 0 cannot come out.
        int next = Random(totalBalloonCount < 5 ? 1 : 0, lanes - 1);
        lane = next < lane ? next : next + 1;
        SpawnRandomRegular(lane);
    }
}

void BalloonPopMode::SpawnRandomRegular(int lane)
{
    ++totalBalloonCount;
    auto& made = Create("UI/PopBalloon", *BalloonContainer);
    // The lanes run from -290 to 330, 124 apart, and start 50 above the lower edge. The balloon's
    // own Float begins 220 lower still.
    made.position = {-290 + 124.0f * lane, -object->FullSize().y / 2 + 50};
    Ref<BalloonExplosion> balloon = made.Get<BalloonExplosion>();
    // Carry comes before the name below is built, since it sets BalloonNumber. The second balloon
    // with a 7 might be called 7_12 if it is the twelfth of the round.
    balloon->Carry(NumberForBalloon());
    balloon->Rise();
    made.name = std::to_string(balloon->BalloonNumber) + '_' + std::to_string(totalBalloonCount);
    if (isShowHelp && totalBalloonCount == 1) Run(showHandHelp(balloon));
}

/// Any number. But the first balloon has the one that is asked for, and so has every third or, in turn, every second.
int BalloonPopMode::NumberForBalloon()
{
    int number = Random(1, 21);
    // With patience at 3 in a new round, balloon 1 has the asked number by the last line, and
    // balloon 3 by this one. Patience then turns to 2, so balloon 5 has it, then 3 again, so
    // balloon 8. If the draw was the asked number anyway, patience stays as it is. A lucky draw in
    // between does not restart the count.
    if (++sinceTarget >= patience) {
        if (number != currentSelectedNumber) patience = patience == 3 ? 2 : 3;
        sinceTarget = 0;
        return currentSelectedNumber;
    }
    return totalBalloonCount == 1 ? currentSelectedNumber : number;
}

std::vector<Ref<BalloonExplosion>> BalloonPopMode::Balloons() const { return BalloonContainer->FindAll<BalloonExplosion>(); }

/// In the middle of the picture a child's first balloon stops, and with it all others, until it is popped.
Routine BalloonPopMode::showHandHelp(Ref<BalloonExplosion> first)
{
    // The reference turns empty when the balloon is destroyed, so this wait ends even if it was
    // popped on its way up. Height 0 is the middle, as places are measured from there.
    co_await Until([first] { return !first || first->object->position.y >= 0; });
    if (!first || !isShowHelp || !first->IsUntouched()) co_return;
    // GenerateBalloonRandomly looks at this before each new balloon, so none is added while the
    // others stand still.
    isStartHelpWait = true;
    for (auto& balloon : Balloons()) balloon->Pause();
    hand->Tap(first->NumberText->object);
    idleHint = Run(IdleHint([this] { AskAloud(); }, [] {}));
}

void BalloonPopMode::EndHelp()
{
    // Called after Pop, so the popped balloon already counts as touched and is not sent up again
    // below.
    UserDataManager::Instance->SetPrefsValue("Balloonhelp", "1");
    isShowHelp = false;
    Stop(idleHint);
    // If the first balloon was popped before it reached the middle, nothing was paused and nothing
    // has to rise again.
    if (!std::exchange(isStartHelpWait, false)) return;
    for (auto& balloon : Balloons())
        if (balloon->IsUntouched()) balloon->Rise();
}

// ---- the tap

void BalloonPopMode::OnTouch(BalloonExplosion& balloon)
{
    if (!gameInputController::Instance->canInput || ConstantData::isClosePressed) return;
    // While the help is on, a wrong balloon is passed over without a sound or a wobble, and it can
    // still be touched later.
    if (balloon.BalloonNumber == currentSelectedNumber) JudgeRight(balloon);
    else if (!isShowHelp) JudgeWrong(balloon);
}

void BalloonPopMode::JudgeRight(BalloonExplosion& balloon)
{
    hand->Stop();
    idleTime = 0;
    PlayClip(correntBlastSound);
    // winCount grows only when a number lands, so more can be popped while some are in flight.
    // Once the ring is full, a further right one just bursts and is not collected.
    if (winCount >= requireWinCount) return balloon.Burst();
    balloon.Pop();
    gamePlaySound::Instance->numSound(currentSelectedNumber);
    // The left side counts up before the right side compares, so he looks in at the third and at
    // the sixth.
    if (++rightPops == 3 || rightPops == 6) LionScriptGamePlay::Instance->LookIn("Entry_Thumbs_Up");
    if (isShowHelp) EndHelp();
    Run(Collect(&balloon));
}

void BalloonPopMode::JudgeWrong(BalloonExplosion& balloon)
{
    balloon.Refuse();
    PlayClip(DefaultSound1);
    // With the sound off, wrongPops does not grow. The smile then comes with the first mistake
    // after it is turned on.
    if (AudioManager::IsBtnSound && ++wrongPops == 1) LionScriptGamePlay::Instance->LookIn("Entry_Smile");
}

void BalloonPopMode::OnLost(BalloonExplosion& balloon)
{
    // The order matters: idleTime grows only for a balloon with the asked number, and only while
    // the ring is not full. Three such losses with no right pop in between bring the
    // encouragement.
    if (balloon.BalloonNumber != currentSelectedNumber || winCount >= requireWinCount || ++idleTime < 3) return;
    idleTime = 0;
    Run(Encourage());
}

/// The number once more, or a kind word, in turn.
Routine BalloonPopMode::Encourage()
{
    co_await Seconds(1);
    LionScriptGamePlay::Instance->LookIn("Entry_Pointing");
    co_await Seconds(0.9f);

    // Uses the old value and flips it in one step; as it begins with true, the number comes first
    // and the kind word second.
    if (std::exchange(saysNumber, !saysNumber)) gamePlaySound::Instance->numSound(currentSelectedNumber);
    else gamePlaySound::Instance->MotivationalAudio();
}

// ---- the answer: its number flies into the ring

Routine BalloonPopMode::Collect(Ref<BalloonExplosion> balloon)
{
    // Pop needs a tenth of a second to swell before it bursts and recolours the number, so the
    // flight must start later than that.
    co_await Seconds(0.4f);

    auto number = balloon->NumberText->object;
    balloon->object->Destroy(1);                            // when its shreds have fallen
    // Must happen before the balloon is gone, or the number would be destroyed with it. Its place
    // is now measured from the corner, so the flight ends at zero.
    number->MoveUnder(*cornerParent, Keep::World);
    Vec3 start = number->position;
    // From (-600, -400) the way leads by (-300, -90) to (0, 0), a curve that bends upwards.
    MoveAlong(number, {{start.x / 2, start.y / 2 + 110}, {}}, 0.7f).By(InOutQuad);
    Scale(number, {0.6f, 0.6f, 1}, 0.7f);
    co_await Seconds(0.7f);

    number->Destroy();
    ++winCount;
    bool isFull = winCount >= requireWinCount;
    PlayClip(isFull ? lastObjectCollectedSound : allCollectSound);
    Punch(ring, &Object::scale, {0.06f, 0.06f}, 0.5f, 2);
    auto& stars = Create("Effects/StarBurst", *cornerParent);
    stars.scale = {0.6f, 0.6f, 1};
    stars.Destroy(2);
    // Five of ten fill 0.6 * 5 / 10 = 0.3. The smaller of the two counts is taken so that late
    // numbers do not push it beyond the part that is seen.
    Animate(Fill_Image, Fill_Image->amount, ringIsSeen * float(std::min(winCount, requireWinCount)) / float(requireWinCount), 0.5f,
            [this](float amount) { Fill_Image->amount = amount; });
    // Exactly one arrival makes the counts equal. Those after it end here, or the board would come
    // more than once.
    if (winCount != requireWinCount) co_return;             // or another one has filled it already
    co_await Seconds(1.1f);

    co_await BurstTheRest();
    co_await BoardParticle();
}

/// From left to right.
Routine BalloonPopMode::BurstTheRest()
{
    auto rest = Balloons();
    std::sort(rest.begin(), rest.end(), [](auto& a, auto& b) { return a->object->position.x < b->object->position.x; });
    for (auto& balloon : rest) {
        // The list is made once, but the waits between bursts let balloons vanish from it or burst
        // on their own.
        if (!balloon || !balloon->IsWhole()) continue;
        balloon->Burst();
        PlayClip(DefaultSound1);
        co_await Seconds(0.2f);
    }
}

// ---- a board with the number and as many things

Routine BalloonPopMode::BoardParticle()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    Move(ribbonContainer, {Same, ribbonOut}, 0.5f);
    mascot.ComeIn();
    SendLion(true);
    BgmusicChange::Instance->TaskComplete("TouchNumMode");
    co_await Seconds(1);

    mascot.TouchHappyJumping();
    PlayClip(objectMoveToBoard);
    Board->Show();
    // Clears the words of the round before, as the board is shown again.
    NameThings({});
    Rotate(Board, {}, 0.7f).By(OutBackBy(1));
    Fade(boardShadow, 1, 0.5f).After(0.3f);
    // The large number has waited hidden in the corner. It appears in the same moment as the small
    // one there is shrunk to nothing, so the corner's number seems to fly to the board.
    auto number = numberContainer->object;
    number->Show();
    cornerNumberTxt->object->scale = {0, 0, 1};
    MoveInWorld(number, blueField->WorldPosition(), 0.7f).By(InOutQuad);
    Scale(number, {1, 1, 1}, 0.7f).By(InOutQuad);
    Move(ring, ringPlace - Vec3{0, 320}, 0.8f).By(InBack).After(0.3f);      // out below the corner
    co_await Seconds(0.75f);

    // From here on it belongs to the board's field and moves with it, keeping the place it has on
    // the screen.
    number->MoveUnder(*blueField, Keep::World);
    Punch(number, &Object::scale, {0.1f, 0.1f}, 0.5f, 3);
    Create("Effects/StarBurst", *blueField).Destroy(2);
    co_await Seconds(0.9f);

    CountObjects::Pick(currentSelectedNumber);
    LetterObjectInBoard = CountObjects::Lay(*thingsPlace, currentSelectedNumber, {470, 410});
    // Kept, so that OnNextButtonClick can stop the counting and cheering midway.
    boardShow = Run(ScreenIntro());
}

void BalloonPopMode::NameThings(const CountObjects::Words& words)
{
    WriteWords(*before, words.before);
    WriteWords(*after, words.after);
    // The empty call only clears the texts; without this the number would be shrunk before there
    // are words beside it.
    if (words.before.empty() && words.after.empty()) return;
    for (auto& text : {before, after}) text->object->scale = {0.3f, 0.3f, 1}, Scale(*text->object, {1, 1, 1}, 0.4f).By(OutBackBy(2));
    if (currentSelectedNumber < 10) Scale(numberContainer->object, {0.75f, 0.75f, 1}, 0.4f);       // a single digit fills the whole height
}

/// Next comes while things are still being counted; only the party waits until all are.
Routine BalloonPopMode::ScreenIntro()
{
    CertificatesManager::Instance->updateCertificateStauts(certificate, "");
    Confetti = Create("Effects/Confetti", *object);
    bool isParty = GoodJob->IsNext();
    // Set going apart from the counting, which may take long with twenty things. For a party the
    // same call comes at the very end instead.
    if (!isParty) CallAfter(1, [this] { GoodJob->EndItem(); });
    co_await CountObjects::CountAloud(LetterObjectInBoard);
    co_await Seconds(0.9f);

    NameThings(CountObjects::Label(currentSelectedNumber));
    CountObjects::SayCounted(currentSelectedNumber);
    co_await Seconds(1.8f);
    for (auto& thing : LetterObjectInBoard->Children()) Punch(*thing, &Object::scale, thing->scale * 0.12f, 0.6f, 3);
    PlayClip(ToneTaskComplete);
    co_await Seconds(0.6f);

    PlayClip(AudianceCheers);
    co_await Seconds(1.5f);

    LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->OnCompleteAnimationTouchNumber());
    BgmusicChange::MoveVolume(1, 1.3f);
    if (isParty) GoodJob->EndItem();
}

/// At the board he stands before it, beside the balloons behind them.
void BalloonPopMode::SendLion(bool toBoard) { object->Get<PomboBeside>()->Stand({-440, Same}, 0.474f, toBoard); }

// ---- on to the next number, by way of a certificate or a surprise

Routine BalloonPopMode::OnNextButtonClick()
{
    auto& gate = *gameInputController::Instance;
    gate.DisableInputForDelay(1.5f);
    // Must come before the things are destroyed below, since ScreenIntro counts them and makes
    // them hop.
    Stop(boardShow);
    GoodJob->Leave();
    // Done here too, because the show just stopped may not have got as far as its own call.
    BgmusicChange::MoveVolume(1, 1.3f);
    if (Confetti) Confetti->Destroy();
    // Turned by 90 degrees the board is seen edge on, so hiding it after the wait is not noticed.
    Rotate(Board, {90, 0, 0}, 0.6f).By(InBack);
    Fade(boardShadow, 0, 0.4f);
    SendLion(false);
    co_await Seconds(1);

    Board->Hide();
    if (LetterObjectInBoard) LetterObjectInBoard->Destroy();
    BgmusicChange::Instance->StartPlayAgain();
    // With a reward the round ends here: no new number is chosen and no balloons are started.
    if (ScreenManager::Instance->RewardComesFirst()) co_return;

    gate.DisableInputForDelay(4);
    ChooseNumber();
    auto number = numberContainer->object;
    // Comes after ChooseNumber, which puts the number in the middle. On a picture 1280 wide it
    // starts at 2560.
    number->position.x = object->FullSize().x * 2;          // it comes from afar, as the garden passes
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.TrasactionScreen());
    co_await Seconds(0.89f);

    object->Parent()->FindFirst<GardenBackground>()->Scroll();
    // The move is a little shorter than the wait of 5 seconds, so the number stands still before
    // startGame punches it.
    Move(number, {}, 4.9f).By(Linear);
    co_await Seconds(5);
    co_await Until([] { return !LionScriptGamePlay::Travelling; });

    Run(startGame());
}

// ---- home

void BalloonPopMode::OnBeforeChangeScreen()
{
    hand->Stop();
    LionScriptGamePlay::Instance->StayWhereHeIs();
}
