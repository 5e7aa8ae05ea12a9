#include "game/rooms/SideRoom.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "game/rooms/PomboRoomRewamp.h"

REGISTER(FamilyRoomAnimations)
REGISTER(FreindsRoomAnimations)

namespace {

struct Line { const char *clip, *words, *sound = ""; };     // words are English; a sound is understood everywhere

}

/// What each has to say, in turn. Pombo is a guest in both rooms.
static const std::vector<Line>& LinesOf(const std::string& who, const std::string& room)
{
    static const std::map<std::string, std::vector<Line>> lines = {
        {"Father", {{"talk_a", "FatherSelfIntro1"}, {"jump", "FatherSelfIntro2"}}},
        {"Mother", {{"talk_b", "MotherSelfIntro1"}, {"present", "MotherSelfIntro2"}}},
        {"Baby", {{"sit", "BabySelfIntro"}, {"sit_raspberry", "", "BG_N1_Rasberry_Laugh"}, {"sit_giggle", "", "BG_N1_Giggle"}}},
        {"Cat", {{"wonder", "", "Cat_Meaw"}, {"laugh", "", "Cat_Laugh"}, {"jump", "", "Cat_N_Scared_jump"}, {"look", "", "Cat_N_Meaw_small"}, {"yawn", "", "Cat_Meaw"}}}, {"Zuli", {{"dance_pose", "ZuliSelfIntro"}}}, {"Mipsy", {{"wave", "Hey"}, {"present", "MipsySelfIntro"}}},
        {"Dravo", {{"wave", "Dravo_Hello"}, {"laugh", "DravoSelfIntro"}}},
        {"Pombo Family", {{"present/left", "PomboInFamilyRoom1"}, {"talk_b", "PomboInFamilyRoom2"}}},
        {"Pombo Friends", {{"cheer", "PomboInFriendsRoom1"}, {"talk_b", "PomboInFriendsRoom2"}}}};
    return lines.at(who == "Pombo" ? who + " " + room : who);
}

void SideRoom::Bind(Binder& b)
{
    b("bar", bar)("people", people)("photo", photo)("photoLine", photoLine)
     ("OnChacterButtonClick", &SideRoom::OnChacterButtonClick)("OnClickonPhotoFrame", &SideRoom::OnClickonPhotoFrame);
}

PomboRoomCharacterAnimations& SideRoom::Pombo() const { return *object->Above<PomboRoomRewamp>()->Pombo(); }

Ref<Skeleton> SideRoom::Figure(const std::string& who) const
{
    for (auto& one : people)
        if (one->object->name == who) return one;
    return Pombo().PomboCCSkelton;
}

/// Who has nothing to do looks about now and then. Those who sit would have to get up for it. Some motions have small calls.
void SideRoom::AtFirstFrame()
{
    for (auto& one : people) {
        Listen(one->Ended, [this, one](std::string clip) {
            if (clip == "idle" && Random(5) == 0) Play(one->object->name, "look");
        });
        Listen(one->Happened, [this](std::string call) {
            if (call == "Dravo_Hello" && LocaleManager::Code() != "EN") return;
            PlayBeside(*this, AssetBundleManager::LoadModeSpecificAudio(call, AssetBundleManager::PomboRoomRevampBundle));
        });
    }
}

// ---- somebody does something

void SideRoom::Play(const std::string& who, const std::string& clip)
{
    auto figure = Figure(who);
    figure->Play(clip);
    figure->Queue(figure->clip, true);
    if (clip == figure->clip) Punch(figure->object, &Object::scale, {0.03f, 0.05f}, 0.7f, 4);
}

void SideRoom::Rest(const std::string& who)
{
    auto figure = Figure(who);
    figure->Play(figure->clip, true);
    figure->Speak({});
}

Routine SideRoom::Say(std::string who, std::string clip, std::string line)
{
    Play(who, clip);
    float words = line.empty() ? 0 : SayAtHome(*this, *Figure(who), line);
    co_await Seconds(std::max(std::min(Skeleton::LengthOf(clip), 2.6f), words));
}

