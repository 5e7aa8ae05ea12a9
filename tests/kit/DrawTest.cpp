#include "Actor.h"
#include "kit/draw/camera.h"
#include "kit/draw/line.h"
#include "kit/draw/order.h"
#include "kit/draw/sheet.h"
#include "kit/draw/texture.h"
#include "kit/draw/window.h"
#include "kit/ui/canvas.h"
#include <SDL2/SDL.h>
#include <arpa/inet.h>
#include <cstring>
#include <zlib.h>

static std::string ColorAt(const Pixels& pixels, int x, int y)
{
    char text[10];
    auto* p = pixels.At(x, y);
    std::snprintf(text, sizeof text, "%02x%02x%02x%02x", p[0], p[1], p[2], p[3]);
    return text;
}

/// A canvas of 1136 x 640 units on a screen of half as many pixels.
struct Drawing {
    Play play;
    Object& canvas = play.scene.AddChild("Canvas");
    Drawing()
    {
        Screen::Resize(568, 320);
        canvas.Add<Canvas>();
        REQUIRE(Window::Open("test", 568, 320, true));
    }
    ~Drawing() { Window::Close(), Screen::Resize(1280, 720); }

    Image& Add(Object& parent, Vec3 place, Vec3 size, Color color)
    {
        auto& object = parent.AddChild("picture");
        object.position = place, object.size = size;
        auto& image = object.Add<Image>();
        image.color = color;
        return image;
    }
};

TEST_CASE("the device may sleep while the game is open")
{
    Drawing d;
    CHECK(SDL_IsScreenSaverEnabled());
}

TEST_CASE("what is drawn can be read back to the pixel")
{
    Drawing d;
    auto& red = d.Add(d.canvas, {-100, 50}, {40, 20}, {1, 0, 0});
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 50, 160 + 25) == "ff0000ff");
    CHECK(ColorAt(shot, 284 - 60, 160 + 25) == "ff0000ff");         // its leftmost pixel
    CHECK(ColorAt(shot, 284 - 61, 160 + 25) == "000000ff");
    CHECK(ColorAt(shot, 284 - 50, 160 + 30) == "000000ff");         // just above it

    red.object->alpha = 0.5f;
    CHECK(ColorAt(Window::Shot(), 284 - 50, 160 + 25) == "800000ff");

    auto alone = Window::Capture(*red.object, {red.object->WorldPosition().x, red.object->WorldPosition().y, 0.1f, 0.1f}, 4, 4);
    CHECK(ColorAt(alone, 1, 1) == "ff000080");                      // straight colour, clear ground
}

namespace {
/// A red square and a green one that lies half over it.
struct Pair : Painted {
    Rect Area() const override { return {-20, -20, 60, 40}; }
    void Paint(Painter& painter) override
    {
        painter.fadesAsOne = true;
        MeshBuilder mesh;
        for (float x : {0.0f, 20.0f}) {
            auto corner = [&](float dx, float dy) { return Vertex{{x + dx, dy}, 0, 0, {x ? 0.0f : 1.0f, x ? 1.0f : 0.0f, 0, color.a}}; };
            mesh.AddQuad(corner(-20, -20), corner(20, -20), corner(20, 20), corner(-20, 20));
        }
        painter.Mesh({}, mesh);
    }
};
}

TEST_CASE("what fades as one does not shine through itself")
{
    Drawing d;
    d.Add(d.canvas, {}, {1136, 640}, {0, 0, 1});
    auto& pair = d.canvas.AddChild("pair").Add<Pair>();
    pair.object->alpha = 0.2f;
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 5, 160) == "3300ccff");
    CHECK(ColorAt(shot, 284 + 5, 160) == "0033ccff");               // where they overlap
    CHECK(ColorAt(shot, 284 + 15, 160) == "0033ccff");
    CHECK(ColorAt(shot, 284 + 25, 160) == "0000ffff");

    pair.object->alpha = 1, pair.color.a = 0.2f;
    CHECK(ColorAt(Window::Shot(), 284 + 5, 160) == "0033ccff");
    auto alone = Window::Capture(*pair.object, {pair.object->WorldPosition().x, pair.object->WorldPosition().y, 0.1f, 0.1f}, 4, 4);
    CHECK(ColorAt(alone, 1, 1) == "00ff0033");
}

