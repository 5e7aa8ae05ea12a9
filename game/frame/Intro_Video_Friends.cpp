#include "game/frame/Intro_Video_Friends.h"
#include "game/frame/SmallMotions.h"
#include "game/frame/loading.h"

REGISTER(Intro_Video_Friends)

void Intro_Video_Friends::Bind(Binder& b)
{
    b("lion", lion)("zuli", zuli)("mipsy", mipsy)("dravo", dravo)("Intro_Video_PomboZuli", Intro_Video_PomboZuli)
     ("Intro_Video_DravoMipy", Intro_Video_DravoMipy)("audioSource", audioSource)("_LoadingScreen", _LoadingScreen)
     ("_imgLogo", _imgLogo)("progressBar", progressBar)("mainContent", mainContent);
}

Routine Intro_Video_Friends::StartVideoAnimations()
{
    whenLionEnds = lion->Ended.Subscribe([this](std::string) { LionAnimationsCompleteCallbacks(); });
    if (videoId == 2) ChangePlaces();
    audioSource->clip = videoId == 1 ? Intro_Video_PomboZuli : Intro_Video_DravoMipy;
    audioSource->Play();
    (videoId == 1 ? lion : mipsy)->Speak(audioSource->clip);
    for (auto& one : {mipsy, dravo, zuli, lion}) {                          // they hop in one after another
        one->object->Show();
        Vec3 size = std::exchange(one->object->scale, {0, 0, 1});
        Scale(one->object, size, 0.35f).By(OutBack).After(0.08f * one->object->Order());
    }
    co_await Seconds(0.1f);

    struct Greeting { Ref<Skeleton> one; const char* clip; };
    for (auto& [one, clip] : {Greeting{mipsy, "Mi"}, {dravo, "D1"}, {lion, "Po"}, {zuli, "ZL"}}) {
        one->ClearAll();
        one->Play(std::string("New_Intro/") + clip + "_Intro_" + std::to_string(videoId));
    }
}

void Intro_Video_Friends::ChangePlaces()
{
    for (auto& [front, back] : {std::pair{lion, mipsy}, {zuli, dravo}}) {
        Object &a = *front->object, &b = *back->object;
        std::swap(a.position, b.position);
        std::swap(a.scale, b.scale);
        int order = a.Order();
        a.SetOrder(b.Order());
        b.SetOrder(order);
    }
}

// ---- and make room for the game

void Intro_Video_Friends::LionAnimationsCompleteCallbacks()
{
    whenLionEnds = {};
    for (auto& one : {lion, zuli, mipsy, dravo}) Scale(one->object, {}, 0.25f).By(InBack).After(0.25f);
    CallAfter(0.55f, [this] { OnLoadingAnimationCompletes(); });
}

void Intro_Video_Friends::OnLoadingAnimationCompletes()
{
    progressBar->alpha = 0;
    _imgLogo->Get<Breathes>()->Disable();
    Move(_imgLogo, {}, 0.4f).By(OutCubic);
    Fade(mainContent, 0, 0.4f).By(OutCubic).After(0.2f);
    Scale(_imgLogo, _imgLogo->scale * 2, 0.6f).By(InOutQuad);
    _LoadingScreen->OnAnimationCompletes(0.6f);
}
