#include "game/modes/tracing/DrawlinGameplay.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/GardenBackground.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LetterSelection.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/PomboBeside.h"
#include "game/gameplay/ScreenManager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/rewards/CertificatesManager.h"
#include "game/seasons/ThemedSession.h"
#include "kit/draw/camera.h"
#include "kit/files/prefs.h"

REGISTER(DrawlinGameplay)

/// The numbers above twenty came later: the tile tells so until somebody looks.
static bool HasNewNumbers()
{
    return LocaleManager::Code() == "EN" && !Prefs::GetInt("badge_NewNumberAdd") && !UserDataManager::GetPrefsValueInt("Number_NewUpdateUsed", 1);
}

static void ChooseNumber()
{
    Prefs::Set("badge_NewNumberAdd", 1);
    LetterSelection::Open("GamePlay");
}

static const bool hangs = GameRow::Add({.tile = "box1", .press = "OnTracing", .screen = "GamePlay", .location = "GamePlay",
    .prefab = "UIPrefeb/GamePlayNew", .parentsKey = "IsTracingMode", .isNew = HasNewNumbers, .inGarden = true, .open = ChooseNumber});

static constexpr int certificate = 1;
static constexpr Vec3 besideOne{118, 10}, besideTwo{94, 10};

static bool ShowsModel() { return UserDataManager::GetPrefsValueInt("IsShowMode", 1) == 1; }
static bool MayStopBetween() { return UserDataManager::GetPrefsValueInt("StopBtwn", 1) == 1; }

void DrawlinGameplay::Bind(Binder& b)
{
    b("MainPanel", MainPanel)("NewRoot", NewRoot)("shadow", shadow)("trail", trail)("hand", hand)("GiftBox", GiftBox)
     ("companions", companions)("patterns", patterns)("traceSounds", traceSounds)("dotpresent", dotpresent)
     ("trace_last", trace_last)("ToneTaskComplete", ToneTaskComplete)("AudianceCheers", AudianceCheers)
     ("saveData", &DrawlinGameplay::saveData)("SayLetterSound", &DrawlinGameplay::SayLetterSound);
}

void DrawlinGameplay::AtFirstFrame()
{
    number = LetterSelection::chosen;
    if (StartLoading()) Run(Begin());
}

void DrawlinGameplay::WhenDisabled() { gamePlaySound::Instance->MakeDefaultSoundPool(); }

// ---- the number

/// All its digits, before the first stroke. One that is damaged leads home: nobody could finish the number.
bool DrawlinGameplay::StartLoading()
{
    for (auto& digit : digits) digit->object->Destroy();
    digits.clear();
    current = 0;
    auto pattern = patterns[Random(int(patterns.size()))];
    std::optional<float> reach;
    for (char character : std::to_string(number)) {
        auto digit = LetterSelection::AsWritten(character);
        auto& copy = Copy(*NewRoot, *NewRoot->Parent());
        copy.name = "NewRoot-" + std::to_string(digits.size());
        copy.SetOrder(NewRoot->Order());
        copy.Show();
        digits.push_back(copy.Get<TracedDigit>());
        if (!digits.back()->Load(digit, pattern, reach)) {
            StackManager::Instance->LeaveGame();
            return false;
        }
        if (digits.size() == 1) reach = digits.back()->layout.reach;
        digits.back()->ShowModel(ShowsModel());
    }
    Arrange();
    if (number > 20) UserDataManager::SetOrAddPrefsValue("Number_NewUpdateUsed", "1");
    return true;
}