TEST_CASE("what was seen last can lie over what comes next, and fade")
{
    Drawing d;
    auto& red = d.Add(d.canvas, {-100, 50}, {40, 20}, {1, 0, 0});
    auto& last = d.Add(d.canvas, {}, {1136, 640}, {1, 1, 1});
    last.object->Hide();
    last.sprite = Window::LastSight();
    last.object->Show();
    red.object->Hide();
    CHECK(ColorAt(Window::Shot(), 284 - 50, 160 + 25) == "ff0000ff");
    CHECK(ColorAt(Window::Shot(), 284 - 50, 160 - 25) == "000000ff");
    last.object->alpha = 0.5f;
    CHECK(ColorAt(Window::Shot(), 284 - 50, 160 + 25) == "800000ff");
}

TEST_CASE("layers, masks and order decide what is seen")
{
    Drawing d;
    auto& below = d.Add(d.canvas, {}, {100, 100}, {1, 0, 0});
    auto& above = d.Add(d.canvas, {}, {100, 100}, {0, 1, 0});
    CHECK(ColorAt(Window::Shot(), 284, 160) == "00ff00ff");

    auto& layer = below.object->Add<Layer>();
    layer.number = 1;
    CHECK(ColorAt(Window::Shot(), 284, 160) == "ff0000ff");
    SetLayerRecursively(d.canvas, LayerName::UI);
    CHECK(layer.layer == LayerName::UI);
    layer.Disable();
    CHECK(ColorAt(Window::Shot(), 284, 160) == "00ff00ff");

    above.object->Add<Mask>().padding = {0, 0, 50, 0};
    d.Add(*above.object, {}, {100, 100}, {0, 0, 1});
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 10, 160) == "0000ffff");
    CHECK(ColorAt(shot, 284 + 10, 160) == "00ff00ff");              // the child is cut off here
}

/// A picture of 8 x 8 units, of which the texture holds only the left half; what stands beside it there is not its own.
static Sprite HalfPicture()
{
    Pixels pixels(8, 8);
    for (size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = i % 4 == 3 || i / 4 % 8 < 4 ? 255 : 0;
    auto picture = *MakeSprite("half", std::move(pixels)).picture;
    picture.inked.width = 4, picture.uv.width = 0.5f;
    return {"half", std::make_shared<Picture>(picture)};
}

TEST_CASE("a picture's shape masks, also when it is turned")
{
    Drawing d;
    auto& window = d.canvas.AddChild("window");
    window.size = {80, 80};
    auto& mask = window.Add<Mask>();
    d.Add(window, {}, {200, 200}, {0, 0, 1});
    auto seen = [](int right, int up) { return ColorAt(Window::Shot(), 284 + right, 160 + up) == "0000ffff"; };
    CHECK(seen(15, 0));

    mask.shape = HalfPicture();
    CHECK(seen(-15, 15));
    CHECK(!seen(15, 15));                           // the picture is clear there, whatever its neighbour in the texture

    window.rotation.z = 45;
    mask.shape = {};
    CHECK(seen(0, 25));                             // a corner of the rectangle
    CHECK(!seen(18, 18));                           // beside it

    auto& around = d.canvas.AddChild("around");     // with a mask of its own: only what both let through is left
    around.size = {80, 80};
    around.Add<Mask>().shape = HalfPicture();
    window.MoveUnder(around, Keep::Local);
    CHECK(seen(-10, 0));
    CHECK(!seen(10, 0));
    CHECK(!seen(-18, 18));
}

TEST_CASE("the edges of a turned picture have no steps, also when it has no soft rim")
{
    Drawing d;
    auto& picture = d.Add(d.canvas, {}, {400, 200}, {1, 1, 1});
    Pixels white(400, 200);
    std::fill(white.rgba.begin(), white.rgba.end(), 255);
    for (auto& sprite : {Sprite(), MakeSprite("white", white)}) {
        picture.sprite = sprite;
        for (float width : {1.0f, 0.5f}) {
            picture.object->rotation.z = 5, picture.object->scale.x = width;
            auto shot = Window::Shot();
            auto height = [&](int x) {              // in pixels, above the middle
                float sum = 0;
                for (int y = 160; y < 320; ++y) sum += float(shot.At(x, y)[0]) / 255;
                return sum;
            };
            CHECK(height(284) == doctest::Approx(50 / std::cos(5 * 3.14159f / 180)).epsilon(0.005));
            for (int x = 284 - 40; x < 284 + 40; ++x) CHECK(height(x + 1) - height(x) < 0.15f);
        }
    }
}

TEST_CASE("what shines through a hole is drawn, whatever else is covered")
{
    Drawing d;
    auto& below = d.Add(d.canvas, {}, {1000, 600}, {1, 0, 0});
    auto& above = d.Add(d.canvas, {}, {1000, 600}, {1, 1, 1});
    auto picture = *MakeSprite("window", Pixels(500, 300)).picture;
    picture.texture = std::make_shared<Texture>([]() -> std::optional<Pixels> {
        Pixels pixels(500, 300);
        for (int y = 0; y < 300; ++y)
            for (int x = 0; x < 500; ++x)
                if (x < 350 || x >= 400 || y < 200 || y >= 230) std::fill_n(pixels.At(x, y), 4, 255);
        return pixels;
    });
    above.sprite = {"window", std::make_shared<Picture>(picture)};
    auto shot = Window::Shot();
    below.object->position.x = 1;                   // drawn anew, now that the texture is known
    for (auto& again : {shot, Window::Shot()}) {
        int left = 34, bottom = 10;                 // of the picture on the screen
        CHECK(ColorAt(again, left + 349, bottom + 215) == "ffffffff");
        CHECK(ColorAt(again, left + 351, bottom + 201) == "ff0000ff");
        CHECK(ColorAt(again, left + 398, bottom + 228) == "ff0000ff");
        CHECK(ColorAt(again, left + 401, bottom + 215) == "ffffffff");
        CHECK(ColorAt(again, left + 375, bottom + 231) == "ffffffff");
        CHECK(ColorAt(again, left + 10, bottom + 290) == "ffffffff");
        CHECK(ColorAt(again, left - 2, bottom + 100) == "000000ff");
    }
}

TEST_CASE("a picture fills round its middle")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {80, 80}, {1, 1, 1});
    image.sprite = HalfPicture();
    image.kind = Image::Kind::Filled;
    image.fill = Image::Fill::Clockwise;
    image.start = 180;
    image.amount = 0.2f;                            // from the left up, not quite to the top
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 18, 160 + 2) == "ffffffff");
    CHECK(ColorAt(shot, 284 - 12, 160 + 12) == "ffffffff");
    CHECK(ColorAt(shot, 284 - 2, 160 + 18) == "000000ff");
    CHECK(ColorAt(shot, 284 - 12, 160 - 12) == "000000ff");
    CHECK(ColorAt(shot, 284 + 12, 160 + 12) == "000000ff");
}

