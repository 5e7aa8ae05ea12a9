#include "kit/draw/window.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/ui/canvas.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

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

/// Time of all processors together: without a graphics card they do its work, too.
static void MeasureDrawing(const char* what, World& world, auto move)
{
    constexpr int frames = 120;
    world.Frame();
    Window::Shot();                                 // waits until it is drawn
    auto start = std::clock();
    for (int i = 0; i < frames; ++i) move(float(i)), world.Frame();
    Window::Shot();
    double seconds = double(std::clock() - start) / CLOCKS_PER_SEC / frames;
    std::printf("%-58s %7.2f ms a frame, %.2f s a second\n", what, seconds * 1000, seconds * 60);
}

static void MeasureDrawing()
{
    for (auto pack : {"pictures.pack", "fonts.pack", "cast.pack"}) Assets::Add(Pack::Open(std::string(ASSETS "/") + pack));
    World world;
    auto& canvas = world.Scene().AddChild("Canvas");
    canvas.Add<Canvas>();
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (!Window::Open("bench", 1280, 720)) return;
    auto add = [&](const char* sprite, Vec3 place, Vec3 size) -> Object& {
        auto& object = canvas.AddChild(sprite);
        object.position = place, object.size = size;
        object.Add<Image>().sprite = Assets::FindSprite(sprite);
        return object;
    };
    std::vector<Object*> layers;
    for (auto layer : {"garden_sky", "garden_clouds", "garden_hills_far", "garden_hills_near", "garden_meadow", "garden_front"})
        layers.push_back(&add(layer, {}, {1422, 640}));
    MeasureDrawing("drawing a landscape of 6 layers that all move", world, [&](float i) { for (auto* layer : layers) layer->position.x = i * 1.7f; });
    auto& board = add("ui/board", {}, {355, 355});
    MeasureDrawing("... of which only a part of 400 x 400 pixels moves", world, [&](float i) { board.position.x = float(int(i) % 3); });
    std::vector<Object*> stars;
    for (int i = 0; i < 400; ++i) stars.push_back(&add("ui/star", {float(i % 25) * 45 - 540, float(i / 25) * 40 - 300}, {40, 40}));
    for (int i = 0; i < 60; ++i) {
        auto& object = canvas.AddChild("text");
        object.position = {float(i % 6) * 180 - 450, float(i / 6) * 60 - 280}, object.size = {170, 50};
        auto& text = object.Add<Text>();
        text.text = "Hello, Pombo!", text.size = 24, text.outline = 2;
    }
    MeasureDrawing("... with 400 sprites and 60 texts, all still", world, [](float) {});
    MeasureDrawing("... and the sprites turn", world, [&](float i) { for (auto* star : stars) star->rotation.z = i * 2; });
    for (auto& child : canvas.Children()) child->Destroy();
    for (auto figure : {"pombo", "zuli", "mipsy", "dravo"}) {
        auto& object = canvas.AddChild(figure);
        object.position = {float(object.Order() % 4) * 260 - 390, -250}, object.scale = {0.5f, 0.5f, 1};
        auto& friendly = object.Add<Skeleton>();
        friendly.figure = figure;
        friendly.Play("dance_kick", true);
    }
    MeasureDrawing("four friends dance", world, [](float) {});
    Window::Close();
    Measure("... without drawing them", world);
}

int main()
{
    std::printf("sizes: Object %zu, Component %zu, Ref %zu, Tween %zu, Running %zu\n", sizeof(Object), sizeof(Component),
        sizeof(Ref<Object>), sizeof(Tween), sizeof(Running));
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
    MeasureDrawing();
    World world;
    auto& waits = world.Scene().Add<Waits>();
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 100000; ++i) {
        auto r = waits.Run(waits.Nested());
        if (i % 100 == 99) world.Frame();
        Component::Stop(r);
    }
    std::printf("start and stop a nested routine: %.2f us\n",
        std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / 100000);
    Assets::Add(Pack::Open("tests/templates"));
    start = std::chrono::steady_clock::now();
    for (int i = 0; i < 400; ++i) {
        Object& row = world.Scene().AddChild("row");
        for (int copy = 0; copy < 50; ++copy) Create("UI/WideButton", row);
        row.Destroy(), world.Frame();
    }
    std::printf("create and destroy 101 objects from templates: %.1f us\n",
        std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / 400);

    Assets::Add(Pack::Open("build/assets/fonts.pack"));
    std::string letter = "When our own children were small, we found no game about numbers that was as kind, as funny and as clever as they are. "
                         "So we drew a lion, a rabbit and a great many apples, and began to count. Thank you for playing with us!";
    TextSetting setting;
    TextLayout(letter, setting, {400, 300});        // shaped once
    start = std::chrono::steady_clock::now();
    for (int i = 0; i < 300; ++i) setting.size = float(14 + i % 26), TextLayout(letter, setting, {400, 300}).Ink();
    std::printf("300 layouts of a paragraph in 26 sizes: %.2f ms\n",
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
}
