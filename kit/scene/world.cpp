#include "kit/kit.h"

Event<bool> World::Paused, World::Focused;
std::vector<std::string> World::scenes;
Event<std::string> World::SceneChanged;

World::World()
{
    current = this;
    Clock::Start();
    scene = &root->AddChild("Scene");
}

World::~World()
{
    root->Die();
    routines.Clear();
    tweens.Clear();
    graves.clear();
    root.reset();
    current = nullptr;
}

// ---- the frame

static void Do(World::Part part)
{
    if (part) Guard("the frame", part);
}

void World::Frame(float seconds)
{
    Clock::Advance(seconds);
    StepFirstFrames();                              // of what came late in the frame before: a finger may hit it now
    Do(input);
    StepPhysics();
    StepFirstFrames();
    StepAll(frameSteps, &Component::EachFrame);
    tweens.Step();
    Do(skeletons);
    routines.Step(Waiting::Stage::Routines);
    routines.Step(Waiting::Stage::Followers);
    Do(stateMachines);
    StepLayout();
    StepFirstFrames();                              // of what came just now: nobody sees it before
    StepAll(lateSteps, &Component::BeforeDrawing);
    StepLayout();
    Do(drawing);
    routines.Step(Waiting::Stage::FrameEnd);
    DestroyDoomed();
    EnterScene();
    ForgetTheDead();
    Do(saving);
}

void World::StepPhysics()
{
    for (; Clock::HasCome(physicsTime + physicsStep); physicsTime += physicsStep) {
        StepAll(physicsSteps, &Component::EachPhysicsStep);
        Do(physics);
        routines.Step(Waiting::Stage::Physics);
    }
    Do(afterPhysics);
}

void World::StepFirstFrames()
{
    for (size_t i = 0; i < newcomers.size(); ++i) {
        Component* c = newcomers[i].Get();
        if (!c || !c->awake) continue;
        c->hadFirstFrame = true;
        Guard(*c, [c] { c->AtFirstFrame(); });
    }
    std::erase_if(newcomers, [](auto& c) { return !c || c->hadFirstFrame; });
}

/// Rectangles find their sizes, and those who want to know hear of it.
void World::StepLayout()
{
    Do(layout);
    for (size_t i = 0; i < measured.size(); ++i) {
        Component* c = measured[i].Get();
        if (!c || !c->awake || c->lastSize == c->object->FullSize()) continue;
        c->lastSize = c->object->FullSize();
        Guard(*c, [c] { c->WhenResized(); });
    }
}

void World::StepAll(const Components& components, void (Component::*step)())
{
    for (size_t i = 0; i < components.size(); ++i) {
        Component* c = components[i].Get();
        if (c && c->awake && c->hadFirstFrame) Guard(*c, [=] { (c->*step)(); });
    }
}

// ---- who comes and goes

void World::Welcome(Component& component)
{
    newcomers.push_back(component);
    if (component.type->eachPhysicsStep) physicsSteps.push_back(component);
    if (component.type->eachFrame) frameSteps.push_back(component);
    if (component.type->beforeDrawing) lateSteps.push_back(component);
    if (component.type->whenResized) measured.push_back(component), component.lastSize = component.object->FullSize();
}

void World::DestroyLater(Mortal& mortal, float seconds)
{
    if (&mortal == root.get() || &mortal == scene) throw std::logic_error("a scene only goes when another one comes");
    doomed.push_back({mortal, Clock::Now() + seconds});
}

void World::Bury(std::shared_ptr<void> dead)
{
    graves.push_back(std::move(dead));
}

void World::DestroyDoomed()
{
    for (size_t i = 0; i < doomed.size(); ++i) {
        auto [mortal, time] = doomed[i];
        if (mortal && Clock::HasCome(time)) mortal->DestroyNow();
    }
    std::erase_if(doomed, [](auto& doom) { return !doom.mortal; });
}

/// Frees their memory once no routine of theirs runs and no motion whose callback may have captured their `this`.
/// Endless motions do not count: what they call must live as long as their target.
void World::ForgetTheDead()
{
    if (graves.empty()) return;
    for (auto* list : {&newcomers, &physicsSteps, &frameSteps, &lateSteps, &measured}) std::erase(*list, nullptr);
    if (!tweens.MayCallBack()) Drop(graves, [](auto& dead) { return dead.use_count() == 1; });
}

// ---- scenes

Ref<SceneLoad> World::LoadScene(const std::string& path, bool held, std::shared_ptr<const Pack> from)
{
    auto load = std::make_unique<SceneLoad>();
    load->scene = ReadTemplate(path, from);
    load->held = held;
    return *loads.emplace_back(std::move(load));
}

static auto& StartUpHooks()
{
    static std::vector<void (*)()> hooks;
    return hooks;
}

bool AtStartUp(void (*hook)())
{
    StartUpHooks().push_back(hook);
    return true;
}

void World::EnterScene()
{
    if (loads.empty() || loads.front()->held) return;
    scene->DestroyNow();
    auto next = std::move(loads.front()->scene);
    scene = next.get();                                     // before it wakes: its components may ask for it
    root->AddChild(std::move(next));
    loads.erase(loads.begin());
    SceneChanged.Raise(scene->name);
    if (std::exchange(started, true)) return;
    for (auto hook : StartUpHooks()) Guard("a start-up hook", hook);
}

// ---- trouble

void Report(const Tracked& whose)
{
    auto title = TypeName(typeid(whose));
    auto* component = dynamic_cast<const Component*>(&whose);
    if (component && component->object) title += " on '" + component->object->name + "'";
    Report(title);
}

void Report(const std::string& whose)
{
    std::string what = "unknown error";
    try {
        throw;
    } catch (const std::exception& error) {
        what = error.what();
    } catch (...) {
    }
    Log::Fail(whose + ": " + what);
}