TEST_CASE("pictures have colours and numbers of their own, and copies have theirs")
{
    Drawing d;
    auto& juice = Create("UI/Juice", d.canvas);
    CHECK(ColorAt(Window::Shot(), 284, 160 - 10) == "ffffffff");
    CHECK(ColorAt(Window::Shot(), 284, 160 + 10) == "000000ff");

    Copy(juice, d.canvas).Get<Image>()->material.numbers["level"] = 1;
    CHECK(juice.Get<Image>()->material.numbers["level"] == 0.5f);
    CHECK(ColorAt(Window::Shot(), 284, 160 + 10) == "ffffffff");
}

TEST_CASE("each shader keeps to its colours, whether a picture stands upright or not")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {300, 300}, {1, 1, 1});
    Pixels orange(4, 4);
    for (size_t i = 0; i < orange.rgba.size(); ++i) orange.rgba[i] = std::array{255, 102, 51, 255}[i % 4];
    image.sprite = MakeSprite("orange", std::move(orange));
    struct { const char *shader, *own, *tinted; } cases[] = {
        {"", "ff6633ff", "003333ff"}, {"one_color", "ffffffff", "0080ffff"}, {"glow", "ff6633ff", "003333ff"}, {"inverted", "0099ccff", "004dccff"}};
    for (auto& [shader, own, tinted] : cases)
        for (float turn : {0.0f, 10.0f}) {
            INFO(shader << " turned by " << turn);
            image.material.shader = shader, image.object->rotation.z = turn;
            image.color = {1, 1, 1};
            CHECK(ColorAt(Window::Shot(), 284, 160) == own);
            image.color = {0, 0.5f, 1};
            CHECK(ColorAt(Window::Shot(), 284, 160) == tinted);
        }
}

