#include "kit/sound/mixer.h"
#include "kit/log.h"
#include <SDL2/SDL.h>
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <opusfile.h>
#include <stb/stb_vorbis.h>
#include <thread>

namespace {

constexpr int rate = 48000;
SDL_AudioDeviceID device = 0;
std::mutex gate;                                    // held for a moment only, by both sides
std::vector<std::shared_ptr<Voice>> voices;

// ---- decoding goes on beside the game

void DecodeOpus(const Recording& recording, Samples& out)
{
    int error = 0;
    auto* file = op_open_memory(reinterpret_cast<const unsigned char*>(recording.bytes.data()), recording.bytes.size(), &error);
    if (!file) return Log::Fail("the sound " + recording.name + " is damaged");
    for (size_t at = 0; at < out.length;) {
        int got = op_read_stereo(file, &out.data[at * 2], int(std::min<size_t>((out.length - at) * 2, 11520)));
        if (got <= 0) break;
        out.ready = at += size_t(got);
    }
    op_free(file);
}

/// Another rate is brought to ours on the way, by the line between two values.
void DecodeVorbis(const Recording& recording, Samples& out)
{
    int error = 0;
    auto* file = stb_vorbis_open_memory(reinterpret_cast<const unsigned char*>(recording.bytes.data()), int(recording.bytes.size()), &error, nullptr);
    if (!file) return Log::Fail("the sound " + recording.name + " is damaged");
    double step = double(stb_vorbis_get_info(file).sample_rate) / rate;
    std::vector<std::int16_t> chunk(2 * 4096), held;
    size_t passed = 0;                              // pairs that were let go of
    for (size_t at = 0; at < out.length;) {
        int got = stb_vorbis_get_samples_short_interleaved(file, 2, chunk.data(), int(chunk.size()));
        held.insert(held.end(), chunk.begin(), chunk.begin() + got * 2);
        if (held.empty()) break;
        size_t last = passed + held.size() / 2;
        for (; at < out.length; ++at) {
            double from = double(at) * step;
            auto i = size_t(from);
            if (i + 1 >= last && got > 0) break;
            float part = float(from - double(i));
            for (size_t c = 0; c < 2; ++c) {
                auto value = [&](size_t n) { return float(held[(std::min(n, last - 1) - passed) * 2 + c]); };
                out.data[at * 2 + c] = std::int16_t(value(i) + (value(i + 1) - value(i)) * part);
            }
        }
        out.ready = at;
        size_t needed = std::min(size_t(double(at) * step), last);
        if (needed > passed + 1) held.erase(held.begin(), held.begin() + long((needed - 1 - passed) * 2)), passed = needed - 1;
        if (got <= 0) break;
    }
    stb_vorbis_close(file);
}

class Decoder {
public:
    ~Decoder() { End(); }

    std::shared_ptr<Samples> Begin(const std::shared_ptr<const Recording>& recording)
    {
        std::erase_if(known, [](auto& k) { return k.second.expired(); });
        for (auto& [key, samples] : known)
            if (key == recording.get())
                if (auto kept = samples.lock()) return kept;
        auto samples = std::make_shared<Samples>();
        samples->length = size_t(recording->seconds * rate + 0.5);
        samples->data.resize(samples->length * 2);
        known.push_back({recording.get(), samples});
        std::lock_guard lock(door);
        jobs.push_back({recording, samples});
        if (!worker.joinable()) worker = std::thread([this] { Work(); });
        knock.notify_one();
        return samples;
    }

    void End()
    {
        {
            std::lock_guard lock(door);
            ends = true;
            knock.notify_one();
        }
        if (worker.joinable()) worker.join();
        ends = false, jobs.clear(), known.clear();
    }

private:
    void Work()
    {
        for (std::unique_lock lock(door); !ends;) {
            if (jobs.empty()) {
                knock.wait(lock);
                continue;
            }
            auto [recording, samples] = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            bool opus = recording->bytes.substr(0, 64).find("OpusHead") != std::string_view::npos;
            if (opus) DecodeOpus(*recording, *samples);
            else DecodeVorbis(*recording, *samples);
            lock.lock();
        }
    }

    std::vector<std::pair<const Recording*, std::weak_ptr<Samples>>> known;
    std::deque<std::pair<std::shared_ptr<const Recording>, std::shared_ptr<Samples>>> jobs;
    std::thread worker;
    std::mutex door;
    std::condition_variable knock;
    bool ends = false;
} decoder;

void Add(Voice& voice, float* out, int pairs)
{
    auto& samples = *voice.samples;
    float aim = voice.paused ? 0 : float(voice.loudness), speed = voice.speed;
    for (int i = 0; i < pairs && !voice.stopped; ++i) {
        voice.now += (aim - voice.now) * 0.002f;    // a few thousandths of a second: no click
        if (voice.paused && voice.now < 1e-4f) return;
        auto at = size_t(voice.place);
        if (at + 1 >= samples.length) {
            if (!voice.loops || samples.length < 2) { voice.stopped = true; return; }
            voice.place = std::max(0.0, voice.place - double(samples.length));
            at = size_t(voice.place);
        }
        if (at + 1 >= samples.ready) return;        // not decoded yet: it waits
        float part = float(voice.place - double(at));
        for (size_t c = 0; c < 2; ++c) {
            float a = samples.data[at * 2 + c], b = samples.data[at * 2 + 2 + c];
            out[i * 2 + int(c)] += (a + (b - a) * part) * voice.now / 32768;
        }
        voice.place += speed;
    }
}

}

void Mixer::Mix(float* out, int pairs)
{
    std::fill(out, out + pairs * 2, 0.0f);
    std::lock_guard lock(gate);
    for (auto& voice : voices) Add(*voice, out, pairs);
    for (int i = 0; i < pairs * 2; ++i) out[i] = std::clamp(out[i], -1.0f, 1.0f);
}

bool Mixer::Open()
{
    if (device) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    SDL_AudioSpec wanted{};
    wanted.freq = rate, wanted.format = AUDIO_F32SYS, wanted.channels = 2, wanted.samples = 1024;
    wanted.callback = [](void*, Uint8* out, int bytes) { Mix(reinterpret_cast<float*>(out), bytes / 8); };
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) SDL_PauseAudioDevice(device, 0);
    return device != 0;
}

void Mixer::Close()
{
    if (device) SDL_CloseAudioDevice(std::exchange(device, 0));
    decoder.End();
    std::lock_guard lock(gate);
    voices.clear();
}

bool Mixer::IsOpen() { return device != 0; }

std::shared_ptr<Voice> Mixer::Start(std::shared_ptr<const Recording> recording, double fromSeconds, float loudness, float speed, bool loops)
{
    auto voice = std::make_shared<Voice>();
    voice->recording = recording;
    voice->samples = decoder.Begin(recording);
    voice->loudness = voice->now = loudness;
    voice->speed = speed, voice->loops = loops;
    voice->place = fromSeconds * rate;
    std::vector<std::shared_ptr<Voice>> gone;       // freed outside the lock
    std::lock_guard lock(gate);
    for (auto& v : voices)
        if (v->stopped) gone.push_back(std::move(v));
    std::erase(voices, nullptr);
    voices.push_back(voice);
    return voice;
}