/// As large as it is drawn, unless the screen is too narrow for that.
void DrawlinGameplay::Arrange()
{
    bool isWide = object->FullSize().x > 1.7f * object->FullSize().y, two = digits.size() > 1;
    float room = object->FullSize().x - (isWide ? 470 : 350), widest = 0;
    for (auto& digit : digits) widest = std::max(widest, digit->size.x);
    float size = std::min(1.0f, room / digits.size() / widest);
    MainPanel->scale = {size, size, 1};
    MainPanel->position = two ? besideTwo : besideOne;
    if (two) {
        digits[0]->object->position.x = -digits[0]->size.x / 2 - 27;
        digits[1]->object->position.x = digits[1]->size.x / 2 + 27;
    }
    shadow->size.x = two ? 760 : 420;
    object->Get<PomboBeside>()->Stand(two ? Vec3{-452, 58} : Vec3{-356, 62}, two ? 0.405f : 0.553f, false);
}

void DrawlinGameplay::WhenResized()
{
    if (digits.empty()) return;
    Arrange();
    if (hand->object->IsShown()) ShowHow();                 // where the digit is now
}

Routine DrawlinGameplay::Begin()
{
    co_await LeavesPart();
    LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->ShowingAlphabests());
    SayLetterSoundIn(0.4f);
    co_await Write();
}

void DrawlinGameplay::SayLetterSoundIn(float seconds)
{
    numberIsSaid = Clock::Now() + seconds;
    CallAfter(seconds, "SayLetterSound");
}

void DrawlinGameplay::SayLetterSound()
{
    gamePlaySound::Instance->numSound(number);
    CloseAnim::Instance->Close_Right->Show();
}

Routine DrawlinGameplay::NextFunCalling(int next)
{
    number = next;
    drawn.clear();
    CloseAnim::Instance->Close_Right->Hide();               // until the number is said
    bool isEvening = HalloweenThemedSession::IsActive();
    if (isEvening) {
        LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->Idol());                // his dance ends with it
        co_await Scale(MainPanel, {0, 0, 1}, 0.4f).By(InSine);
    }
    MainPanel->Hide();
    co_await Seconds(0.2f);
    if (!StartLoading()) co_return;
    if (isEvening) co_await PopUp();
    else co_await RideOn();
    co_await Write();
}

/// Under the moon Pombo stays where he is, and so does the number.
Routine DrawlinGameplay::PopUp()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.ShowingAlphabests());
    SayLetterSoundIn(1.5f);
    Vec3 size = MainPanel->scale;
    MainPanel->scale = {};
    MainPanel->Show();
    co_await Scale(MainPanel, size, 0.4f).By(OutBack);
}

/// He rides on, and it comes in from the right as the garden passes.
Routine DrawlinGameplay::RideOn()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.TrasactionScreen());
    SayLetterSoundIn(9);
    co_await Seconds(0.89f);

    object->Parent()->FindFirst<GardenBackground>()->Scroll();
    Vec3 place = MainPanel->position;
    MainPanel->position.x = 3000;
    MainPanel->Show();
    co_await Seconds(1.6f);
    co_await Move(MainPanel, place, 3.4f).By(Linear);
}

// ---- stroke after stroke

Routine DrawlinGameplay::Write()
{
    companion = companions[companionsSeen++ % companions.size()];
    for (current = 0; current < int(digits.size()); ++current)
        for (size_t stroke = 0; stroke < Digit().layout.strokes.size(); ++stroke) {
            Digit().Begin(int(stroke));
            co_await WriteStroke(current == 0 && stroke == 0);
        }
    co_await LetterTracingComplete();
}

Vec3 DrawlinGameplay::OnPanel(Vec3 place) const { return Digit().object->position + place; }

