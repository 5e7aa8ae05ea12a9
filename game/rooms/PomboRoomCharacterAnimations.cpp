#include "game/rooms/PomboRoomCharacterAnimations.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "kit/files/prefs.h"

REGISTER(PomboRoomCharacterAnimations)

static const std::string touches = "Intro/Pombo_Room_Touch/";

float PomboRoomCharacterAnimations::Do(const std::string& clip, bool loops)
{
    PomboCCSkelton->Play(clip, loops);
    if (!loops) PomboCCSkelton->Queue("idle", true);
    return Skeleton::LengthOf(clip);
}

Routine PomboRoomCharacterAnimations::Say(std::string clip, std::string line)
{
    float seconds = Do(clip);
    co_await Seconds(std::max(seconds, SayAtHome(*this, *PomboCCSkelton, line)));
}

void PomboRoomCharacterAnimations::BeQuiet()
{
    StopRoutines();
    object->Get<SoundSource>()->Stop();
    PomboCCSkelton->Speak({});
}

/// After the first idle round he says who he is; later he wonders, waves, and once asks for his name. Then it begins anew. Next door he
/// only looks about.
void PomboRoomCharacterAnimations::AtFirstFrame()
{
    Listen(PomboCCSkelton->Ended, [this](std::string clip) {
        if (clip != "idle") return;
        auto room = object->Above<PomboRoomRewamp>();
        ++idleTurns;
        if (!ButtonsClickble) return;
        if (room->PomboState != PresentRoom::PomboRoom) {
            if (idleTurns % 4 == 0) Do("look");
            return;
        }
        if (idleTurns == 1) Run(Say(touches + "Po_Hi_I'm_Pombo", "hi_im_pombo"));
        if (idleTurns == 5) Do(touches + "Po_Wondering");
        if (idleTurns == 8) Run(Say(touches + "Po_Hi", "hi"));
        if (idleTurns < 11) return;
        idleTurns = 0;
        if (!std::exchange(hasGreeted, true)) Run(Greet());
    });
    Listen(PomboCCSkelton->Happened, [this](std::string call) {
        static const std::string withFriends = "RoomGame/Friends/";
        if (call.starts_with(withFriends))
            PlayBeside(*this, AssetBundleManager::LoadModeSpecificAudio(call.substr(withFriends.size()), AssetBundleManager::PomboRoomRevampBundle));
    });
}

Routine PomboRoomCharacterAnimations::Greet()
{
    co_await Say("point_side", "DoyouRemeber");
    co_await Say("present", "IamPombo");
}

// ---- what is said

Clip JoyOf(const Skeleton& one)
{
    static std::map<std::string, int> turns;
    auto& who = one.object->name;
    return AssetBundleManager::LoadModeSpecificAudio(who + "_Joy_" + std::to_string(1 + turns[who]++ % 2), AssetBundleManager::PomboRoomRevampBundle);
}

float SayAtHome(Component& who, Skeleton& speaker, const std::string& line)
{
    if (float seconds = SayInEnglish(who, speaker, line, AssetBundleManager::PomboRoomRevampBundle)) return seconds;
    auto joy = JoyOf(speaker);
    PlayBeside(who, joy);
    return joy.seconds;
}

// ---- a touch

static bool EndsWith(const std::vector<std::string>& played, std::initializer_list<std::string_view> ways, size_t times)
{
    return played.size() >= times && std::all_of(played.end() - long(times), played.end(), [&](auto& way) {
        return std::ranges::find(ways, way) != ways.end();
    });
}

std::string PomboRoomCharacterAnimations::Reaction(const std::string& area)
{
    auto& played = felt;
    if (area.starts_with("Ray_Face"))
        return EndsWith(played, {"Touch_Face_Left", "Touch_Face_Right", "Touch_Face_Mid"}, 3) ? "Touch_Face_Fun" : "Touch" + area.substr(3);
    if (area == "Ray_Left_Hand") return EndsWith(played, {"Touch_Left_Hand"}, 3) ? "Saying_No_1" : "Touch_Left_Hand";
    if (area == "Ray_Right_Hand") return EndsWith(played, {"Touch_Right_Hand"}, 3) ? "Saying_No" : "Touch_Right_Hand";
    if (area == "Ray_Left_Leg")
        return EndsWith(played, {"Touch_Left_Leg"}, 3) ? "Touch_Left_Leg_Jump"
            : EndsWith(played, {"Touch_Left_Leg_Jump"}, 1) ? "Touch_left_Leg2" : "Touch_Left_Leg";
    if (area == "Ray_Right_Leg")
        return EndsWith(played, {"Touch_Right_Leg"}, 3) ? "Touch_Right_Leg_Jump"
            : EndsWith(played, {"Touch_Right_Leg_Jump"}, 1) ? "Touch_Right_Leg2" : "Touch_Right_Leg";
    if (EndsWith(played, {"Touch_Tummy1"}, 1)) return "Touch_Tummy4";
    if (EndsWith(played, {"Touch_Tummy4"}, 1)) return Random(2) ? "Touch_Tummy3" : "Saying_No_2";
    return "Touch_Tummy1";
}

void PomboRoomCharacterAnimations::OnTap(Pointer& finger)
{
    static const std::map<std::string, float> longer = {{"Touch_Face_Fun", 2.6f}, {"Saying_No", 0.8f}, {"Saying_No_1", 0.8f},
        {"Touch_left_Leg2", 2.5f}, {"Touch_Right_Leg2", 2.5f},
        {"Touch_Tummy3", 1.5f}, {"Saying_No_2", 1.5f}};
    auto& gate = *gameInputController::Instance;
    auto room = object->Above<PomboRoomRewamp>();
    if (!gate.canInput || !ButtonsClickble || !finger.hit) return;
    if (auto next = room->Side()) return next->OnChacterButtonClick("Pombo");
    Punch(object, &Object::scale, object->scale * Vec3{0.03f, -0.03f}, 0.4f, 2);
    if (Clock::Now() < gigglesUntil) return;                // quick taps don't cut him short
    BeQuiet();
    Prefs::Set("PomboTouch", 1);
    auto way = felt.emplace_back(Reaction(finger.hit->name));
    if (auto block = longer.find(way); block != longer.end()) gate.DisableInputForDelay(block->second);
    idleTurns = 1;
    Do(touches + way);
    auto giggle = AssetBundleManager::LoadModeSpecificAudio(way, AssetBundleManager::PomboRoomRevampBundle);
    gigglesUntil = Clock::Now() + giggle.seconds;
    PlayBeside(*this, giggle);
}
