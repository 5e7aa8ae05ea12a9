/*
 * Lays out as many things as the chosen number and lets the child count them by touching each
 * once. ScreenIntro builds the board and opens the counting; each CountedPlate passes its press to
 * OnTouch, which raises the shared count, has it spoken and may bring praise. The last touch
 * closes the counting and runs CountCompletion, which names the things and offers the next number.
 * OnNextButtonClick then clears up and starts ScreenIntro again with number raised by one, until
 * the last number leads out of the game.
 */
#include "game/modes/number_games/CountLearningMode.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CountObjects.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/GardenBackground.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LetterSelection.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/ScreenManager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/AudioManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"

REGISTER(CountLearningMode)
REGISTER(CountedPlate)

static const bool hangs = GameRow::Add({.tile = "box2", .press = "OnCountingMode", .screen = "CountLearning", .location = "CountLearning",
    .prefab = "UIPrefeb/Mode/CountLearning", .parentsKey = "IsCountingMode", .inGarden = true, .pointsItself = true,
    .open = [] { LetterSelection::Open("CountLearning"); }});

static constexpr int certificate = 2, last = 20;

// Decides whether a plate writes its count as text in the child's digits or shows a ready picture
// of it.
static bool IsInOwnDigits() { return ConstantData::isLetterSelectionScreenLocalized; }

void CountLearningMode::Bind(Binder& b)
{
    b("Board", Board)("boardShadow", boardShadow)("Ribbon", Ribbon)("CountNumContainer", CountNumContainer)
     ("ClickHint", ClickHint)("GiftBox", GiftBox)("voice", voice)
     ("ObjectIntro", ObjectIntro)("boardRotation", boardRotation)("ToneTaskComplete", ToneTaskComplete)("AudianceCheers", AudianceCheers);
}

void CountLearningMode::AtFirstFrame()
{
    // Read only here; afterwards the mode raises its own number.
    number = LetterSelection::chosen;
    Run(Begin());
}

Routine CountLearningMode::Begin()
{
    co_await LeavesPart();
    co_await ScreenIntro();
}

void CountLearningMode::WhenDisabled() { gamePlaySound::Instance->MakeDefaultSoundPool(); }

// ---- a board full of things

Routine CountLearningMode::ScreenIntro()
{
    CountObjects::Pick(number);
    Ribbon->Write(number, IsInOwnDigits());
    CountNumContainer->Show();
    co_await Seconds(0.2f);

    Rotate(Board, {}, 0.8f).By(OutBackBy(1));
    Fade(boardShadow, 1, 0.5f).After(0.3f);
    PlayClip(boardRotation, 0.2f);
    Ribbon->ComeDown();
    co_await Seconds(0.6f);

    ObjectParent = CountObjects::Lay(*Board, number, {712, 396}, "UI/CountPlate");
    // A tenth of a second lies between two plates, so twenty of them take two seconds. Touches are
    // not taken yet.
    for (auto& plate : Plates()) {
        plate->DropIn();
        PlayClip(ObjectIntro);
        co_await Seconds(0.1f);
    }
    co_await Seconds(0.2f);

    LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->ShowingAlphabests());
    count = 0;
    // Set only when every plate has been sent in and count is back at 0; until then OnTouch turns
    // all touches away.
    isCounting = true;
    gamePlaySound::Instance->soundCountObject(CountObjects::Sound(number));
    idleHint = Run(IdleHint([this] { CountObjects::SayCounted(number); }, [this] { ShowHand(); }));
    co_await Seconds(0.7f);

    // The wait gives the child 0.7 seconds to begin alone; one counted touch is enough to leave
    // out both the hand and the repeated hints.
    if (count > 0) co_return;                               // the child needs no help
    if (!UserDataManager::GetPrefsValueInt("clickhelp", 0)) ShowHand();
    else if (MayHint()) hints = CallEvery(10, 10, [this] { ShowHintAnimation(); });
}

// Among::All, because the plates are also asked for before DropIn has shown them.
std::vector<Ref<CountedPlate>> CountLearningMode::Plates() const { return ObjectParent->FindAll<CountedPlate>(Among::All); }

void CountLearningMode::ShowHand()
{
    auto plates = Plates();
    // Relies on at least one plate being uncounted. That holds, since OnTouch stops idleHint
    // together with the last touch.
    auto next = std::ranges::find_if(plates, [](auto& plate) { return !plate->isCounted; });
    ClickHint->Tap((*next)->object);
}

void CountLearningMode::ShowHintAnimation()
{
    if (LionScriptGamePlay::Instance->userIntract) return;
    // Raised only for plates still to be counted, so the wave has no gaps: the first hops after
    // 0.1 seconds, the next after 0.2, wherever they lie.
    float after = 0;
    for (auto& plate : Plates())
        if (!plate->isCounted) plate->ShowHint(after += 0.1f);
}

// ---- each touch counts one

