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
constexpr float longestWhole = 15;                  // seconds of a clip that is decoded at once
constexpr size_t streamed = 4 * rate;               // pairs that lie ready of a longer one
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

bool IsOpus(const Recording& recording) { return recording.bytes.substr(0, 64).find("OpusHead") != std::string_view::npos; }

/// A long clip, decoded as it is heard.
struct Stream {
    std::shared_ptr<Voice> voice;
    std::shared_ptr<OggOpusFile> opus;              // one of the two
    std::shared_ptr<stb_vorbis> vorbis;
    size_t place = 0, length = 0;                   // in the clip, in its own pairs
    int own = rate;                                 // of them a second

    /// None when it is damaged.
    static std::optional<Stream> Open(const std::shared_ptr<Voice>& voice)
    {
        auto& recording = *voice->recording;
        auto* bytes = reinterpret_cast<const unsigned char*>(recording.bytes.data());
        Stream stream{voice};
        int error = 0;
        if (IsOpus(recording)) stream.opus = {op_open_memory(bytes, recording.bytes.size(), &error), op_free};
        else stream.vorbis = {stb_vorbis_open_memory(bytes, int(recording.bytes.size()), &error, nullptr), stb_vorbis_close};
        if (!stream.opus && !stream.vorbis) return std::nullopt;
        if (stream.vorbis) stream.own = int(stb_vorbis_get_info(stream.vorbis.get()).sample_rate);
        stream.length = size_t(recording.seconds * float(stream.own) + 0.5f);
        return stream;
    }
    bool Seek(size_t to)
    {
        bool done = opus ? op_pcm_seek(opus.get(), ogg_int64_t(to)) == 0 : stb_vorbis_seek(vorbis.get(), unsigned(to)) != 0;
        if (done) place = to;
        return done;
    }
    int Read(std::int16_t* out, size_t pairs)
    {
        pairs = std::min(pairs, length - std::min(place, length));
        if (pairs == 0) return 0;
        return opus ? op_read_stereo(opus.get(), out, int(pairs * 2)) : stb_vorbis_get_samples_short_interleaved(vorbis.get(), 2, out, int(pairs * 2));
    }

    /// False when nothing more will come.
    bool Fill()
    {
        auto& out = *voice->samples;
        while (!voice->stopped && out.ready + rate / 10 < out.heard + streamed) {
            std::int16_t chunk[2 * rate / 10];
            int got = Read(chunk, std::size(chunk) / 2);
            if (got <= 0) {
                if (!voice->loops || place == 0 || !Seek(0)) return out.length = out.ready.load(), false;
                continue;
            }
            for (size_t i = 0, at = out.ready; i < size_t(got); ++i, ++at)
                for (size_t c = 0; c < 2; ++c) out.data[at % streamed * 2 + c] = chunk[i * 2 + c];
            out.ready += size_t(got), place += size_t(got);
        }
        return !voice->stopped;
    }
};

class Decoder {
public:
    ~Decoder() { End(); }

    /// The voice hears a long clip from there on, and counts from there. False when it has to be decoded whole.
    bool BeginStream(const std::shared_ptr<Voice>& voice, double from)
    {
        auto stream = voice->recording->seconds > longestWhole ? Stream::Open(voice) : std::nullopt;
        if (!stream || (from > 0 && !stream->Seek(size_t(from * stream->own)))) return false;
        auto samples = voice->samples = std::make_shared<Samples>();
        samples->isStream = true, samples->length = std::numeric_limits<size_t>::max() / 2;
        samples->data.resize(streamed * 2), samples->pace = float(stream->own) / rate;
        std::lock_guard lock(door);
        arriving.push_back(*stream);
        Wake();
        return true;
    }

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
        Wake();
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
        ends = false, jobs.clear(), known.clear(), arriving.clear(), streams.clear();
    }

private:
    void Wake()
    {
        if (!worker.joinable()) worker = std::thread([this] { Work(); });
        knock.notify_one();
    }

    void Work()
    {
        for (std::unique_lock lock(door); !ends;) {
            streams.insert(streams.end(), arriving.begin(), arriving.end());
            arriving.clear();
            if (jobs.empty()) {
                lock.unlock();
                std::erase_if(streams, [](Stream& stream) { return !stream.Fill(); });
                lock.lock();
                if (!jobs.empty() || !arriving.empty() || ends) continue;
                if (streams.empty()) knock.wait(lock);
                else knock.wait_for(lock, std::chrono::milliseconds(500));
                continue;
            }
            auto [recording, samples] = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            if (IsOpus(*recording)) DecodeOpus(*recording, *samples);
            else DecodeVorbis(*recording, *samples);
            lock.lock();
        }
    }

    std::vector<std::pair<const Recording*, std::weak_ptr<Samples>>> known;
    std::deque<std::pair<std::shared_ptr<const Recording>, std::shared_ptr<Samples>>> jobs;
    std::vector<Stream> arriving, streams;          // the latter are the worker's own
    std::thread worker;
    std::mutex door;
    std::condition_variable knock;
    bool ends = false;
} decoder;

void Add(Voice& voice, float* out, int pairs)
{
    auto& samples = *voice.samples;
    float aim = voice.paused ? 0 : float(voice.loudness), speed = voice.speed * samples.pace;
    for (int i = 0; i < pairs && !voice.stopped; ++i) {
        voice.now += (aim - voice.now) * 0.002f;    // a few thousandths of a second: no click
        if (voice.paused && voice.now < 1e-4f) break;
        auto at = size_t(voice.place);
        if (at + 1 >= samples.length) {
            if (!voice.loops || samples.isStream || samples.length < 2) { voice.stopped = true; return; }
            voice.place = std::max(0.0, voice.place - double(samples.length));
            at = size_t(voice.place);
        }
        if (at + 1 >= samples.ready) break;         // not decoded yet: it waits
        float part = float(voice.place - double(at));
        size_t here = samples.isStream ? at % streamed : at, next = samples.isStream ? (at + 1) % streamed : at + 1;
        for (size_t c = 0; c < 2; ++c) {
            float a = samples.data[here * 2 + c], b = samples.data[next * 2 + c];
            out[i * 2 + int(c)] += (a + (b - a) * part) * voice.now / 32768;
        }
        voice.place += speed;
    }
    samples.heard = size_t(voice.place);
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
    voice->loudness = voice->now = loudness;
    voice->speed = speed, voice->loops = loops;
    if (!decoder.BeginStream(voice, fromSeconds)) voice->samples = decoder.Begin(recording), voice->place = fromSeconds * rate;
    std::vector<std::shared_ptr<Voice>> gone;       // freed outside the lock
    std::lock_guard lock(gate);
    for (auto& v : voices)
        if (v->stopped) gone.push_back(std::move(v));
    std::erase(voices, nullptr);
    voices.push_back(voice);
    return voice;
}
