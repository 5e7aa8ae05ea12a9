#include "game/home/HomeFriend.h"
#include "game/home/CharacterIntroController.h"
#include "game/home/MainMenuLayout.h"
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
    object->position.x = home.x * strip.TileScale() - strip.Scrolled() * haste;
    if (std::exchange(isInView, object->position.x > -width * strip.TileScale()) == isInView) return;
    if (isInView) return Play("wave");
    Cancel("rest");
    object->Get<Skeleton>()->speed = 0;
    if (hasTurn) GoOn();
}

void HomeFriend::Play(const std::string& clip)
{
    Cancel("rest");
    object->Get<Skeleton>()->speed = 1;
    object->Get<Skeleton>()->Play(PomboBagAnimations::Resolve(clip));
}

void HomeFriend::GoOn()
{
    if (std::exchange(hasTurn, false)) CharacterIntroController::Instance->AgainCounterForAnimation();
    if (!isInView) return;
    static constexpr const char* habits[] = {"idle", "look", "idle", "wonder", "idle", "look"};
    Play(habits[next++ % std::size(habits)]);
    if (next % std::size(habits)) return;
    object->Get<Skeleton>()->speed = 0;
    CallAfter(15, [this] { object->Get<Skeleton>()->speed = 1; }, "rest");
}

void HomeFriend::Greet()
{
    hasTurn = true;
    isInView ? Play("Saying_Hi_From_Left_To_Front") : GoOn();
}

void HomeFriend::OnTap(Pointer&)
{
    static constexpr const char* joys[] = {"tickle_tummy", "thumb_up", "laugh", "cheer"};
    Play(joys[Random(4)]);
}
