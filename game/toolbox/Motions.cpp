#include "game/toolbox/Motions.h"
#include "game/frame/ParticleSpawner.h"
#include "game/frame/gamePlaySound.h"
#include "kit/draw/particles.h"
#include <numbers>

REGISTER(WindowTransition)
REGISTER(DeleteObject)
REGISTER(DestroyObject)
REGISTER(DisableObject)
REGISTER(LeafAnim)
REGISTER(SlerpTest2)
REGISTER(TriggerRandomAnimation)
REGISTER(AnimationControlPomboMainScreen)
REGISTER(RandomIdleSelector)
REGISTER(HandHelp)
REGISTER(Emitters)

static void ForEachSpray(Object& spray, void (Particles::*what)())
{
    if (auto own = spray.Get<Particles>()) ((*own).*what)();
    for (auto& below : spray.Children())
        if (auto other = below->Get<Particles>()) ((*other).*what)();
}

void WindowTransition::Bind(Binder& b)
{
    b("WindowContent", WindowContent)("imgBlackBG", imgBlackBG)("doAnimateOnSpawn", doAnimateOnSpawn)
     ("doAnimateOnDespawn", doAnimateOnDespawn)("doShowOpacityOnSpawn", doShowOpacityOnSpawn)
     ("doShowOpacityOnDespawn", doShowOpacityOnDespawn)("RemoveOnDespawn", RemoveOnDespawn)
     ("OnWindowDespawn", &WindowTransition::OnWindowDespawn);
}

void WindowTransition::OnWindowSpawn()
{
    if (doShowOpacityOnSpawn && imgBlackBG) Fade(imgBlackBG, 0.75f, 0.4f);
    if (!doAnimateOnSpawn) return;
    bool quick = object->name.find("ReviewAndRatePopup") != std::string::npos;
    WindowContent->position = {1200, 0};
    MoveInParent(WindowContent, {0, Same}, quick ? 0.2f : 0.4f);
}

void WindowTransition::OnWindowDespawn()
{
    if (doShowOpacityOnDespawn && imgBlackBG) Fade(imgBlackBG, 0, 0.4f);
    if (!doAnimateOnDespawn) return Leave();
    MoveInParent(WindowContent, {-1500, Same}, 0.5f).Then([this] { Leave(); });
}

void WindowTransition::Leave()
{
    if (RemoveOnDespawn) object->Destroy();
    else object->Hide();
}

/// The shared effects let it be seen to its end.
Routine DestroyObject::DespawnObject()
{
    co_await Seconds(Delay);
    if (despawn) {
        ParticleSpawner::ParticlePool->Despawn(object, Delay);
        object->MoveUnder(*ParticleSpawner::PartiplePoolRoot, Keep::World);
        co_return;
    }
    co_await Seconds(Delay);
    object->Destroy();
}

Routine LeafAnim::Rustle()
{
    auto& player = *BgMusicController::Instance;
    player.playAudio(clip_close, BgMusicController::_SFX);
    co_await Seconds(1.2f);

    player.playAudio(clip_open, BgMusicController::_SFX);
    co_await Seconds(1.5f);

    object->Destroy();
}

void SlerpTest2::startAnimation(Ref<Object> target)
{
    Vec3 from = object->WorldPosition(), to = target->WorldPosition();
    Vec3 bend{Random(-0.2f, 0.2f), Random(-1.0f, 2.0f)};
    Animate(object, 0, 1, timeToTravel, [this, from, to, bend](float t) {
        object->SetWorldPosition(from + (to - from) * t + bend * std::sin(std::numbers::pi_v<float> * t));
    }).By(Linear);
}

void TriggerRandomAnimation::WhenEnabled()
{
    Shuffle(lstTriggerNames);
    if (auto animator = object->Get<Animator>(); animator && !lstTriggerNames.empty()) animator->Fire(lstTriggerNames.front());
}

void AnimationControlPomboMainScreen::Bind(Binder& b)
{
    b("_currentAnimator", _currentAnimator)("setAnimVariable", &AnimationControlPomboMainScreen::setAnimVariable)
     ("ResetAnimVariable", &AnimationControlPomboMainScreen::ResetAnimVariable);
}

void RandomIdleSelector::OnEnter(Animator& machine, const std::string& entered)
{
    if (entered == state) machine.Set("RandomIdleIndex", float(Random(1, numberOfIdles + 1)));
}

void HandHelp::onEventTriggerCalled()
{
    if (!ButtonClick) return;
    Scale(ButtonClick, {0.95f, 0.95f, 1}, 0.15f).Then([button = ButtonClick] {
        Sequence(button).Next(Scale(button, {Same, 1.07f, Same}, 0.15f)).Next(Scale(button, {Same, 1, Same}, 0.27f));
        Sequence(button).Next(Scale(button, {1.04f, Same, Same}, 0.225f)).Next(Scale(button, {1, Same, Same}, 0.15f));
    });
}

void HandHelp::WhenDisabled()
{
    if (!ButtonClick) return;
    StopTweens(ButtonClick);
    ButtonClick->scale = {1, 1, 1};
}

void Emitters::startEmmit(Ref<Object> spray) { ForEachSpray(*spray, &Particles::Play); }
void Emitters::stopEmmit(Ref<Object> spray) { ForEachSpray(*spray, &Particles::Stop); }
