#include "game/gameplay/LionScriptGamePlay.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/GardenBackground.h"
#include "game/gameplay/goodjob.h"
#include "game/localisation/LocaleManager.h"

REGISTER(LionScriptGamePlay)

void LionScriptGamePlay::Bind(Binder& b)
{
    b("LionClap", LionClap)("JumpLion", JumpLion)("SaysNo", SaysNo)("Whisteling", Whisteling)
     ("SkateBoardSound", SkateBoardSound)("FanInOutSound", FanInOutSound)("FanSound", FanSound)
     ("VoiceWhileHelicopter", VoiceWhileHelicopter)("Lion_in", Lion_in)("Lion_out", Lion_out)("laugh", laugh)
     ("OnPomboGoodJobClick", &LionScriptGamePlay::OnPomboGoodJobClick);
}

void LionScriptGamePlay::WhenEnabled()
{
    userIntract = false;
    Listen(gamePlaySound::Says, [this](Clip voice) { skeleton->Speak(voice); });
}

void LionScriptGamePlay::LetPlay(float seconds)
{
    userIntract = true;
    Cancel("busy");
    CallAfter(seconds, [this] { userIntract = false; }, "busy");
}

void LionScriptGamePlay::AtCreation()
{
    Known::AtCreation();
    skeleton = object->Get<Skeleton>();
    whenClipEnds = skeleton->Ended.Subscribe([this](std::string clip) { LionAnimationsCompleteCallbacks(clip); });
    standingPlace = object->position;
}

void LionScriptGamePlay::WhenDisabled()
{
    Travelling = false;                                     // whoever leaves the game on the way leaves the way, too
    laterGestures.clear();
    setDefaultPosition();
}

void LionScriptGamePlay::Set(const std::string& clip, bool loops)
{
    skeleton->ClearAll();
    skeleton->Play(clip, loops);
}

void LionScriptGamePlay::OnPomboGoodJobClick()
{
    if (goodjob::Instance) return goodjob::Instance->PomboClick();
    auto* now = skeleton->Current();
    bool rests = (state == State::Normal || state == State::Calm) && now && now->name.starts_with("Idle");
    if (!rests || !gameInputController::Instance->canInput) return;
    Set("tickle_tummy");
    if (!object->Get<SoundSource>()->IsPlaying()) Say(laugh);
}

// ---- what he is asked to do

bool LionScriptGamePlay::IsDancing() const
{
    auto* now = skeleton->Current();
    return now && now->name.starts_with("Dance") && now->name != "Dance_Reverse";
}

Routine LionScriptGamePlay::StopDancing()
{
    Set("Dance_Reverse");
    co_await Seconds(0.34f);
}

Routine LionScriptGamePlay::Idol()
{
    if (IsDancing()) co_await StopDancing();
    state = State::Normal;
    calmTurns = 0;
    Set("Idle");
}

Routine LionScriptGamePlay::ShowingAlphabests()
{
    if (IsDancing()) co_await StopDancing();
    co_await Frames(1);
    state = State::Normal;
    calmTurns = 0;
    Set("Showing_Alphabets");
}

Routine LionScriptGamePlay::StickerScreen()
{
    co_await ShowingAlphabests();
    state = State::Calm;
}

void LionScriptGamePlay::StickeCollect()
{
    state = State::Complete;
    danceSteps = 0;
    Set("Clapping");
    Say(LionClap);
}

void LionScriptGamePlay::WrongClick()
{
    Set("Saying_No");
    Say(SaysNo);
}

void LionScriptGamePlay::TouchHappyJumping()
{
    state = State::TouchComplete;
    Set("Happy_Jumping");
    Say(JumpLion);
}

Routine LionScriptGamePlay::OnCompleteAnimationTouchNumber()
{
    state = State::Complete;
    co_await StopDancing();
    BlowHorn(0.3f);
}

void LionScriptGamePlay::Cheer(bool claps)
{
    cheers = true;
    skeleton->Play(claps ? "Clapping" : "Dance_Step");
    if (claps) Say(LionClap);
}