Routine SideRoom::Present(std::string who, std::string clip, std::string line, std::string joy)
{
    Play(who, clip);
    co_await Say("Pombo", pointing, line);
    Play(who, joy);
    auto sound = JoyOf(*Figure(who));
    PlayBeside(*this, sound);
    co_await Seconds(sound.seconds);
}

Routine SideRoom::SayNext(std::string who)
{
    auto& lines = LinesOf(who, object->name);
    auto& line = lines[said[who]++ % lines.size()];
    if (*line.sound)
        PlayBeside(*this, AssetBundleManager::LoadModeSpecificAudio(line.sound, AssetBundleManager::PomboRoomRevampBundle),
            Skeleton::SpeaksAt(line.clip));
    co_await Say(who, line.clip, line.words);
}

/// Whoever speaks or dances has noticed the finger, and goes on.
void SideRoom::Nudge(const std::string& who)
{
    gamePlaySound::Click();
    Punch(Figure(who)->object, &Object::scale, {0.03f, -0.03f}, 0.4f, 2);
}

// ---- he comes, and goes

void SideRoom::Enter(float walk)
{
    Prepare();
    Run(Begin(walk));
}

Routine SideRoom::Begin(float walk)
{
    isIntroducing = true;
    co_await Seconds(walk);
    isHere = true;
    Move(bar, {Same, 48}, 0.5f).By(OutBack);
    co_await Introduce();
    isIntroducing = false;
    Run(Turns(1));
}

void SideRoom::Leave()
{
    Quiet();
    isHere = false;
    Move(bar, {Same, -110}, 0.4f).By(InBack);
}

/// Everybody is himself again.
void SideRoom::Quiet()
{
    StopRoutines();
    isIntroducing = false;
    speaker.clear();
    object->Get<SoundSource>()->Stop();
    Reset();
    for (auto& one : people) Rest(one->object->name);
    if (isHere) Rest("Pombo");
}

// ---- and in between

Routine SideRoom::Turns(float after)
{
    co_await Seconds(after);
    for (;;) {
        co_await Seconds(10);
        co_await PassTime();
        co_await Seconds(pause);
    }
}

/// While he shows everybody, things only answer.
void SideRoom::WhenTouched()
{
    if (isIntroducing || IsDancing()) return;
    Quiet();
    Run(Turns(2));
}

void SideRoom::OnChacterButtonClick(const std::string& name)
{
    if (!isHere) return;
    if (name == speaker || IsDancing()) return Nudge(name);
    if (name != "Cat" || !isIntroducing) Quiet();           // the cat answers while Pombo goes on
    Run(Answer(name));
}

Routine SideRoom::Answer(std::string who)
{
    bool isAside = isIntroducing;
    speaker = who;
    co_await SayNext(who);
    speaker.clear();
    if (!isAside) Run(Turns(1));
}

void SideRoom::OnClickonPhotoFrame(const std::string& seen)
{
    if (seen != photo || isIntroducing) return;
    StopRoutines();
    Run(Remember());
}

Routine SideRoom::Remember()
{
    speaker = "Pombo";
    co_await Say("Pombo", "talk_b", photoLine);
    speaker.clear();
    Run(Turns(2));
}

// ---- the family

Routine FamilyRoomAnimations::Introduce()
{
    co_await Say("Pombo", "present/left", "FamilyIntro");
    co_await Present("Father", "proud", "FatherIntro");
    co_await Present("Mother", "wave", "MotherIntro");
    co_await Present("Baby", "sit_giggle", "BabyIntro", "sit_raspberry");
}

Routine FamilyRoomAnimations::PassTime()
{
    static constexpr const char* turns[] = {"Baby", "Father", "Mother"};
    co_await SayNext(turns[turn++ % 3]);
}

// ---- the friends

void FreindsRoomAnimations::Prepare()
{
    isHiding = Random(2);
    auto dravo = Figure("Dravo")->object;
    dravo->Show(!isHiding);
    if (isHiding) dravo->position.x = 800;
}

