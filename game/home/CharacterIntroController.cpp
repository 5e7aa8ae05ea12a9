#include "game/home/CharacterIntroController.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/home/HomeFriend.h"
#include "game/home/HomeMotion.h"
#include "game/localisation/LocaleManager.h"

REGISTER(CharacterIntroController)
REGISTER(MainScreenOtherCharacterIntro)

/// Whoever greets waits for it.
static bool VoiceIsOnItsWay()
{
    auto& packs = *AssetBundleManager::Instance;
    auto voice = LocaleManager::GetAssetBundleNameFromCountryCode(LocaleManager::Code());
    return packs.IsRequested(voice) && !packs.isBundleContains(voice);
}

// ---- whose turn it is

void CharacterIntroController::AtCreation()
{
    Known::AtCreation();
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string top) {
        if (isAnyOtherAnimationWorking) return;
        if (top != "MainScreen") Cancel("greeting");
        else if (!waiting.empty()) Next(10);
    });
}

void CharacterIntroController::StartAnimationFromMainScreen()
{
    isAnyOtherAnimationWorking = false;
    waiting = {"Lion", "Rabbit"};
    if (StackManager::Instance->IsHomeOnTop()) Next(5);
}

void CharacterIntroController::StopAnimationFromMainScreen()
{
    Cancel("greeting");
    waiting.clear();
    isAnyOtherAnimationWorking = false;
    if (visitor) visitor->Destroy();
}

void CharacterIntroController::Next(float seconds)
{
    Cancel("greeting");
    CallAfter(seconds, [this] { StartFirstAnimation(); }, "greeting");
}

void CharacterIntroController::StartFirstAnimation()
{
    if (waiting.empty() || isAnyOtherAnimationWorking) return;
    if (VoiceIsOnItsWay()) return Next(1);
    auto next = waiting.begin();
    if (waiting.size() == 2 && std::exchange(rabbitBegins, !rabbitBegins)) ++next;
    auto name = *next;
    waiting.erase(next);

    isAnyOtherAnimationWorking = true;
    if (name == "Lion") return HomeFriend::Instance->Greet();
    visitor = Create("UIPrefeb/Rabbit_Spine", *object);
    visitor->name = "Other_Spine";
    visitor->Get<MainScreenOtherCharacterIntro>()->startCharacterAnimation("From_CenterBottom");
}

void CharacterIntroController::AgainCounterForAnimation()
{
    visitor = {};
    isAnyOtherAnimationWorking = false;
    if (!waiting.empty() && StackManager::Instance->IsHomeOnTop()) Next(10);
}

// ---- a friend looks in

void SoundGreeting(Component& who, const std::string& event, const std::string& hello, const Clip& laugh)
{
    if (!HomeClock::IsSeen()) return;
    if (event.ends_with("_Smiling")) PlayBeside(who, laugh);
    if (!event.ends_with("_Lipsing")) return;
    auto line = AssetBundleManager::LoadAudioFromAssetBundle(hello);
    PlayBeside(who, line);
    who.object->Get<Skeleton>()->Speak(line);
}

void MainScreenOtherCharacterIntro::WhenEnabled()
{
    Listen(object->Get<Skeleton>()->Happened, [this](std::string event) { SoundGreeting(*this, event, hello, laugh); });
}

/// Nobody speaks behind the leaves, or a page.
void MainScreenOtherCharacterIntro::EachFrame()
{
    if (HomeClock::IsSeen()) return;
    object->Get<SoundSource>()->Stop();
    object->Get<Skeleton>()->Speak({});
}

void MainScreenOtherCharacterIntro::startCharacterAnimation(const std::string& AnimationPlaceName)
{
    struct Side { std::string_view name; Vec3 hidden, seen; float turn; };
    static constexpr Side sides[] = {
        {"From_LeftSide", {-180, -60}, {-87, -60}, -50}, {"From_RightSide", {180, -60}, {87, -60}, 50},
        {"From_CenterBottom", {0, -300}, {0, -100}, 0}};
    for (auto& side : sides) {
        if (side.name != AnimationPlaceName) continue;
        object->MoveUnder(*object->Parent()->Find("Spine" + AnimationPlaceName.substr(4)), Keep::Local);
        if (side.turn < 0) object->scale.x *= -1;
        Run(Greet(side.hidden, side.seen, side.turn));
    }
}

Routine MainScreenOtherCharacterIntro::Greet(Vec3 hidden, Vec3 seen, float turn)
{
    auto skeleton = object->Get<Skeleton>();
    object->position = hidden;
    Move(object, seen, 0.3f).By(OutBackBy(1.2f));
    Rotate(object, {0, 0, turn}, 0.3f);
    for (auto& clip : clips) {
        skeleton->Play(clip);
        co_await Seconds(Skeleton::LengthOf(clip));
    }

    CharacterIntroController::Instance->AgainCounterForAnimation();
    Rotate(object, {}, 0.3f);
    co_await Move(object, hidden, 0.3f).By(InQuad);
    object->Destroy();
}
