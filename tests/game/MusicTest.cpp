#include "ChildAtHome.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/savedata/AudioManager.h"
#include "kit/files/pack.h"
#include "kit/sound/decoder.h"
#include "kit/sound/mixer.h"
#include <cmath>
#include <set>

static std::vector<float> Listen(const std::shared_ptr<const Recording>& music, double from, double seconds)
{
    auto voice = Decoder::Play(music, from, true);
    Mixer::Add(voice);
    std::vector<float> all(size_t(seconds * 100) * 960);
    for (size_t at = 0; at < all.size(); at += 960) Mixer::Mix(&all[at], 480);
    voice->stopped = true;
    float rest[2 * 4800];
    Mixer::Mix(rest, 4800);
    return all;
}

TEST_CASE("music begins again without a gap")
{
    auto clip = Assets::FindClip("home");
    REQUIRE(clip.recording);
    REQUIRE(clip.seconds > 20);
    CHECK(clip.recording->isMusic);
    Mixer::Open(Mixer::For::Asking);
    auto begin = Listen(clip.recording, 0, 3), end = Listen(clip.recording, clip.seconds - 2, 5);
    double difference = 0, loudness = 0;
    for (size_t from = 48000; from < begin.size(); from += 960) {           // a hundredth of a second
        double first = 0, again = 0;
        for (size_t i = from; i < from + 960; ++i) first += std::abs(begin[i]), again += std::abs(end[2 * 96000 + i]);
        difference += std::abs(first - again), loudness += first;
    }
    CHECK(loudness > 1000);
    CHECK(difference < loudness * 0.02);
    Mixer::Close();
}

namespace {

/// A child who hears which tunes begin, and notices when two play at once.
struct Listener : ChildAtHome {
    /// The tunes that began in these seconds.
    std::string Hears(float seconds)
    {
        std::string tunes;
        for (Sounds::heard.clear(); seconds > 0; seconds -= 0.1f) {
            world->Play(0.1f);
            CHECK(Playing() <= 1);
        }
        for (auto& sound : Sounds::heard)
            if (std::set<std::string>{"home", "play_one", "solved", "rewards"}.contains(sound.clip))
                tunes += (tunes.empty() ? "" : ", ") + sound.clip;
        return tunes;
    }
    static long Playing()
    {
        auto sources = Scene().FindAll<SoundSource>(Among::All);
        return std::count_if(sources.begin(), sources.end(), [](auto& source) {
            return source->IsPlaying() && source->clip.recording && source->clip.recording->isMusic;
        });
    }
    void GoHome() { Do("key Escape"), world->Play(0.5f), Do("key Escape"); }
};

/// A game with a tune of its own.
struct Concert : Component {
    void AtCreation() override { BgmusicChange::Instance->PlayFor(*this, Assets::FindClip("rewards")); }
};

}

TEST_CASE("from home into a game and back, twice: each place has its tune, and the curtain silence")
{
    Listener child;
    CHECK(BgmusicChange::BgSource->clip.name == "home");
    for (int visit = 0; visit < 2; ++visit) {
        for (std::string place : {"play_one", "home"}) {
            CAPTURE(place);
            if (place == "home") child.GoHome();
            else child.Do("tap box3");
            while (!LoadingScreen_CC::IsShowing()) child.world->Play(0.1f);
            CHECK(child.Hears(0.5f) == "");
            for (int tenth = 0; tenth < 20; ++tenth) {
                child.world->Play(0.1f);
                CHECK(child.Playing() == 0);
            }
            CHECK(child.Hears(8) == place);
            CHECK(child.Playing() == 1);
            CHECK(BgmusicChange::BgSource->volume == doctest::Approx(1));
        }
    }
}

TEST_CASE("of many wishes the last one wins, and one that is fulfilled changes nothing")
{
    Listener child;
    auto& music = *BgmusicChange::Instance;
    music.MainMenuMusic();
    CHECK(child.Hears(3) == "");
    music.MainMenuMusic(2.5f);
    child.world->Play(1);
    music.startGamePlayMusic();
    child.world->Play(0.5f);
    music.startGamePlayMusic();
    CHECK(child.Hears(5) == "play_one");
    music.TaskComplete("Common");
    child.world->Play(0.5f);
    music.startGamePlayMusic();                     // it still plays
    CHECK(child.Hears(5) == "");
    CHECK(BgmusicChange::BgSource->volume == doctest::Approx(1));

    music.bgMusicFade(false);
    child.world->Play(2.2f);
    CHECK(child.Playing() == 0);
    music.bgMusicFade(true);
    CHECK(child.Hears(5) == "play_one");
}

TEST_CASE("a game's own tune is the only one until the game ends; the parents' switch silences it too")
{
    Listener child;
    child.Do("tap box3");
    REQUIRE(child.WaitsFor("TouchNumberMode"));
    Scene().FindNamed("TouchNumberMode")->Add<Concert>();
    CHECK(child.Hears(8) == "rewards");
    AudioManager::SetBGMusicStatus(false);
    BgmusicChange::Instance->StartPlayAgain();
    CHECK(child.Hears(2) == "");
    CHECK(child.Playing() == 0);
    AudioManager::SetBGMusicStatus(true);
    CHECK(child.Hears(3) == "rewards");
    child.GoHome();
    CHECK(child.Hears(8) == "home");
}

TEST_CASE("who cheers a child on lets the others finish")
{
    ChildAtHome child;
    auto& voice = *gamePlaySound::Instance;
    Sounds::heard.clear();
    voice.numSound(17), child.world->Play(0.1f);
    voice.MotivationalAudio(), child.world->Play(3);
    auto when = [](const std::string& clip) { return std::ranges::find(Sounds::heard, clip, &Sounds::Heard::clip)->time; };
    CHECK(when("I believe in you") - when("Seventeen") >= gamePlaySound::NumberWord(17).seconds - 0.02f);
}
