#include "Actor.h"
#include "kit/draw/camera.h"
#include "kit/draw/order.h"
#include "kit/draw/sheet.h"
#include "kit/draw/texture.h"
#include "kit/draw/window.h"
#include "kit/ui/canvas.h"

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

TEST_CASE("layers, masks and order decide what is seen")
{
    Drawing d;
    auto& below = d.Add(d.canvas, {}, {100, 100}, {1, 0, 0});
    auto& above = d.Add(d.canvas, {}, {100, 100}, {0, 1, 0});
    CHECK(ColorAt(Window::Shot(), 284, 160) == "00ff00ff");

    auto& layer = below.object->Add<Layer>();
    layer.number = 1;
    CHECK(ColorAt(Window::Shot(), 284, 160) == "ff0000ff");
    layer.Disable();
    CHECK(ColorAt(Window::Shot(), 284, 160) == "00ff00ff");

    above.object->Add<Mask>().padding = {0, 0, 50, 0};
    d.Add(*above.object, {}, {100, 100}, {0, 0, 1});
    auto shot = Window::Shot();
    CHECK(ColorAt(shot, 284 - 10, 160) == "0000ffff");
    CHECK(ColorAt(shot, 284 + 10, 160) == "00ff00ff");              // the child is cut off here
}

TEST_CASE("only what has changed is drawn anew")
{
    Drawing d;
    auto& left = d.Add(d.canvas, {-200, 0}, {20, 20}, {1, 0, 0});
    d.Add(d.canvas, {200, 0}, {20, 20}, {0, 1, 0});
    auto take = [] {
        Sheet sheet;
        sheet.Take(DrawingOrder(Root()), Camera::ToScreen({}), Camera::PixelsPerUnit(), {0, 0, 568, 320});
        return sheet;
    };
    auto before = take();
    CHECK(take().ChangesSince(before).empty());

    left.object->position.x += 10;
    auto changes = take().ChangesSince(before);
    REQUIRE(changes.size() == 1);
    CHECK(changes[0].left >= 170);
    CHECK(changes[0].right <= 210);

    left.object->Hide();
    changes = take().ChangesSince(before);
    REQUIRE(changes.size() == 1);
    CHECK(changes[0].right <= 200);
}

TEST_CASE("pictures go into files and come back")
{
    Pixels pixels(3, 2);
    for (size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = std::uint8_t(i * 10);
    auto back = DecodePicture(EncodePng(pixels));
    REQUIRE(back);
    CHECK(back->rgba == pixels.rgba);
    CHECK(DecodePicture(EncodeJpeg(pixels))->width == 3);
    CHECK(!DecodePicture("\x89PNG and nothing more"));
    CHECK(!DecodePicture("\xff\xd8\xff"));
    CHECK(!DecodePicture("RIFFxxxxWEBP"));
}