/// He comes running, or is fetched.
Ref<Tween> FreindsRoomAnimations::BringDragon(float seconds)
{
    isHiding = false;
    auto dravo = Figure("Dravo")->object;
    dravo->Show();
    return Move(dravo, {296, Same}, seconds).By(OutQuad);
}

/// Either he tells their names, or what they like. Dravo may be hiding.
Routine FreindsRoomAnimations::Introduce()
{
    if (!isHiding && Random(2)) {
        co_await Present("Zuli", "Room_Game/N/ZL_N_This is Zuli the Rabbit", "ZulitheRabbit");
        co_await Present("Mipsy", "Room_Game/N/Mi_This is Mipsy the Cat", "MipsytheCat");
        co_await Present("Dravo", "Room_Game/N/B1_N_This is Dravo the Bear", "DravotheBear");
        Play("Zuli", "Room_Game/N/ZL_N_My name is Pombo and we are");
        Play("Mipsy", "Room_Game/N/Mi_My name is Pombo and we are");
        Play("Dravo", "Room_Game/N/B1_N_My name is Pombo and we are");
        co_await Say("Pombo", "Room_Game/N/Po_N_My name is Pombo and we are", "MyNameisPombo");
        co_return;
    }
    co_await Say("Pombo", "present", "FriendsRoomIntro1");
    co_await Present("Mipsy", "present", "MipsyIntro");
    co_await Laugh("Zuli", "Room_Game/ZL_N_This is my Friend Zuli She", pointing, "ZuliIntro");
    if (isHiding) {
        Play("Zuli", "Room_Game/ZL_N_This is.. wait where did Dravo go");
        Play("Mipsy", "Room_Game/Mi_This is.. wait where did Dravo go");
        co_await Say("Pombo", "wonder", "DravoIntro1");
        auto coming = BringDragon(0.9f);
        Figure("Dravo")->Play("run/left", true);
        co_await coming;
        co_await Say("Dravo", "Room_Game/B1_N_This is.. wait where did Dravo go", "");
    }
    Play("Zuli", "Room_Game/ZL_N_This is Dravo Hes always");
    Play("Mipsy", "Room_Game/Mi_This is Dravo Hes always");
    co_await Laugh("Dravo", "Room_Game/B1_N_This is Dravo Hes always", "Room_Game/Friends/Po_N_This is Dravo Hes always", "DravoIntro2");
    for (auto who : {"Zuli", "Mipsy", "Dravo"}) Play(who, "cheer");
    co_await Say("Pombo", "Room_Game/Friends/Po_N_They are my best friends, just_L", "TheyareMyBestFriends");
}

/// Behind the words, and with its own sound, comes the laugh that is in the clip.
Routine FreindsRoomAnimations::Laugh(std::string who, std::string clip, std::string pombos, std::string line)
{
    Play(who, clip);
    co_await Say("Pombo", pombos, line);
    if (auto now = Figure(who)->Current(); now->name == clip) co_await Seconds(Skeleton::LengthOf(clip) - float(now->age));
}

/// All four together. Nobody leaves before it is over.
Routine FreindsRoomAnimations::PassTime()
{
    static constexpr const char* dances[][2] = {{"dance_hips", "HeyLetsDance"}, {"dance_penguin", "LetsDanceTogether"},
        {"dance_jump", "HeyLetsDance"}};
    auto& [dance, line] = dances[nextDance++ % 3];
    isDancing = true;
    co_await Say("Pombo", "cheer", line);
    BgmusicChange::Instance->PlayFor(*this, DanceLoopSound);
    co_await Seconds(0.3f);                                 // the tune before has sunk: they dance on the beat
    for (auto who : {"Pombo", "Zuli", "Mipsy", "Dravo"}) Figure(who)->Play(dance, true);
    co_await Seconds(2 * Skeleton::LengthOf(dance));
    for (auto who : {"Pombo", "Zuli", "Mipsy", "Dravo"}) Play(who, "proud");
    Reset();
}

void FreindsRoomAnimations::Reset()
{
    if (isDancing) BgmusicChange::Instance->EndFor(*this);
    isDancing = false;
    if (isHiding) BringDragon(0.3f);
}