/// Nobody cheers on a child that has just touched something. A thumb that only lies there is no touch.
void CountLearningMode::EachFrame()
{
    if (isCounting && Input::WentAnyDown()) LionScriptGamePlay::Instance->LetPlay(1);
}

void CountLearningMode::OnTouch(CountedPlate& plate)
{
    auto& gate = *gameInputController::Instance;
    // A plate counts once, so count cannot run past number. The other conditions keep touches from
    // counting while the board is built, input is shut or the game is being left.
    if (!isCounting || plate.isCounted || !gate.canInput || ConstantData::isClosePressed || LoadingScreen_CC::IsShowing()) return;
    // Two fingers that come down almost together count as one touch, so that each number has a
    // moment of its own.
    gate.DisableInputForDelay(0.15f);
    Stop(hints);
    ClickHint->Stop();
    if (!UserDataManager::GetPrefsValueInt("clickhelp", 0)) UserDataManager::SetPrefsValue("clickhelp", "1");

    // Raised before the two calls below, as both read count: one to choose the word, the other to
    // find the praise.
    plate.Count(++count, IsInOwnDigits());
    CountAloud();
    CheerOn();
    if (count < number) return;
    // Closed before the completion starts, so it can run only once for each number.
    isCounting = false;
    Stop(idleHint);
    Run(CountCompletion());
}

/// A child that drums is faster than the voice: the newer number ends the older one.
void CountLearningMode::CountAloud()
{
    gamePlaySound::Instance->MakeDefaultSoundPool();
    if (!AudioManager::IsBtnSound) return;
    auto word = gamePlaySound::NumberWord(count);
    voice->Stop();
    if (word) voice->PlayOnce(word), gamePlaySound::Says.Raise(word);
}

namespace {

enum Word { None, Nice, Superb, Amazing, Fantastic, Great, Outstanding, Perfect };
// Looked up by the value of Word, so the order here must stay that of the enum.
constexpr const char* words[] = {"", "Nice", "Superb", "Amazing", "Fantastic!", "Great", "Outstanding!", "Perfect"};

struct Praise { int tap; Word word; };
struct Cheers {
    std::array<int, 5> taps;                                // on which Pombo claps or dances
    // Slots left out are filled with tap 0. As count is at least 1 when they are compared, they do
    // not match.
    std::array<Praise, 3> praises;
};
// The row is number - 2. For 8 that is row 6: he claps at 1 and 5, and praise follows at 3 and 5.
// A new highest number needs a new row.
constexpr Cheers cheers[] = {
    {{1}, {{{1, Nice}}}}, {{1}, {{{1, Superb}}}}, {{1, 3}, {{{3, Amazing}}}}, {{1, 4}, {{{2, Fantastic}}}}, {{1, 4}, {{{4, Nice}}}},
    {{1, 5}, {{{1, Great}}}}, {{1, 5}, {{{3, Superb}, {5, Amazing}}}}, {{1, 6}, {{{2, Fantastic}}}}, {{1, 4, 8}, {{{5, Superb}}}},
    {{1, 4, 8}, {{{4, Nice}}}}, {{1, 5, 9}, {{{2, Nice}, {9, Outstanding}}}}, {{1, 5, 8, 11}, {{{6, Perfect}}}},
    {{1, 5, 9, 12}, {{{2, Superb}, {9, Great}}}}, {{1, 5, 9, 12}, {{{5, Outstanding}, {12, Amazing}}}},
    {{1, 5, 9, 13}, {{{2, Great}, {9, Fantastic}}}}, {{1, 5, 9, 13}, {{{5, Perfect}, {13, Great}}}},
    {{1, 5, 9, 13}, {{{2, Superb}, {9, Amazing}}}}, {{1, 5, 9, 13, 17}, {{{5, Perfect}, {14, Nice}}}},
    {{1, 5, 9, 13, 17}, {{{2, Nice}, {9, Perfect}, {17, Amazing}}}}};          // from 2 to 20

}

/// The next touch comes before the praise: then it is not said.
void CountLearningMode::CheerOn()
{
    Stop("praise");
    // A single thing has no row, and the index below would be negative.
    if (number < 2) return;
    auto& now = cheers[number - 2];
    if (std::find(now.taps.begin(), now.taps.end(), count) != now.taps.end()) LionScriptGamePlay::Instance->CountingSound(number);
    for (auto& [tap, word] : now.praises)
        if (tap == count) Run(PraiseLater(words[word]), "praise");
}

Routine CountLearningMode::PraiseLater(std::string word)
{
    // The number itself is spoken at the touch, and the praise waits for it. Within this second
    // the next touch can still stop it by its name.
    co_await Seconds(1);
    PlayClip(AssetBundleManager::LoadAudioFromAssetBundle(word));
}

// ---- all are counted

