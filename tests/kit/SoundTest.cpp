#include "Actor.h"
#include "kit/sound/sound.h"

static std::string Heard()
{
    std::string all;
    for (auto& h : std::exchange(Sounds::heard, {})) all += (all.empty() ? "" : ", ") + h.clip;
    return all;
}

struct Sounding {
    Play play;
    SoundSource& source = play.lion.Add<SoundSource>();
    Clip song{"song", 2, {}}, pop{"pop", 0.5f, {}};
    Sounding() { Heard(); }
};

TEST_CASE("a clip lasts as long as it says, and loops until it is stopped")
{
    Sounding s;
    s.source.clip = s.song;
    s.source.Play();
    s.play.world.Play(1.9f);
    CHECK(s.source.IsPlaying());
    CHECK(s.source.Place() == doctest::Approx(1.9).epsilon(0.02));
    s.play.world.Play(0.2f);
    CHECK(!s.source.IsPlaying());

    s.source.loop = true;
    s.source.Play();
    s.play.world.Play(5);
    CHECK(s.source.IsPlaying());
    CHECK(s.source.Place() == doctest::Approx(1).epsilon(0.05));
    s.source.Pause();
    s.play.world.Play(5);
    s.source.Pause(false);
    CHECK(s.source.Place() == doctest::Approx(1).epsilon(0.05));
    CHECK(Heard() == "song, song");
}

TEST_CASE("hiding a source silences all of it")
{
    Sounding s;
    s.source.clip = s.song;
    s.source.Play();
    s.source.PlayOnce(s.pop);
    s.play.lion.Hide();
    s.play.lion.Show();
    CHECK(!s.source.IsPlaying());
    s.play.lion.Hide();
    s.source.PlayOnce(s.pop);
    CHECK(Heard() == "song, pop");
}