void LionScriptGamePlay::Tracing()
{
    if (!cheers) Cheer(traceCheers++ % 2 == 0);
}

void LionScriptGamePlay::CountingSound(int number)
{
    static constexpr std::array dancesFirst{3, 5, 7, 9, 12, 14, 16, 18, 20};
    bool dances = std::find(dancesFirst.begin(), dancesFirst.end(), number) != dancesFirst.end();
    if (!cheers) Cheer((cheersGiven++ % 2 == 0) != dances);
}

void LionScriptGamePlay::AscendingOrderMode_CorrectReaction()
{
    auto* now = skeleton->Current();
    if (now && now->name == "65/Po_Arrange_the_numbers") return;
    state = State::Normal;
    calmTurns = 0;
    skeleton->ClearAll();
    Cheer(ascendingCorrectCount++ % 2 == 0);
}

void LionScriptGamePlay::HappyJumping()
{
    state = State::Calm;
    calmTurns = 0;
    Set("Happy_Jumping");
    Say(JumpLion);
}

void LionScriptGamePlay::BlowHorn(float delay)
{
    state = State::Complete;
    danceSteps = cheersGiven = 0;
    Set("Blowing_Whistle");
    Say(Whisteling, delay);
}

Routine LionScriptGamePlay::GoodJobAnimation()
{
    state = State::Complete;
    danceSteps = danceLoops = 0;
    Set("Dance_Pose");
    co_return;
}

Routine LionScriptGamePlay::DanceReverse()
{
    state = State::Still;
    Set("Dance_Reverse");
    co_await Seconds(0.4f);
    Set("Idle");
}

void LionScriptGamePlay::SideStepIn()
{
    state = State::TouchComplete;
    Set("Side_Step");
    Say(Lion_in);
}

void LionScriptGamePlay::SideStepOut()
{
    state = State::TouchComplete;
    Set("Side_Step_R");
    Say(Lion_out);
}

bool LionScriptGamePlay::IsOutside() const
{
    auto* now = skeleton->Current();
    return now && now->name == "Side_Step_R";
}

void LionScriptGamePlay::LookIn(const std::string& gesture)
{
    if (!visit) visit = Run(Visit(gesture));
    else if (gesture != "Entry_Pointing") laterGestures.insert(gesture);
}

Routine LionScriptGamePlay::Visit(std::string gesture)
{
    for (;;) {
        if (IsOutside()) {
            SideStepIn();
            co_await Seconds(0.75f);
        }
        state = State::TouchComplete;
        Set(gesture);
        co_await Seconds(Skeleton::LengthOf(gesture));

        SideStepOut();
        co_await Seconds(Skeleton::LengthOf("Side_Step_R"));

        if (laterGestures.empty()) co_return;
        gesture = laterGestures.extract(laterGestures.begin()).value();
    }
}

void LionScriptGamePlay::ComeIn()
{
    Stop(visit);
    laterGestures.clear();
    if (IsOutside()) SideStepIn();
}

void LionScriptGamePlay::StayWhereHeIs()
{
    Stop(visit);
    laterGestures.clear();
    if (!IsOutside()) Run(Idol());
}

void LionScriptGamePlay::Perform(const std::string& clip)
{
    Stop("speaking");
    state = State::Normal;
    calmTurns = 0;
    Set(clip);
}

bool LionScriptGamePlay::Tell(const std::string& clip, const Clip& words)
{
    bool speaks = LocaleManager::Code() == "EN";
    Perform(speaks ? clip : "Showing_Alphabets");
    if (speaks) Run(Speak(words, Skeleton::SpeaksAt(clip)), "speaking");
    return speaks;
}

Routine LionScriptGamePlay::Speak(Clip words, float delay)
{
    if (delay > 0) co_await Seconds(delay);
    Say(words);
    skeleton->Speak(words);
}

// ---- what follows from it

void LionScriptGamePlay::LionAnimationsCompleteCallbacks(const std::string& ended)
{
    cheers = false;
    if (state == State::Normal) GoOnIdling(ended);
    if (state == State::Calm) Set(++calmTurns % 4 ? "Idle" : "Idle_EB");
    if (state == State::TouchComplete && ended == "Happy_Jumping") Run(GoodJobAnimation());
    else if (state == State::Complete) GoOnDancing(ended), GoOnFlying(ended), GoOnRiding(ended);
}