Routine CountLearningMode::CountCompletion()
{
    co_await Seconds(1);
    LionScriptGamePlay::Instance->HappyJumping();
    co_await Seconds(2);

    Create("Effects/StarBurst", *Board).Destroy(2);
    PlayClip(ToneTaskComplete);
    CertificatesManager::Instance->updateCertificateStauts(certificate, std::to_string(number));
    Ribbon->GoUp();
    // The ribbon must be up and away before its text changes from the number to the name.
    co_await Seconds(0.7f);

    CountNumContainer->Hide();
    Ribbon->Name(number);
    Ribbon->ComeDown();
    UserDataManager::SaveReportData(std::to_string(number), IsInOwnDigits() ? LocaleManager::Code() : "EN", "Count&Learning");
    float after = 0;
    // The wave goes on beside this routine: with twenty plates the last one starts after 1.2
    // seconds.
    for (auto& plate : Plates()) plate->Celebrate(after += 0.06f);
    co_await Seconds(0.3f);

    CountObjects::SayCounted(number);
    co_await Seconds(1);

    confetti = Create("Effects/Confetti", *object);
    PlayClip(AudianceCheers, 0.78f);
    co_await Seconds(1.78f);

    LionScriptGamePlay::Instance->OnCompleteAnimation();
    BgmusicChange::Instance->TaskComplete("Common");
    co_await Seconds(1);
    GiftBox->OfferNext(number == last);
}

// ---- on to the next number, or back to all of them

Routine CountLearningMode::OnNextButtonClick()
{
    auto& gate = *gameInputController::Instance;
    gate.DisableInputForDelay(1.5f);
    GiftBox->Leave();
    if (confetti) confetti->Destroy();
    Ribbon->GoUp();
    Rotate(Board, {90, 0, 0}, 0.6f).By(InBack);
    Fade(boardShadow, 0, 0.4f);
    // Long enough for the board to turn away in 0.6 seconds; only then are the things on it
    // removed.
    co_await Seconds(1);

    if (ObjectParent) ObjectParent->Destroy();
    BgmusicChange::Instance->StartPlayAgain();
    if (ScreenManager::Instance->RewardComesFirst()) co_return;

    gate.DisableInputForDelay(4);
    // Checked before number is raised, so it stays within the rows of cheers.
    if (number == last) {
        StackManager::Instance->LeaveGame();
        co_return;
    }
    ++number;
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.TrasactionScreen());
    co_await Seconds(0.89f);

    object->Parent()->FindFirst<GardenBackground>()->Scroll();
    co_await Seconds(5);
    Run(ScreenIntro());
}

/// However it is left, the child chooses another number next.
void CountLearningMode::OnBeforeChangeScreen()
{
    // A touch during the change of screens must no longer count or start the completion.
    isCounting = false;
    LionScriptGamePlay::Instance->Perform("Idle");
    LetterSelection::OpenAfter("CountLearning", number);
}

// ---- one of the things

void CountedPlate::OnPress(Pointer&) { CountLearningMode::Instance->OnTouch(*this); }

void CountedPlate::DropIn()
{
    object->Show();
    // The laid place is kept before the plate is lifted by 420, so the fall ends exactly there.
    Vec3 place = object->position;
    object->position.y += 420;
    object->alpha = 0;
    Fade(object, 1, 0.15f);
    Move(object, place, 0.5f).By(OutBounce);
}

void CountedPlate::Count(int count, bool inOwnDigits)
{
    isCounted = true;
    plate->Get<Image>()->sprite = done;
    // Stops a fall or hint still running on the plate. The hop moves the thing inside it and is
    // not affected.
    StopTweens(object);
    Hop();

    if (!inOwnDigits) badge->Get<Image>()->sprite = Assets::FindSprite("count_learn/count_" + std::to_string(count));
    number->object->Show(inOwnDigits);
    if (inOwnDigits) WriteNumber(*number, count, true);
    // Read before the badge is shrunk, as it is the size to which it grows back.
    Vec3 size = badge->scale;
    badge->Show();
    badge->scale = size * 0.2f;
    badge->rotation = {0, 0, -30};
    Scale(badge, size, 0.45f).By(OutBackBy(2.5f));
    Rotate(badge, {}, 0.45f).By(OutBack);
    auto& stars = Create("Effects/StarBurst", *object);
    stars.scale = {0.6f, 0.6f, 1};
    stars.Destroy(2);
}

void CountedPlate::Hop(float after)
{
    // The thing comes to rest at height 8, not where it began. A second hop, as in Celebrate, ends
    // at the same height and so does not carry it further up.
    Vec3 place{Same, 8};
    Sequence(thing).Pause(after).Next(Move(thing, {Same, 26}, 0.16f).By(OutQuad)).Next(Move(thing, place, 0.3f).By(OutBounce));
}

void CountedPlate::ShowHint(float after) { Punch(object, &Object::scale, object->scale * 0.12f, 0.7f, 3).After(after); }

/// The badges fly off, and the things hop in a wave.
void CountedPlate::Celebrate(float after)
{
    // The badge is gone 0.3 seconds after its turn, and the hop begins at 0.2, so the two overlap
    // a little.
    Scale(badge, {0, 0, 1}, 0.3f).By(InBack).After(after);
    Hop(after + 0.2f);
}
