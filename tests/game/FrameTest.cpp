#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "../kit/Touching.h"
#include "game/frame/CanvasAutoScalar.h"
#include "game/frame/ObjectThemeData.h"
#include "game/frame/ParticleSpawner.h"
#include "game/frame/ResolutionDetector.h"
#include "game/frame/SmallMotions.h"
#include "game/toolbox/Motions.h"
#include "game/toolbox/Pictures.h"
#include "game/toolbox/ScreenShape.h"
#include "game/toolbox/Scrolling.h"
#include "kit/scene/binder.h"

TEST_CASE("the canvas is as high as the shape of the screen asks")
{
    struct Case { float ratio, narrowest; bool fixed; float height; };
    for (auto [ratio, narrowest, fixed, height] : {Case{2400 / 1080.0f, 1.05f, false, 640}, {1.6f, 1.05f, false, 710}, {4 / 3.0f, 1.05f, true, 852},
                                                   {1, 1.05f, false, 1081.9f}, {1, 1.05f, true, 850}, {1, 1.2f, false, 946.7f}}) {
        CAPTURE(ratio);
        CHECK(CanvasHeight(ratio, narrowest, fixed) == doctest::Approx(height).epsilon(0.001));
    }
    CHECK(ScreenTypeOf(1.05f, false) == ScreenType::ExtraTall);
    CHECK(ScreenTypeOf(1.1f, true) == ScreenType::ExtraTallFold6);
    CHECK(ScreenTypeOf(2, false) == ScreenType::Wide);
    CHECK(LetterBoxed(1.05f, 1.05f).height == doctest::Approx(0.75f));
    CHECK(LetterBoxed(2.85f, 1.05f).width == 1);
}

TEST_CASE("what follows the shape of the screen takes the size that was given for it")
{
    struct Case { int width; float tall, usual, onboarding, particles; };       // of a screen 1000 high
    for (auto [width, tall, usual, onboarding, particles] : {Case{1000, 1, 1, 1, 1}, {1450, 2, 1, 0.8f, 1450 / 1600.0f},
        {1777, 1, 3, 1, 4}, {2300, 1, 1, 1, 1}}) {
        CAPTURE(width);
        Screen::Resize(width, 1000);
        Play play;
        auto give = [&](Component& component, Binder::Settings settings) -> Object& {
            component.object->AddChild("below");
            Binder::SetFields(component, *component.object, settings);
            return *component.object;
        };
        Object& temp = give(play.scene.AddChild("temp").Add<ObjectScaleTemp>(), {{"TallScreenScale", "2"}, {"WideScreenScale", "3"}});
        Object& first = give(play.scene.AddChild("first").Add<ObjectScaleOnboarding>(), {});
        Object& dust = give(play.scene.AddChild("dust").Add<ParticleScaler>(), {{"wideScreenScale", "4"}});
        play.Frames(2);
        CHECK(temp.scale.x == (tall != 1 ? tall : usual));
        CHECK(first.scale.x == doctest::Approx(onboarding));
        CHECK(dust.Find("below")->scale.x == doctest::Approx(particles));
    }
    Screen::Resize(1280, 720);
}

TEST_CASE("a thing shows in its seasons; what is there on regular days is there at Christmas, in autumn and at Halloween, too")
{
    struct Thing { Binder::Settings flags; std::string shown; };       // a letter for each season
    for (auto& [flags, shown] : {Thing{{}, "R.......CAH"}, Thing{{{"Regular_isActive", "false"}, {"Easter_isActive", "true"}}, ".E........."},
                                 Thing{{{"PomboValentine_isActive", "true"}}, "R.....V..AH"},
                                     Thing{{{"Regular_isActive", "false"}, {"PomboRoomHalloween_isActive", "true"}}, "...h.....AH"}}) {
        std::string seen;
        for (int season = 0; season <= int(Themes::Halloween); ++season) {
            Play play;
            ConstantData::ActiveTheme = Themes(season);
            Object& thing = play.scene.AddChild("thing");
            thing.Hide();
            Binder::SetFields<Component>(thing.Add<ObjectThemeData>(), thing, flags);
            thing.Show();
            seen += thing.IsShown() ? "REBhcwVSCAH"[season] : '.';
        }
        CHECK(seen == shown);
    }
    ConstantData::ActiveTheme = Themes::SpringTheme;
}

namespace {
struct Page : Component, HandlesDrag {
    int drags = 0;
    void OnDrag(Pointer&) override { ++drags; }
};
}

TEST_CASE("a strip in a page moves sideways itself, and lets the page have the rest")
{
    Touching t;
    auto& page = t.Add<Page>(t.canvas, "page", {}, {400, 400});
    auto& strip = t.Add<ScrollHandler>(*page.object, "strip", {}, {400, 100});
    Object& content = strip.object->AddChild("content");
    content.size = {900, 100};
    strip.content = content, strip.vertical = false;
    t.Press(t.At(0, 0)), t.Move(t.At(3, 30)), t.Release(t.At(3, 30));
    CHECK(page.drags > 0);
    float before = content.position.x;
    page.drags = 0;
    t.Press(t.At(0, 0)), t.Move(t.At(-60, 3)), t.Release(t.At(-60, 3));
    CHECK(page.drags == 0);
    CHECK(content.position.x < before);
}

TEST_CASE("a button that gave way rises again, though nobody may tell that the finger has left")
{
    Touching t;
    Object& button = *t.Add<GivesWay>(t.canvas, "button", {}, {100, 100}).object;
    t.Press(t.At(0, 0));
    t.play.world.Play(0.2f);
    CHECK(button.scale.x < 0.95f);
    Pointers::Enable(false);
    t.Release(t.At(0, 0));
    t.play.world.Play(0.5f);
    CHECK(button.scale == Vec3{1, 1, 1});
}

TEST_CASE("an effect goes back to the shared ones after twice its time, anything else for good")
{
    Play play;
    Object& root = play.scene.AddChild("ParticleSpawn");
    root.Add<Pool>().folder = "UI";
    root.Add<ParticleSpawner>();
    play.Frames(1);
    auto effect = ParticleSpawner::ParticlePool->Spawn("WideButton", play.scene.AddChild("star"));
    auto end = [](Object& object, const char* despawn) {
        object.Hide();
        Binder::SetFields<Component>(object.Add<DestroyObject>(), object, {{"Delay", "1"}, {"despawn", despawn}});
        object.Show();
    };
    end(*effect, "true");
    Ref<Object> other = play.scene.AddChild("other");
    end(*other, "false");
    play.world.Play(1.5f);
    CHECK(effect->Parent() == &root);
    CHECK(effect->IsActive());
    other->Hide(), other->Show();                   // it counts anew
    play.world.Play(1);
    CHECK(!effect->IsShown());
    CHECK(other);
    play.world.Play(1.1f);
    CHECK(!other);
}

TEST_CASE("two pieces of scenery show, whatever was shown before")
{
    Play play;
    Object& scenery = play.scene.AddChild("scenery");
    for (int i = 0; i < 5; ++i) scenery.AddChild("piece");
    scenery.Hide();
    Binder::SetFields<Component>(scenery.Add<RepeatingBgMoveSetup>(), scenery, {{"UIElements", "."}});
    for (int round = 0; round < 3; ++round) {
        scenery.Show();
        CHECK(std::count_if(scenery.Children().begin(), scenery.Children().end(), [](auto& piece) { return piece->IsShown(); }) == 2);
        scenery.Hide();
    }
}
