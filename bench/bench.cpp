#include "kit/files/pack.h"
#include "kit/kit.h"
#include <chrono>
#include <cstdio>

struct Drifting : Component {
    float phase = 0;
    void EachFrame() override { phase += 0.01f; object->position.x += phase > 1 ? -0.5f : 0.5f; }
};
struct Quiet : Component {};
struct Waits : Component {
    Routine Blink() { for (;;) co_await Seconds(0.4f); }
    Routine Sleep() { co_await Seconds(1e6f); }
    Routine Nested() { co_await Sleep(); }
    Routine Watch() { co_await Until([this] { return object->position.x < -1e6f; }); }
};

static void Measure(const char* what, World& world)
{
    using Clock = std::chrono::steady_clock;
    constexpr int frames = 2000;
    world.Frame();
    auto start = Clock::now();
    for (int i = 0; i < frames; ++i) world.Frame();
    std::printf("%-58s %7.1f us a frame\n", what, std::chrono::duration<double, std::micro>(Clock::now() - start).count() / frames);
}

int main()
{
    std::printf("sizes: Object %zu, Component %zu, Ref %zu, Tween %zu, Running %zu\n", sizeof(Object), sizeof(Component), sizeof(Ref<Object>), sizeof(Tween), sizeof(Running));
    {
        World world;
        Measure("empty world", world);
        for (int i = 0; i < 1000; ++i) {
            Object& o = world.Scene().AddChild("o" + std::to_string(i));
            o.Add<Drifting>(), o.Add<Quiet>(), o.Add<Quiet>();
        }
        Measure("1,000 objects with 3 components, one of them moving", world);
        auto& waits = world.Scene().Add<Waits>();
        for (int i = 0; i < 125; ++i) waits.Run(waits.Blink()), waits.Run(waits.Sleep()), waits.Run(waits.Nested()), waits.Run(waits.Watch());
        Measure("... and 500 routines", world);
        for (int i = 0; i < 500; ++i) Move(world.Scene().Children()[i].get(), {100, 100, 0}, 1e6f).By(OutExpo);
        Measure("... and 500 tweens", world);
    }
    World world;
    auto& waits = world.Scene().Add<Waits>();
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 100000; ++i) {
        auto r = waits.Run(waits.Nested());
        if (i % 100 == 99) world.Frame();
        Component::Stop(r);
    }
    std::printf("start and stop a nested routine: %.2f us\n", std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / 100000);
    Assets::Add(Pack::Open("tests/templates"));
    start = std::chrono::steady_clock::now();
    for (int i = 0; i < 2000; ++i) Create("NumbersOfObject/Content", world.Scene()).Destroy(), world.Frame();
    std::printf("create and destroy a template of 21 objects: %.1f us\n", std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / 2000);
}
