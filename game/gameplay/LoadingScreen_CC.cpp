#include "game/gameplay/LoadingScreen_CC.h"
#include "game/frame/BgmusicChange.h"
#include "game/gameplay/CombinedModesController.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/savedata/AudioManager.h"

REGISTER(LoadingScreen_CC)

struct LoadingScreen_CC::Toy { const char* clip; float height, size = 0.44f; };
static constexpr float ground = -190;

void LoadingScreen_CC::Bind(Binder& b)
{
    b("left", left)("right", right)("cornerLeft", cornerLeft)("cornerRight", cornerRight)("_PomboContainer", _PomboContainer)("glow", glow)
     ("splash", splash)("toys", toys)("sounds", sounds)("_src_audio", _src_audio);
}

void LoadingScreen_CC::AtCreation() { Shuffle(bag); }

void LoadingScreen_CC::WhenDisabled()
{
    if (std::exchange(counted, false)) --showingCount;
    whenHeLands = {};
    for (auto& source : std::exchange(hushed, {}))
        if (source) source->Pause(false);
    if (!object->IsShown() && _PomboContainer->Find("Pombo_CC")) MainScreen_Pombo::Instance->DisablePombo();     // else the whole scene goes
}

/// The leaves are as high as the screen and stand as far apart as it is wide, whatever its shape.
void LoadingScreen_CC::EachFrame()
{
    float half = object->FullSize().x / 2, way = half + 140, size = std::max(1.0f, object->FullSize().y / 860);
    left->scale = cornerLeft->scale = {size, size, 1};
    right->scale = cornerRight->scale = {-size, size, 1};
    left->position.x = -330 - way * apart;
    right->position.x = 330 + way * apart;
    cornerLeft->position.x = 170 - 380 * corners;
    cornerRight->position.x = -170 + 380 * corners;
}

void LoadingScreen_CC::InitLoadingScreen()
{
    if (!std::exchange(counted, true)) ++showingCount;      // its leaves may still part from the time before
    static constexpr Toy all[] = {
        {"Intro/Loading/Po_Ball_Jump", -50, 0.36f}, {"Intro/Loading/Po_Football", ground}, {"Intro/Loading/Po_Mud_Jump_Dirt", ground},
        {"Intro/Loading/Po_Pogo_Stick_Jump", ground + 12}};         // he stands on its rest, and takes it with him
    if (nextToy == bag.size()) {
        nextToy = 0;
        Shuffle(bag);
    }
    toy = bag[nextToy++];
    landings = 0;
    for (size_t i = 0; i < toys.size(); ++i) toys[i]->Show(int(i) == toy);
    splash->Hide();

    auto& pombo = *MainScreen_Pombo::Instance;
    pombo.LendTo(*_PomboContainer, {0, all[toy].height}, all[toy].size);
    pombo._PomboMain->object->SetOrder(toys.back()->Order() + 1);
    pombo._PomboMain->Play(all[toy].clip, true);
    whenHeLands = pombo._PomboMain->Happened.Subscribe([this](std::string what) { if (what == "Play_Audio") OnLanding(); });
    Stop("show");
    Run(Show(), "show");
}

Routine LoadingScreen_CC::Show()
{
    BgmusicChange::Instance->PlayFor(*this);
    if (CombinedModesController::HasArrived()) {            // the scene before has left its leaves closed
        apart = corners = _PomboContainer->alpha = glow->alpha = 0;
        EachFrame();
        co_await Seconds(0.3f);
    } else {
        Close();
        HushLoops();
        co_await Seconds(std::exchange(CombinedModesController::goesHome, false) ? 1.5f : 2.8f);
    }
    whenHeLands = {};                                       // he goes: nobody hears him land out there
    Fade(glow, 0, 0.15f);
    Move(_PomboContainer, {Same, -420}, 0.2f).By(InQuad);
    if (CombinedModesController::IsLoading()) {             // they stay closed, and those of the next scene part
        co_await Seconds(0.25f);
        co_return CombinedModesController::ActivateScene();
    }

    Open();
    BgmusicChange::Instance->EndFor(*this);
    co_await Seconds(0.2f);

    OnLoadingComplete.Raise();
    if (std::exchange(counted, false)) --showingCount;
    co_await Seconds(0.45f);
    object->Hide();
}

/// Water that runs, a kettle that steams: it goes on when the leaves have parted, unless it was left. Music sinks by itself.
void LoadingScreen_CC::HushLoops()
{
    for (auto& source : Scene().FindAll<SoundSource>())
        if (source->loop && source != BgmusicChange::BgSource && source->IsPlaying()) source->Pause(), hushed.push_back(source);
}

// ---- the leaves

void LoadingScreen_CC::Close()
{
    for (Ref<Object> part : {object, _PomboContainer, glow}) StopTweens(part);
    apart = corners = 1;
    EachFrame();
    Animate(object, 1, 0, 0.45f, [this](float now) { corners = now; }).By(OutBackBy(0.7f));
    Animate(_PomboContainer, 1, 0, 0.45f, [this](float now) { apart = now; }).By(OutBackBy(0.7f)).After(0.06f);
    _PomboContainer->position.y = -320;
    _PomboContainer->alpha = glow->alpha = 0;
    Fade(_PomboContainer, 1, 0.12f).After(0.3f);
    Move(_PomboContainer, {Same, 0}, 0.3f).By(OutBackBy(1.2f)).After(0.3f);
    Fade(glow, 1, 0.4f).After(0.4f);
}

void LoadingScreen_CC::Open()
{
    Fade(_PomboContainer, 0, 0.1f).After(0.1f);
    Animate(object, 0, 1, 0.45f, [this](float now) { apart = now; }).By(InOutQuad).After(0.12f);
    Animate(object, 0, 1, 0.45f, [this](float now) { corners = now; }).By(InOutQuad).After(0.2f);
}

// ---- the toys give way under him

void LoadingScreen_CC::OnLanding()
{
    auto& sound = sounds[toy * 2 + landings++ % 2];
    if (AudioManager::IsBtnSound && sound) _src_audio->PlayOnce(sound);
    if (toy == 3) return;
    Object& it = *toys[toy];
    if (toy == 0) Sequence(it).Next(Scale(it, {1.08f, 0.88f, 1}, 0.08f)).Next(Scale(it, {1, 1, 1}, 0.3f).By(OutBack));
    if (toy == 1) Sequence(it).Next(Move(it, {Same, it.position.y + 190}, 0.4f)).Next(Move(it, {Same, it.position.y}, 0.4f).By(InQuad));
    if (toy == 2) {
        splash->Show();
        splash->scale = {0.6f, 0.2f, 1};
        splash->alpha = 1;
        Scale(splash, {1.1f, 1.1f, 1}, 0.25f);
        Fade(splash, 0, 0.3f).After(0.2f);
    }
}
