/*
 * Runs a party screen: it makes nine hidden balloons, lets them and the friends come in one after
 * another, answers taps, and closes itself when left alone. The waiting routine is named "auto
 * next", and WaitAgain stops it and starts it afresh when a tap counts. When its time is up it
 * pops what is left, sends the remaining friends off and has ScreenManager go on. friends, taps,
 * danceSteps and lines share one index, so their order must agree.
 */
#include "game/gameplay/goodjob.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/ScreenManager.h"
#include "kit/files/prefs.h"

REGISTER(goodjob)

static constexpr size_t zuli = 0, pombo = 3;
// Pombo has no goodbye, so his entry holds a null pointer there. Leave must not be called for him,
// and both its callers see to that.
static constexpr struct { const char *first, *second, *goodbye; } lines[] = {
    {"zuli_1", "zuli_2", "bye"}, {"mipsy_1", "mipsy_2", "bye_mipsy"}, {"draavo_1", "draavo_2", "bye_dravo"}, {"pombo_1", "pombo_2"}};

void goodjob::Bind(Binder& b)
{
    b("Ribbon", Ribbon)("BalloonPanel", BalloonPanel)("friends", friends)("hand", hand)("lstBalloonImages", lstBalloonImages)
     ("lstCharacterImages", lstCharacterImages)("balloonpop", balloonpop)("balloonpopChar", balloonpopChar)
     ("BalloonRealeaseSound", BalloonRealeaseSound)("shoutAudio", shoutAudio)("Ribbon_Entry", Ribbon_Entry)
     ("characterOut", characterOut)("lstBalloonSpawn", lstBalloonSpawn)("PopBalloon", &goodjob::PopBalloon)
     ("OnFriendClick", &goodjob::OnFriendClick)("PomboClick", &goodjob::PomboClick);
}

void goodjob::AtFirstFrame()
{
    gameInputController::Instance->EnableInput();
    Prefs::CountUp("Goodjob_HandAnima_Count");
    // Has to come before StartAnimation, which walks through the panel's children.
    MakeBalloons();
    for (auto dancer : {zuli, pombo})                                   // two rounds and a jump, without end
        Listen(friends[dancer]->Ended, [this, dancer](std::string clip) {
            // Counts 1 and 2 roll, 3 jumps. A wave does not begin with "dance", so its end starts
            // no step here.
            if (clip.starts_with("dance")) friends[dancer]->Play(++danceSteps[dancer] % 3 ? "dance_roll" : "dance_jump");
        });
    Run(ChangeBGMusic());
    Run(StartAnimation());
}

/// The next item brings the game's own tune back.
Routine goodjob::ChangeBGMusic()
{
    co_await Seconds(0.25f);
    BgmusicChange::Instance->ChangeTo(gamePlaySound::Instance->BGSoundStickerAndToy, 1, 0.9f, 0.55f);
}

Routine goodjob::StartAnimation()
{
    co_await Seconds(1);
    Ribbon->Show();
    PlayClip(Ribbon_Entry);
    co_await Seconds(0.4f);

    PlayClip(AssetBundleManager::LoadAudioFromAssetBundle("Good Job"));
    PlayClip(shoutAudio);
    auto& mascot = *LionScriptGamePlay::Instance;
    mascot.Run(mascot.GoodJobAnimation());
    friends[pombo]->Play("dance_pose");
    co_await Seconds(1.1f);

    auto sound = lstBalloonSpawn.begin();
    for (auto& balloon : BalloonPanel->Children()) {                    // they come up one by one
        // The balloon already stands at its final place, so that is noted before it is put below
        // and shown.
        Vec3 place = balloon->position;
        balloon->position.y -= 560;
        balloon->Show();
        Move(*balloon, place, 0.7f).By(OutBackBy(0.9f));
        if (sound != lstBalloonSpawn.end()) PlayClip(*sound++);
        co_await Seconds(0.15f);
    }
    for (auto& one : friends) {
        if (one == friends[pombo]) continue;                            // he has been here from the start
        one->object->Show();
        Vec3 place = one->object->position;
        one->object->position.x += place.x < 0 ? -300 : 300;
        Move(one->object, place, 0.6f).By(OutBackBy(0.8f));
        Greet(one);
        co_await Seconds(0.3f);
    }
    // Pombo is there earlier than the rest, but PomboClick ignores him until now.
    friendsAreHere = true;
    // The hand points only as long as no friend has ever been answered; Answer notes that in the
    // prefs.
    if (!Prefs::GetInt("IsShownHandAnimation_Goodjob")) hand->Tap(friends[1]->object);
    WaitAgain();
}

// ---- balloons

