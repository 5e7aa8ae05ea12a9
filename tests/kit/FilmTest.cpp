#include "Actor.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/video/film.h"

TEST_CASE("a film shows its pictures in time, sounds, and says when it is over")
{
    Play play;
    Sounds::heard.clear();
    Object& screen = play.scene.AddChild("screen");
    screen.Hide();
    screen.Add<SoundSource>();
    auto& image = screen.Add<Image>();
    auto& film = screen.Add<Film>();
    film.film = TEST_FILES "/kit/counting.webm";            // red, green and blue, a third of a second each
    int ends = 0;
    auto heard = film.Finished.Subscribe([&] { ++ends; });
    screen.Show();
    CHECK(film.Length() == doctest::Approx(1).epsilon(0.05));
    auto shows = [&] {
        auto pixels = image.sprite.picture->texture->Read();
        auto* middle = pixels.At(pixels.width / 2, pixels.height / 2);
        return std::string(middle[0] > 150 ? "red" : middle[1] > 100 ? "green" : middle[2] > 150 ? "blue" : "nothing");
    };
    for (auto colour : {"red", "green", "blue"}) {
        play.world.Play(0.17f);
        CHECK(shows() == colour);
        play.world.Play(0.163f);
    }
    play.world.Play(0.1f);
    CHECK(ends == 1);
    CHECK(Sounds::heard.size() == 1);
    film.Play();
    play.world.Play(0.1f);
    CHECK(shows() == "red");
}

TEST_CASE("a damaged film is none, with one line")
{
    Play play;
    auto& film = play.lion.Add<Film>();
    film.film = TEST_FILES "/kit/poses.txt";
    film.Play();
    CHECK(Errors().find("or it is damaged") != std::string::npos);
    CHECK_FALSE(film.IsPlaying());
}