/// Five calm rounds, a look about, and then, unless the child is busy, a word to cheer it on.
void LionScriptGamePlay::GoOnIdling(const std::string& ended)
{
    if (ended == "Saying_No") calmTurns = 0;
    if (ended == "Showing_Alphabets" || ended == "Saying_No") return Set("Idle");
    if (calmTurns < 4) return ++calmTurns, Set("Idle");
    if (ended == "Idle") return Set("Idle_EB");
    if (ended == "Idle_EB" && !userIntract) return Set("Idle_New");
    calmTurns = 0;
    if (userIntract) Set("Idle");
    else LionMotivation();
}

void LionScriptGamePlay::LionMotivation()
{
    Run(ShowingAlphabests());
    auto game = GameRow::Played();
    if (!game || !game->speaksItself) gamePlaySound::Instance->MotivationalAudio();
}

/// Rounds of four steps and a jump, without end.
void LionScriptGamePlay::GoOnDancing(const std::string& ended)
{
    if (ended == "Blowing_Whistle" || ended == "Clapping") return Set("Dance_Pose");
    if (ended == "Dance_Pose") {
        danceLoops = 0;
        return Set(++danceSteps > 2 ? "Dance_Loop_EB" : "Dance_Loop");
    }
    if (ended == "Dance_Loop" && ++danceLoops > 3) return danceLoops = 0, Set("Dance_Loop_EB");
    if (ended == "Dance_Loop" || ended == "Dance_Loop_EB") Set("Dance_Loop");
}

// ---- to the next item: he lands as the garden comes to rest

static float UntilGardenRests(float landing) { return GardenBackground::ScrollEndsAt - float(Clock::Now()) - landing; }

Routine LionScriptGamePlay::TrasactionScreen()
{
    state = State::Complete;
    Travelling = true;
    if (IsDancing()) {
        Set("Dance_Reverse");
        co_await Seconds(0.5f);
    }
    if (std::exchange(fliesNext, !fliesNext)) {
        Set("Fan_On_Head_Step_1");
        Say(FanInOutSound);
        Say(FanSound);
        co_await Seconds(7.1f);
    } else {
        Set("Skateboard_1");
        co_await Seconds(6.6f);
    }
    Travelling = false;
    auto game = GameRow::Played();
    Run(game && game->pointsItself ? Idol() : ShowingAlphabests());
}

void LionScriptGamePlay::GoOnFlying(const std::string& ended)
{
    if (ended == "Fan_On_Head_Step_1") {
        fanTurns = 0;
        skeleton->Play("Fan_On_Head_Step_2");
        return Say(VoiceWhileHelicopter, 0.1f);
    }
    if (ended != "Fan_On_Head_Step_2") return;
    Say(FanInOutSound);
    if (++fanTurns < 2) return Set("Fan_On_Head_Step_2");
    float rest = UntilGardenRests(0.17f);
    if (rest <= 0.05f) return Set("Fan_On_Head_Step_3");
    Set("Fan_On_Head_Step_2", true);
    skeleton->Queue("Fan_On_Head_Step_3", false, rest);
}

void LionScriptGamePlay::GoOnRiding(const std::string& ended)
{
    if (ended == "Skateboard_1") {
        skateTurns = 0;
        Say(SkateBoardSound);
        return Set("Skateboard_2");
    }
    if (ended != "Skateboard_2") return;
    if (GardenBackground::ScrollEndsAt <= 0) return Set(++skateTurns < 6 ? "Skateboard_2" : "Skateboard_3");
    float rest = UntilGardenRests(0.22f);
    if (rest > Skeleton::LengthOf("Skateboard_2")) return Set("Skateboard_2");
    if (rest <= 0.05f) return Set("Skateboard_3");
    Set("Skateboard_2", true);
    skeleton->Queue("Skateboard_3", false, rest);
}