/// Pushes its picture to the right.
struct Pushed : MeshEffect {
    void Change(MeshBuilder& mesh) override { for (auto& corner : mesh.corners) corner.place.x += 100; }
};

/// Lays a green copy over its picture.
struct Doubled : MeshEffect {
    void Change(MeshBuilder& mesh) override
    {
        auto copy = mesh.corners;
        for (auto& corner : copy) corner.color = {0, 1, 0};
        mesh.AddQuad(copy[0], copy[1], copy[2], copy[3]);
    }
};

TEST_CASE("a component can change the triangles of the picture beside it")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {40, 40}, {1, 0, 0});
    auto& pushed = image.object->Add<Pushed>();
    CHECK(ColorAt(Window::Shot(), 284 + 50, 160) == "ff0000ff");
    CHECK(ColorAt(Window::Shot(), 284, 160) == "000000ff");
    pushed.Disable();
    CHECK(ColorAt(Window::Shot(), 284, 160) == "ff0000ff");

    image.object->size = {400, 400};
    image.object->Add<Doubled>();
    CHECK(ColorAt(Window::Shot(), 284, 160) == "00ff00ff");
}

TEST_CASE("lines have round corners and ends")
{
    Drawing d;
    auto& line = d.canvas.AddChild("line").Add<Line>();
    line.width = 40;
    line.points = {{-100, 0}, {0, 0}, {0, -100}};
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 58, 160) == "ffffffff");              // the end goes on for half its width
    CHECK(ColorAt(shot, 284 - 58, 160 + 8) == "000000ff");
    CHECK(ColorAt(shot, 284 + 6, 160 + 6) == "ffffffff");
    CHECK(ColorAt(shot, 284 + 9, 160 + 9) == "000000ff");           // the corner
    CHECK(ColorAt(shot, 284 - 12, 160 - 12) == "000000ff");

    line.points = {{200, 0}};
    CHECK(ColorAt(Window::Shot(), 384, 160) == "ffffffff");
}

struct Watcher : Actor {
    void Bind(Binder& b) override { b("OnSeen", &Watcher::OnSeen)("OnUnseen", &Watcher::OnUnseen); }
    void OnSeen() { Note("seen"); }
    void OnUnseen() { Note("unseen"); }
};

TEST_CASE("an object hears when it comes into the camera's view and leaves it")
{
    Play play;
    auto& camera = play.scene.AddChild("camera").Add<Camera>();
    play.lion.size = {2, 2};
    play.lion.position = {9.5f, 0};                 // the view ends at 8.9
    play.lion.Add<Watcher>();
    auto& view = play.lion.Add<InView>();
    view.enter = "OnSeen", view.leave = "OnUnseen";
    Actor::Heard();
    play.Frames(2);
    CHECK(Actor::Heard() == "lion seen");
    camera.size = 4;
    play.Frames(2);
    CHECK(Actor::Heard() == "lion unseen");
    camera.object->position.x = 5;
    play.Frames(2);
    CHECK(Actor::Heard() == "lion seen");
    view.Disable();
    CHECK(Actor::Heard() == "lion unseen");
}

TEST_CASE("when the graphics card has lost everything, it is given anew")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {80, 80}, {1, 1, 1});
    image.sprite = HalfPicture();
    auto before = Window::Shot();
    Window::Close();                                // the next one opens by itself
    CHECK(Window::Shot().rgba == before.rgba);
    SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};                // or the device says so
    SDL_PushEvent(&lost);
    Window::Poll();
    CHECK(Window::Shot().rgba == before.rgba);
}

TEST_CASE("a packaged picture is loaded when it is first drawn, for a screen of another size, and once it was given back unseen")
{
    Drawing d;
    int loaded = 0;
    auto picture = *HalfPicture().picture;
    picture.texture = std::make_shared<Texture>([&loaded]() -> std::optional<Pixels> { return ++loaded, Pixels(8, 8); });
    auto& image = d.Add(d.canvas, {}, {80, 80}, {1, 1, 1});
    image.sprite = {"half", std::make_shared<Picture>(picture)};
    CHECK(loaded == 0);
    Window::Shot();
    image.object->position.x = 10;
    Window::Shot();
    CHECK(loaded == 1);
    Window::Resize(1200, 900);
    Window::Shot();
    CHECK(loaded == 2);
    Texture::DropUnseen();
    image.object->position.x = 20;
    Window::Shot();
    CHECK(loaded == 2);
    image.object->Hide();
    Window::Shot();
    CHECK(Texture::DropUnseen() == 1);
    image.object->Show();
    Window::Shot();
    CHECK(loaded == 3);
}

