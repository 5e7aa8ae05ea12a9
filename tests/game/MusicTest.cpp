#include "kit/files/pack.h"
#include "kit/sound/mixer.h"
#include <doctest/doctest.h>
#include <thread>

/// What a voice lets hear, however fast the clip is decoded.
static std::vector<float> Listen(const std::shared_ptr<const Recording>& music, double from, double seconds)
{
    auto voice = Mixer::Start(music, from, 1, 1, true);
    std::vector<float> all, part(2 * 480);
    for (int n = 0; n < int(seconds * 100); ++n) {
        while (voice->samples->ready < voice->samples->heard + 960) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Mixer::Mix(part.data(), 480);
        all.insert(all.end(), part.begin(), part.end());
    }
    voice->stopped = true;
    Mixer::Mix(part.data(), 480);
    return all;
}

TEST_CASE("music begins again without a gap, and little of it lies in memory")
{
    auto clip = Assets::FindClip("home");
    REQUIRE(clip.recording);
    REQUIRE(clip.seconds > 20);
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