Routine DrawlinGameplay::WriteStroke(bool isFirst)
{
    auto& stroke = Digit().Current();
    co_await Seconds(isFirst ? 1 : 0.6f);

    companion->object->Hide();
    companion->object->position = OnPanel(stroke.start);
    companion->goal->position = OnPanel(stroke.end);
    Sparkle(companion->object->position);
    Sparkle(companion->goal->position);
    co_await Seconds(0.4f);

    companion->Come();
    companion->goal->Show(!stroke.isTap);
    co_await Digit().ShowDots(dotpresent);
    ShowHow();
    line.clear();
    tracingAvailable = true;
    accepted = false;
    auto reminder = Run(IdleHint([this] { gamePlaySound::Instance->numSound(number); }, [this] { if (!hand->object->IsShown()) ShowHow(); }));
    co_await Until([this] { return accepted; });

    Stop(reminder);
    drawn.emplace_back();
    for (size_t i = 0; i < line.size(); i += 2) drawn.back().push_back(line[i]);
    LionScriptGamePlay::Instance->Tracing();
    static constexpr const char* praises[] = {"Fantastic!", "Marvelous!", "Outstanding!", "Perfect", "Superb", "Wonderful!", "Nice", "Amazing"};
    bool isFree = std::abs(Clock::Now() + 0.5 - numberIsSaid) > 1.2;        // whoever is quick hears the number instead
    if (isFree) PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle(praises[praisesSaid++ % std::size(praises)]), 0.5f);
    companion->Happy();
    Sparkle(companion->goal->position);
    companion->goal->Hide();
    co_await Seconds(0.75f);
}

void DrawlinGameplay::ShowHow()
{
    if (Digit().Current().isTap) hand->Tap(companion->object);
    else hand->Trace(Digit().WayInWorld());
}

void DrawlinGameplay::Sparkle(Vec3 place)
{
    auto& stars = Create("Effects/StarBurst", *MainPanel);
    stars.position = place;
    stars.scale = {0.5f, 0.5f, 1};
    stars.Destroy(2);
}

/// A stroke belongs to the finger that goes along it, until that one lifts, seen or unseen. A hand that only rests on the
/// digit takes nothing.
void DrawlinGameplay::EachFrame()
{
    auto touches = Pointers::Touches();
    auto before = std::exchange(places, {});
    for (auto& touch : touches) places[touch.finger] = touch.place;
    if (touches.empty()) hasSaidNo = false;
    if (!tracingAvailable || ConstantData::isClosePressed) return;
    if (drawingFinger >= 0 && !places.contains(drawingFinger)) MouseUpCall();
    for (auto& touch : touches) {
        if (!tracingAvailable) return;
        bool isOurs = touch.finger == drawingFinger, moves = touch.began || !(before[touch.finger] == touch.place);
        if (isOurs && touch.ended) MouseUpCall();
        else if (isOurs && moves) Touch(touch.place);
        else if (drawingFinger < 0 && moves && !touch.ended && Digit().IsNear(Camera::ToObject(*Digit().object, touch.place)) && Touch(touch.place))
            drawingFinger = touch.finger;
    }
}

/// False when the finger is not on the way.
bool DrawlinGameplay::Touch(Vec3 pixel)
{
    if (!Digit().Follow(Camera::ToObject(*Digit().object, pixel))) {
        if (!std::exchange(hasSaidNo, true)) companion->SayNo();
        return false;
    }
    hand->Stop();
    companion->GoTo(OnPanel(Digit().Reached()));
    trail->position = companion->object->position;
    trail->Show();
    Vec3 place = Camera::ToWorld(pixel);
    line.push_back({place.x, place.y});
    PlayTracingAudioNew();
    return true;
}

void DrawlinGameplay::MouseUpCall()
{
    drawingFinger = -1;
    trail->Hide();
    auto& digit = Digit();
    if (digit.IsWritten()) {
        tracingAvailable = false;
        accepted = true;
        digit.Complete();
        companion->GoTo(OnPanel(digit.Current().end));
        PlayBeside(*this, trace_last);
    } else if (digit.IsBegun() && !MayStopBetween()) {
        digit.WipeBack();
        companion->GoTo(OnPanel(digit.Current().start));
        line.clear();
        ShowHow();
    }
}

/// Twelve notes in turn, five a second at most.
void DrawlinGameplay::PlayTracingAudioNew()
{
    if (!Clock::HasCome(nextTraceSound)) return;
    nextTraceSound = Clock::Now() + 0.2;
    PlayBeside(*this, traceSounds[strokesDrawn++ % traceSounds.size()]);
}