/// What would be drawn now.
static Sheet Taken()
{
    Sheet sheet;
    sheet.Take(DrawingOrder(Root()), Camera::ToScreen({}), Camera::PixelsPerUnit(), {0, 0, 568, 320});
    return sheet;
}

TEST_CASE("only what has changed is drawn anew")
{
    Drawing d;
    auto& left = d.Add(d.canvas, {-200, 0}, {20, 20}, {1, 0, 0});
    d.Add(d.canvas, {200, 0}, {20, 20}, {0, 1, 0});
    auto before = Taken();
    CHECK(Taken().ChangesSince(before).empty());

    left.object->position.x += 10;
    auto changes = Taken().ChangesSince(before);
    REQUIRE(changes.size() == 1);
    CHECK(changes[0].left >= 170);
    CHECK(changes[0].right <= 210);

    left.object->Hide();
    changes = Taken().ChangesSince(before);
    REQUIRE(changes.size() == 1);
    CHECK(changes[0].right <= 200);
}

/// Squares that move by their speeds in pixels, and how often each of them is drawn anew in twelve pictures.
static std::vector<int> TimesDrawn(std::vector<std::pair<Vec3, float>> squares)
{
    Drawing d;
    std::vector<Image*> all;
    for (auto& [place, speed] : squares) all.push_back(&d.Add(d.canvas, place, {40, 40}, {1, 0, 0}));
    std::vector<int> times(squares.size());
    auto before = Taken();
    for (int picture = 1; picture <= 12; ++picture) {
        for (size_t i = 0; i < all.size(); ++i) all[i]->object->position.x += squares[i].second * 2;        // two units a pixel
        auto now = Taken();
        now.ChangesSince(before, 0.25f, picture % 2 ? 2 : 0);
        for (size_t i = 0; i < all.size(); ++i) {
            bool isNew = now.corners[now.pieces[i].firstCorner].x != before.corners[before.pieces[i].firstCorner].x;
            times[i] += isNew;
            float late = std::abs(Camera::ToScreen(all[i]->object->WorldPosition()).x - 10 - now.corners[now.pieces[i].firstCorner].x);
            CHECK(late < (picture % 2 ? 2 : 0.26f));
        }
        before = std::move(now);
    }
    return times;
}

TEST_CASE("a window is still some time after the last change in it, and never while somebody moves the mouse")
{
    Drawing d;
    auto& red = d.Add(d.canvas, {}, {20, 20}, {1, 0, 0});
    Input::LetGo();                                 // fingers that the test before has left on the screen
    auto isStillAfter = [&](float seconds) { return d.play.world.Play(seconds), Window::Shot(), Window::IsStill(); };
    CHECK(!isStillAfter(0));
    CHECK(!isStillAfter(15));
    CHECK(isStillAfter(15));
    red.object->position.x += 9;
    CHECK(!isStillAfter(0.1f));
    CHECK(isStillAfter(30));
    Input::Move(0, {100, 100});
    CHECK(!Window::IsStill());
    CHECK(!isStillAfter(0.01f));
    CHECK(isStillAfter(0.1f));
}

TEST_CASE("what moves slowly is drawn less often, and together with what it hangs on")
{
    CHECK(TimesDrawn({{{-400, 0}, 0.07f}, {{-200, 0}, 0.5f}, {{0, 0}, 1.9f}, {{200, 0}, 3}}) == std::vector{3, 6, 6, 12});
    CHECK(TimesDrawn({{{0, 0}, 2.1f}, {{0, 0}, 1.7f}, {{30, 0}, 1.3f}, {{0, 0}, 0.1f}}) == std::vector{12, 12, 12, 3});
}

TEST_CASE("a fade is drawn in steps that nobody sees")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {40, 40}, {1, 0, 0});
    auto before = Taken();
    for (auto [red, changes] : {std::pair(254, 0), {253, 0}, {252, 1}}) {
        image.color.r = float(red) / 255;
        auto now = Taken();
        CHECK(now.ChangesSince(before, 0.25f).size() == size_t(changes));
        before = std::move(now);
    }
}

