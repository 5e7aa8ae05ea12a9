/*
 * Paints particles into a painter that counts quads instead of drawing them, while world time is
 * stepped by hand, so the expected numbers follow from burst, rate and life. The last case borrows
 * things from a pool and checks that a returned one is handed out again.
 */
#include "Actor.h"
#include "kit/draw/particles.h"
#include "kit/draw/texture.h"
#include "kit/scene/pool.h"

/// Counts what it is given to draw.
struct Counter : Painter {
    size_t quads = 0;
    using Painter::Mesh;
    void Mesh(const std::shared_ptr<Texture>&, std::span<const Vertex> corners, std::span<const std::uint16_t>,
        const Material*) override { quads += corners.size() / 4; }
    static size_t Count(Particles& particles)
    {
        Counter counter;
        particles.Paint(counter);
        return counter.quads;
    }
};

struct Spray : Play {
    Particles& stars = lion.Add<Particles>();
    Spray()
    {
        stars.sprites = {MakeSprite("star", Pixels(8, 8))};
        // Both ends are 1, so a particle is gone after one second; the 1.1 s waits below rely on
        // it.
        stars.life = {1, 1};
    }
    size_t Seen() { return Counter::Count(stars); }
};

TEST_CASE("a burst comes at once, lives its time, and comes again when its object shows again")
{
    Spray play;
    play.stars.burst = 12;
    play.Frames(2);
    CHECK(play.Seen() == 12);
    CHECK(play.stars.IsAlive());
    play.world.Play(1.1f);
    CHECK(play.Seen() == 0);
    CHECK(!play.stars.IsAlive());

    play.lion.Hide();
    play.lion.Show();
    play.Frames(2);
    CHECK(play.Seen() == 12);
    play.stars.Clear();
    CHECK(play.Seen() == 0);
}

TEST_CASE("a fountain runs until it is stopped, at any speed of the frames")
{
    Spray play;
    play.stars.rate = 20;
    play.world.Play(3);
    CHECK(play.Seen() == doctest::Approx(20).epsilon(0.06));
    // 20 a second for 0.3 s makes 6 a frame. Were these born together at the end of the frame,
    // four lots would be alive, 24 in all, and the tolerance lets through 19 to 21. So births must
    // be spread over the frame.
    for (int i = 0; i < 10; ++i) play.world.Frame(0.3f);
    CHECK(play.Seen() == doctest::Approx(20).epsilon(0.06));

    play.stars.emits = false;
    play.world.Play(1.1f);
    CHECK(play.Seen() == 0);
    play.stars.Emit(10);
    CHECK(play.Seen() == 10);
    play.stars.emits = true;
    play.Frames(2);
    CHECK(play.Seen() == 10);                       // what did not come while it was off does not come now
    play.stars.Stop();
    play.world.Play(1.1f);
    CHECK(!play.stars.IsAlive());
}

TEST_CASE("a pool gives the same thing again once it has come back")
{
    Play play;
    auto& pool = play.scene.Add<Pool>();
    pool.folder = "UI";
    auto first = pool.Spawn("Juice", &play.lion);
    CHECK(first->IsActive());
    CHECK(first->Parent() == &play.lion);
    CHECK(!(pool.Spawn("Juice") == first));

    pool.Despawn(first, 0.5f);
    play.world.Play(0.4f);
    CHECK(first->IsActive());
    play.world.Play(0.2f);
    CHECK(!first->IsShown());
    CHECK(first->Parent() == &play.scene);
    CHECK(pool.Spawn("Juice", &play.lion) == first);

    play.lion.DestroyNow();                         // whoever had it took it along
    // The pool must not hand out the destroyed thing, and must bear having it given back.
    CHECK(pool.Spawn("Juice")->IsActive());
    pool.Despawn(first);
}
