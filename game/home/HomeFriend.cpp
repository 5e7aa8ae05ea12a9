#include "game/home/HomeFriend.h"
#include "game/frame/gamePlaySound.h"
#include "game/home/CharacterIntroController.h"
#include "game/home/HomeMotion.h"
#include "game/home/MainMenuLayout.h"
#include "game/savedata/AudioManager.h"
#include "game/seasons/PomboBagAnimations.h"
#include "kit/random.h"

REGISTER(HomeFriend)

void HomeFriend::WhenEnabled()
{
    isInView = hasTurn = false;
    Listen(object->Get<Skeleton>()->Ended, [this](std::string) { GoOn(); });
    Listen(object->Get<Skeleton>()->Happened, [this](std::string event) { SoundGreeting(*this, event, "HI_LionSound", laugh); });
}

/// He is as large as the tiles want it. Nearer than they are, he walks a little farther.
void HomeFriend::BeforeDrawing()
{
    static constexpr float width = 170, haste = 1.15f;
    auto& strip = *MainMenuLayout::Instance;
    object->scale = size * strip.TileScale();
    float x = home.x * strip.TileScale() - strip.Scrolled() * haste, side = width * strip.TileScale(), screen = object->Parent()->FullSize().x;
    object->position.x = x + ride * (screen + 2 * side);
    if (object->position.x > screen + side) object->position.x -= screen + 2 * side;
    Hold();
    if (std::exchange(isInView, x > -side) == isInView) return;
    Stop(riding);
    ride = 0;
    if (isInView) return Play("wave");
    if (hasTurn) GoOn();
}

/// Out of view, or below another screen, he holds whatever he is doing. He waves to whoever comes back.
void HomeFriend::Hold()
{
    if (std::exchange(wasAlone, HomeClock::IsAlone()) && !wasAlone && rests) Play("wave");
    bool wasCovered = std::exchange(isCovered, !HomeClock::IsSeen());
    if (wasCovered != isCovered) object->Get<SoundSource>()->Pause(isCovered);
    object->Get<Skeleton>()->speed = isCovered || rests || !isInView ? 0 : 1;
    if (riding) riding->speed = isCovered ? 0 : 1;
}

void HomeFriend::Play(const std::string& clip)
{
    Cancel("rest");
    rests = false;
    isStanding = clip == "idle";
    object->Get<Skeleton>()->Play(PomboBagAnimations::Resolve(clip));
}

void HomeFriend::GoOn()
{
    if (std::exchange(hasTurn, false)) CharacterIntroController::Instance->AgainCounterForAnimation();
    if (!isInView) return;
    if (isStanding && HomeClock::IsAlone()) return void(rests = true);       // until somebody comes
    int round = next++;
    if (round % 5 == 4) return DoSomething(round / 5);
    Play("idle");
    if (round % 5 || !round) return;
    rests = true;
    CallAfter(15, [this] { rests = false; }, "rest");
}

/// He rides behind the tiles, out on the right, and comes home from the left.
void HomeFriend::DoSomething(int turn)
{
    static constexpr const char* habits[] = {"look", "wave", "Front_S_Board"};
    std::string habit = habits[turn % 3];
    Play(habit);
    if (habit != "Front_S_Board") return;
    float on = Skeleton::LengthOf("skate_on"), off = Skeleton::LengthOf("skate_off");
    riding = Animate(object, 0, 1, Skeleton::LengthOf(habit) - on - off, [this](float way) { ride = way; }).By(Linear).After(on)
        .AtStart([this] { PlayBeside(*this, skateboard); }).Then([this] { ride = 0; });
}

void HomeFriend::Greet()
{
    if (!isInView || riding || !AudioManager::IsBtnSound) return CharacterIntroController::Instance->AgainCounterForAnimation();
    hasTurn = true;
    Play("Saying_Hi_From_Left_To_Front");
}

/// Quick taps don't cut his joy short.
void HomeFriend::OnTap(Pointer&)
{
    static constexpr const char* joys[] = {"tickle_tummy", "thumb_up", "laugh", "cheer"};
    Punch(object, &Object::scale, object->scale * Vec3{0.03f, -0.03f}, 0.4f, 2);
    if (Clock::Now() < gladUntil) return;
    gladUntil = Clock::Now() + laugh.seconds;
    if (!riding) Play(joys[Random(4)]);
    if (!object->Get<SoundSource>()->IsPlaying()) PlayBeside(*this, laugh);
}
