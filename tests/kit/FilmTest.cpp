#include "Actor.h"
#include "OwnData.h"
#include "kit/draw/painter.h"
#include "kit/draw/texture.h"
#include "kit/files/files.h"
#include "kit/sound/mixer.h"
#include "kit/video/film.h"

/// Half a second each of red, green and blue.
struct Cinema {
    Play play;
    World& world = play.world;
    Film& film = play.lion.Add<Film>();
    std::string heard;
    // The listeners write into heard through this, so a Cinema must stay where it was made. Being
    // declared last, the subscriptions are dropped before the string and the film.
    std::vector<Subscription> ears{film.Prepared.Subscribe([this] { heard += "prepared "; }), film.Finished.Subscribe([this] {
        heard += "finished ";
    }),
                                   film.Failed.Subscribe([this](std::string) { heard += "failed "; })};
    Cinema(const char* name = "colours") { film.film = name, play.lion.size = {100, 100}; }

    /// The colour in the middle of what is drawn.
    std::string Sees()
    {
        struct Look : Painter {
            // This stays when Paint draws no mesh at all, which is how a film without a picture
            // shows.
            std::string color = "nothing";
            void Mesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> corners, std::span<const std::uint16_t>,
                const Material*) override
            {
                // The actor is 100 wide, and a 16:9 picture fitted to that width is 100 * 9 / 16 =
                // 56.25 high.
                CHECK(corners[2].place.y - corners[0].place.y == doctest::Approx(56.25));
                auto pixels = texture->Read();
                auto* middle = pixels.At(32, 18);
                color = middle[0] > 200 ? "red" : middle[1] > 200 ? "green" : middle[2] > 200 ? "blue" : "another";
            }
        } look;
        film.Paint(look);
        return look.color;
    }
};

TEST_CASE("a film shows each picture at its time")
{
    Cinema c;
    CHECK(c.Sees() == "nothing");
    c.film.Play();
    // Each colour lasts half a second, so the checks fall in the middle of one: 0.25 is red, 0.75
    // green, 1.25 blue.
    c.world.Play(0.25f);
    CHECK(c.Sees() == "red");
    CHECK(c.film.Length() == doctest::Approx(1.5).epsilon(0.02));
    c.world.Play(0.5f);
    CHECK(c.Sees() == "green");
    c.film.Pause();
    // Five seconds would pass the end of the film, but while it pauses its place stays at 0.75.
    c.world.Play(5);
    CHECK(c.Sees() == "green");
    CHECK(c.film.Place() == doctest::Approx(0.75).epsilon(0.05));
    c.film.Play();
    c.world.Play(0.5f);
    CHECK(c.Sees() == "blue");
    CHECK(c.heard == "prepared ");
    c.world.Play(1);
    CHECK(!c.film.IsPlaying());
    // The last picture stays after the end. Playing again begins at the start and tells of
    // "prepared" once more.
    CHECK(c.Sees() == "blue");

    c.film.Play();
    c.world.Play(0.25f);
    CHECK(c.Sees() == "red");
    CHECK(c.heard == "prepared finished prepared ");
    c.play.lion.Hide();
    // Hiding ends the playing, and showing the actor does not take it up again.
    c.play.lion.Show();
    CHECK(!c.film.IsPlaying());
}

TEST_CASE("a film that is missing or damaged says so once")
{
    OwnData data;
    auto whole = ReadFile(TEST_FILES "/templates/colours.webm").value();
    struct { std::string name, bytes, sees, heard; } cases[] = {
        {"missing", "", "nothing", "failed "},
        {"a text", "These are no pictures.", "nothing", "failed "},
        {"torn", whole.substr(0, whole.size() * 3 / 4), "another", "prepared failed "}};
    for (auto& [name, bytes, sees, heard] : cases) {
        INFO(name);
        auto path = data.folder + "/" + name;
        // The missing film has no bytes, so no file is written for it.
        if (!bytes.empty()) (void)WriteFile(path, bytes);
        Cinema c(path.c_str());
        c.film.Play();
        c.world.Play(3);
        CHECK(c.heard == heard);
        // Only whether there is a picture is compared, not its colour: where a torn film breaks
        // off is left open.
        CHECK((c.Sees() == "nothing") == (sees == "nothing"));
        CHECK(Errors().starts_with("the film " + path + " cannot be played"));
    }
}

TEST_CASE("the sound of a film belongs to its pictures")
{
    Mixer::Open(Mixer::For::Asking);
    {
        // The inner block ends the film before the Mixer is closed.
        Cinema c;
        c.film.Play();
        float pairs[1600];
        auto loudness = [&] {
            c.world.Frame();
            Mixer::Mix(pairs, 800);
            // The element with the greatest absolute value comes back with its sign, so abs is
            // needed again: of 0.1 and -0.4 the result is 0.4.
            return std::abs(*std::ranges::max_element(pairs, {}, [](float value) { return std::abs(value); }));
        };
        auto isHeard = [&] {                        // it is read beside the game, and the machine may be busy
            for (double end = Clock::RealNow() + 10; Clock::RealNow() < end;)
                if (loudness() > 0.1f) return true;
            return false;
        };
        auto isSilent = [&] {
            // A hundred blocks may still carry sound from before the pause. The 500 after them
            // must be exactly zero.
            for (int i = 0; i < 100; ++i) loudness();                       // what was under way
            for (int i = 0; i < 500; ++i)
                if (loudness() > 0) return false;
            return true;
        };
        CHECK(isHeard());
        c.film.Pause();
        CHECK(isSilent());
        c.film.Play();
        CHECK(isHeard());
        float place = c.film.Place();               // the pictures catch up with the sound, however far it has run ahead
        // Frame(0) gives the world no time, so the film moves on only with the sound that is
        // mixed. The bound on tries turns a film that stands still into a failed check, not an
        // endless loop.
        for (int tries = 0; c.film.Place() < place + 0.15f && tries < 100000; ++tries) Mixer::Mix(pairs, 800), c.world.Frame(0);
        CHECK(c.film.Place() >= place + 0.15f);
        c.film.Stop();
        CHECK(isSilent());
    }
    Mixer::Close();
}