// ---- the number is written

Routine DrawlinGameplay::LetterTracingComplete()
{
    static constexpr const char* praises[] = {"Im proud of you", "You DId It", "That was awesome!"};
    for (auto& digit : digits) digit->ShowModel(true);
    auto praise = AssetBundleManager::LoadAudioFromAssetBundle(praises[Random(3)]);
    PlayBeside(*this, praise, 1.25f);
    companion->Happy();
    co_await Seconds(1.3f);

    companion->Leave();
    co_await Seconds(0.5f);

    gamePlaySound::Instance->numSound(number, std::max(1.5f, float(praise.seconds) - 0.5f));        // some languages praise at length
    co_await Seconds(1);

    CertificatesManager::Instance->updateCertificateStauts(certificate, std::to_string(number));
    PlayBeside(*this, ToneTaskComplete);
    Create("Effects/StarBurst", *MainPanel).Destroy(2);
    confetti = Create("Effects/Confetti", *object);
    CallAfter(1, "saveData");
    Run(taskComplete());
    co_await Seconds(4.9f);

    bool isLast = NextNumber() > ConstantData::CurrentLanguageMaxNumber;
    GiftBox->OfferNext(isLast);
    if (!isLast) CloseAnim::Instance->OfferRetry();
}

/// Pombo jumps for joy, and the digits dance with him.
Routine DrawlinGameplay::taskComplete()
{
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.HappyJumping();
    co_await Seconds(0.7f);
    PlayBeside(*this, AudianceCheers, 0.5f);
    co_await Seconds(1.5f);
    mascot.OnCompleteAnimation();
    co_await Seconds(0.5f);

    for (size_t i = 0; i < digits.size(); ++i) digits[i]->Dance(0.25f * i);
    BgmusicChange::Instance->TaskComplete("Common");
}

void DrawlinGameplay::saveData()
{
    bool own = ConstantData::isLetterSelectionScreenLocalized;
    UserDataManager::SaveReportData(std::to_string(number), own ? LocaleManager::Code() : "EN", "tracing", drawn);
}

// ---- on, or once more

Routine DrawlinGameplay::OnNextButtonClick()
{
    gameInputController::Instance->DisableInputForDelay(1.5f);
    if (confetti) confetti->Destroy();
    GiftBox->Leave();
    BgmusicChange::Instance->StartPlayAgain();
    if (ScreenManager::Instance->RewardComesFirst()) {
        MainPanel->Hide();
        co_return;
    }
    gameInputController::Instance->DisableInputForDelay(4);
    int next = NextNumber();
    repeatCount = Repeats() ? repeatCount + 1 : 0;
    if (next <= ConstantData::CurrentLanguageMaxNumber) Run(NextFunCalling(next));
    else LetterSelection::ReturnAfterLastNumber("GamePlay");
}

Routine DrawlinGameplay::OnRetryButtonClick()
{
    gameInputController::Instance->DisableInputForDelay(4);
    if (confetti) confetti->Destroy();
    BgmusicChange::Instance->startGamePlayMusic();
    Run(NextFunCalling(number));
    co_return;
}

bool DrawlinGameplay::Repeats() const { return repeatCount < UserDataManager::GetPrefsValueInt("RepeatNumber", 0) - 1; }

/// Parents choose how often each number comes, and, in the teach mode, which ones do: those in turn, without end.
int DrawlinGameplay::NextNumber() const
{
    if (Repeats()) return number;
    auto taught = LetterSelection::TaughtNumbers();
    if (taught.empty()) return number + 1;
    auto now = std::find(taught.begin(), taught.end(), number);
    return now == taught.end() || now + 1 == taught.end() ? taught.front() : now[1];
}

void DrawlinGameplay::OnBeforeChangeScreen()
{
    tracingAvailable = false;
    hand->Stop();
    LionScriptGamePlay::Instance->Perform("Idle");
}