void goodjob::MakeBalloons()
{
    std::vector<Vec3> places{{-315, 102}, {-161, 77}, {-2, 73}, {156, 77}, {318, 100}, {-260, -79}, {-97, -110}, {73, -104}, {241, -79}};
    Shuffle(lstBalloonImages);
    Shuffle(lstCharacterImages);
    // The places are shuffled and the first five balloons get heads, so the heads turn up
    // anywhere. With fewer than nine pictures the modulo uses them again; neither list may be
    // empty.
    Shuffle(places);
    for (size_t i = 0; i < places.size(); ++i) {
        Object& balloon = Create("UI/PartyBalloon", *BalloonPanel);
        balloon.position = places[i];
        balloon.Get<Image>("Balloon")->sprite = lstBalloonImages[i % lstBalloonImages.size()];
        auto head = balloon.Get<Image>("Balloon/Head");
        head->object->Show(i < 5);
        head->sprite = lstCharacterImages[i % lstCharacterImages.size()];
        balloon.Hide();
    }
}

/// A plain one bursts; from the others the head pops out and sails away.
void goodjob::PopBalloon(Ref<Object> balloon)
{
    if (!gameInputController::Instance->canInput || !balloon->Find("Balloon")->IsShown()) return;
    // When the waiting routine pops a balloon itself, WaitAgain would stop the very routine that
    // is calling.
    if (!fromAutoNext) WaitAgain();
    ++popped;
    BurstBalloon(*balloon->Get<Image>("Balloon"));
    if (auto head = balloon->Find("Balloon/Head"); head->IsShown()) {
        // The head hangs under the balloon's picture. It is moved out, keeping its place, so that
        // it can fly on without the picture.
        head->MoveUnder(*balloon, Keep::World);
        PlayClip(balloonpopChar);
        PlayClip(BalloonRealeaseSound, 0.2f);
        float side = balloon->position.x < 0 ? -1 : 1;
        Turn(head, {0, 0, -360 * side}, 0.9f).By(OutQuad);
        MoveAlong(head, {head->position + Vec3{20 * side, 60}, head->position + Vec3{160 * side, 90},
            head->position + Vec3{620 * side, 420}}, 1.6f).By(InQuad);
    } else PlayClip(balloonpop);
}

// ---- friends

void goodjob::Greet(Ref<Skeleton> who)
{
    bool dances = who == friends[zuli] || who == friends[pombo];
    who->Play("wave");
    // For the two dancers a pose comes next, whose end sets off the steps listened for in
    // AtFirstFrame; the others go to idle.
    who->Queue(dances ? "dance_pose" : "idle", !dances);
}

float goodjob::Say(size_t who, const std::string& line)
{
    auto words = AssetBundleManager::LoadAudioFromAssetBundle(line);
    PlayClip(words);
    friends[who]->Speak(words);
    return words.seconds;
}

/// Answers how long the goodbye takes.
float goodjob::Leave(size_t who)
{
    // Needed when nobody tapped: Answer then ignores later taps, and a waiting routine that starts
    // again does not say this goodbye twice.
    taps[who] = 3;
    Greet(friends[who]);
    float seconds = Say(who, lines[who].goodbye);
    auto leaving = friends[who]->object;
    // The way out starts a second later, which leaves time for the wave.
    Move(leaving, {leaving->position.x < 0 ? -900.0f : 900.0f, Same}, 0.6f).By(InQuad).After(1);
    PlayClip(characterOut, 1);
    return seconds;
}

void goodjob::OnFriendClick(Ref<Object> tapped)
{
    for (size_t i = 0; i < friends.size(); ++i)
        if (friends[i]->object == tapped) Answer(i);
}

void goodjob::PomboClick()
{
    if (friendsAreHere) Answer(pombo);
}

/// Two taps are answered with a line each, the third with a goodbye. Pombo stays, and waves.
void goodjob::Answer(size_t who)
{
    if (!gameInputController::Instance->canInput || (who != pombo && taps[who] >= 3)) return;
    gameInputController::Instance->DisableInputForDelay(1.5f);
    Prefs::Set("IsShownHandAnimation_Goodjob", 1);
    hand->Stop();
    WaitAgain();
    Greet(friends[who]);
    // Taps 1 and 2 bring the two lines, the third brings Leave. Pombo's count goes on past 3, and
    // then he only waves.
    if (++taps[who] < 3) Say(who, taps[who] == 1 ? lines[who].first : lines[who].second);
    else if (who != pombo) Leave(who);
}

// ---- and on

void goodjob::WaitAgain()
{
    Stop("auto next");
    Run(OnAutoNextButton(), "auto next");
}

Routine goodjob::OnAutoNextButton()
{
    // Nine balloons are made; once eight pops are counted the wait is 1 second instead of 10.
    co_await Seconds(popped >= 8 ? 1 : 10);
    fromAutoNext = true;
    for (auto& balloon : BalloonPanel->Children()) {
        if (!balloon->Find("Balloon")->IsShown()) continue;
        PopBalloon(*balloon);
        co_await Seconds(0.1f);
    }
    co_await Seconds(1);
    for (size_t who : {2, 1, 0}) {                                      // each says goodbye in turn
        if (taps[who] >= 3) continue;
        // Waits as long as the goodbye is spoken, a second at least, so that the friends do not
        // talk over each other.
        co_await Seconds(std::max(1.0f, Leave(who)));
    }
    co_await Seconds(1);
    ScreenManager::Instance->OnCloseButtonPressed();
}
