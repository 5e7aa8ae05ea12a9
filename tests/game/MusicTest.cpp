#include "kit/files/pack.h"
#include "kit/sound/decoder.h"
#include "kit/sound/mixer.h"
#include <cmath>
#include <doctest/doctest.h>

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