TEST_CASE("what has come to rest is drawn exactly where it is, and then no more")
{
    Drawing d;
    auto& image = d.Add(d.canvas, {}, {40, 40}, {1, 0, 0});
    auto before = Taken();
    int drawn = 0;
    for (int picture = 1; picture <= 60; ++picture) {
        if (picture <= 20) image.object->position.x += 20 * std::pow(0.6f, float(picture));              // slower and slower
        auto now = Taken();
        bool isNew = !now.ChangesSince(before, 0.25f, picture % 2 ? 2 : 0).empty();
        if (picture > 20) drawn += isNew;
        before = std::move(now);
    }
    CHECK(drawn == 1);
    CHECK(before.corners[0].x == Taken().corners[0].x);
}

/// The greatest difference of a colour.
static int Difference(const Pixels& a, const Pixels& b)
{
    int most = 0;
    for (size_t i = 0; i < a.rgba.size(); ++i) most = std::max(most, std::abs(a.rgba[i] - b.rgba[i]));
    return most;
}

TEST_CASE("a picture that was changed bit by bit is the one that is drawn anew")
{
    Drawing d;
    RandomSource random(7);
    auto any = [&](float from, float to) { return random.Fraction(from, to); };
    auto one = [&](auto& list) { return list[size_t(random.Whole(0, int(std::size(list))))]; };
    auto anyPlace = [&] { return Vec3{any(-400, 400), any(-200, 200)}; };
    std::vector<Sprite> sprites{{}, HalfPicture(), Create("UI/Juice", d.canvas).Get<Image>()->sprite};
    std::vector<Object*> all{&d.canvas};
    for (int i = 0; i < 20; ++i) {
        auto& image = d.Add(*one(all), anyPlace(), {any(50, 500), any(50, 500)}, {any(0, 1), any(0, 1), any(0, 1)});
        image.sprite = one(sprites);
        if (i % 4 == 0) image.object->Add<Mask>().shape = one(sprites);
        if (i % 4 == 1) image.object->AddChild("text").Add<Text>().text = "Hello, Pombo!";
        if (i % 4 == 2) image.object->AddChild("pair").Add<Pair>();
        all.push_back(&*image.object);
    }
    all.erase(all.begin());
    for (int step = 0; step < 60; ++step) {
        auto& object = *one(all);
        auto& image = *object.Get<Image>();
        switch (random.Whole(0, 9)) {
        case 0: object.IsShown() ? object.Hide() : object.Show(); break;
        case 1: object.position = anyPlace(); break;
        case 2: object.rotation = {0, any(-60, 60), any(-60, 60)}; break;
        case 3: object.alpha = any(0, 1); break;
        case 4: object.size = {any(50, 500), any(50, 500)}; break;
        case 5: object.SetOrder(0); break;
        case 6: image.sprite = one(sprites); break;
        case 7: if (auto text = object.FindFirst<Text>()) text->text = "Good night!"; break;
        case 8: if (auto mask = object.Get<Mask>()) mask->padding[0] = any(0, 50), mask->shape = one(sprites); break;
        }
        auto changed = Window::Shot();
        Window::Resize(569, 320), Window::Shot();
        Window::Resize(568, 320);
        INFO("after step " << step);
        CHECK(Difference(changed, Window::Shot()) <= 4);            // where it is cut may change how colours are rounded
    }
}

TEST_CASE("pictures go into files and come back")
{
    Pixels pixels(3, 2);
    for (size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = std::uint8_t(i * 10);
    auto back = DecodePicture(EncodePng(pixels));
    REQUIRE(back);
    CHECK(back->rgba == pixels.rgba);
    CHECK(DecodePicture(EncodeJpeg(pixels))->width == 3);
    CHECK_THROWS(EncodeJpeg(Pixels()));
    CHECK(!DecodePicture("\x89PNG and nothing more"));
    CHECK(!DecodePicture("\xff\xd8\xff"));
    CHECK(!DecodePicture("RIFFxxxxWEBP"));
    auto jpeg = EncodeJpeg(Pixels(64, 64)), huge = EncodePng(pixels);
    CHECK(!DecodePicture(jpeg.substr(0, jpeg.size() / 2)));
    huge.replace(16, 8, std::string("\0\1\0\0\0\1\0\0", 8));          // says that it is 65536 pixels wide and high
    auto checksum = htonl(std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(&huge[12]), 17)));
    std::memcpy(&huge[29], &checksum, 4);
    CHECK(!DecodePicture(huge));
}
