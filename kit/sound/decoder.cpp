#include "kit/sound/decoder.h"
#include "kit/sound/mixer.h"
#include <algorithm>
#include <array>
#include <mutex>
#include <numeric>
#include <opusfile.h>
#include <stb/stb_vorbis.h>
#include <thread>

namespace {

/// Packaged bytes that become sound, two values a pair.
struct Stream {
    virtual ~Stream() = default;
    /// How many pairs there were; none at the end.
    virtual int Read(std::int16_t* pairs, int count) = 0;
    virtual bool GoTo(double seconds) = 0;
    virtual bool IsDamaged() const = 0;
};

const unsigned char* Start(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

struct OpusStream : Stream {
    explicit OpusStream(std::string_view bytes) : file(op_open_memory(Start(bytes), bytes.size(), nullptr)) {}
    ~OpusStream() override { op_free(file); }

    int Read(std::int16_t* pairs, int count) override
    {
        if (!file) return 0;
        while ((read = op_read_stereo(file, pairs, count * 2)) == OP_HOLE) {}
        return std::max(read, 0);
    }
    bool GoTo(double seconds) override { return file && op_pcm_seek(file, ogg_int64_t(seconds * 48000)) == 0; }
    bool IsDamaged() const override { return !file || read < 0; }

    OggOpusFile* file;
    int read = 0;
};

/// Whether each page of the file has its checksum. stb_vorbis looks at none, and misuses memory when something is wrong.
bool IsWhole(std::string_view pages)
{
    static constexpr auto sums = [] {
        std::array<std::uint32_t, 256> sums{};
        for (std::uint32_t i = 0; i < 256; ++i) {
            sums[i] = i << 24;
            for (int bit = 0; bit < 8; ++bit) sums[i] = sums[i] << 1 ^ (sums[i] >> 31 ? 0x04c11db7 : 0);
        }
        return sums;
    }();
    constexpr size_t sumAt = 22, head = 27;
    for (size_t length = 0; !pages.empty(); pages.remove_prefix(length)) {
        auto* page = Start(pages);
        if (pages.size() < head || pages.size() < head + page[head - 1]) return false;
        length = std::accumulate(page + head, page + head + page[head - 1], head + page[head - 1]);
        if (pages.size() < length) return false;
        std::uint32_t sum = 0, wanted = 0;
        for (size_t i = 0; i < length; ++i) {
            bool isSum = i >= sumAt && i < sumAt + 4;
            if (isSum) wanted |= std::uint32_t(page[i]) << (i - sumAt) * 8;
            sum = sum << 8 ^ sums[sum >> 24 ^ (isSum ? 0 : page[i])];
        }
        if (sum != wanted) return false;
    }
    return true;
}

struct VorbisStream : Stream {
    explicit VorbisStream(std::string_view bytes)
    {
        if (!IsWhole(bytes)) return;
        stb_vorbis_alloc all{memory.get(), most};
        file = stb_vorbis_open_memory(Start(bytes), int(bytes.size()), &error, &all);
        if (file) rate = stb_vorbis_get_info(file).sample_rate;
    }
    ~VorbisStream() override { if (file) stb_vorbis_close(file); }

    int Read(std::int16_t* pairs, int count) override
    {
        return file ? stb_vorbis_get_samples_short_interleaved(file, 2, pairs, count * 2) : 0;
    }
    bool GoTo(double seconds) override
    {
        if (!file) return false;
        return seconds == 0 ? stb_vorbis_seek_start(file) : stb_vorbis_seek(file, unsigned(seconds * rate));
    }
    bool IsDamaged() const override { return !file; }

    static constexpr int most = 1 << 20;            // five times what a sound takes; a forged one must not get more
    std::unique_ptr<char[]> memory{new char[most]};
    stb_vorbis* file = nullptr;
    int error = 0;
    unsigned rate = 0;
};

bool IsOpus(std::string_view bytes) { return bytes.substr(0, 64).find("OpusHead") != std::string_view::npos; }
bool IsVorbis(std::string_view bytes) { return bytes.size() > 64 && bytes.substr(0, 40).find("\1vorbis") != std::string_view::npos; }

/// The rate at which a sound was kept. That of Opus is always the same.
int RateOf(std::string_view bytes)
{
    if (!IsVorbis(bytes)) return Mixer::rate;
    auto head = bytes.substr(bytes.find("\1vorbis") + 12, 4);
    int rate = 0;
    for (size_t i = head.size(); i-- > 0;) rate = rate << 8 | static_cast<unsigned char>(head[i]);
    return std::clamp(rate, 8000, 192000);
}

struct Job {
    std::shared_ptr<Voice> voice;
    std::shared_ptr<const Recording> recording;
    double from = 0;
    std::unique_ptr<Stream> stream;

    void Open()
    {
        if (IsOpus(recording->bytes)) stream = std::make_unique<OpusStream>(recording->bytes);
        else stream = std::make_unique<VorbisStream>(recording->bytes);
        if (from > 0) stream->GoTo(from);
    }

    void Fill()
    {
        if (!stream) Open();
        std::int16_t pairs[2 * 1024];
        bool isNew = false;                         // begun anew just now: an empty sound must not go round for ever
        while (auto room = std::min<size_t>(voice->Room(), 1024)) {
            if (voice->hasAll && !voice->loops) return;
            if (int count = stream->Read(pairs, int(room))) {
                voice->Write(pairs, size_t(count));
                isNew = false;
                continue;
            }
            voice->isDamaged = voice->isDamaged || stream->IsDamaged();
            voice->hasAll = !voice->loops || isNew || !stream->GoTo(0);
            if (voice->hasAll) return;
            isNew = true;
        }
    }
};

std::mutex door;                                    // between the game and the decoder; the sound card never waits there
std::vector<Job> newcomers;
std::vector<Job> jobs;                              // of the decoder alone
std::thread worker;
std::atomic<int> calls = 0;
std::atomic<bool> ends = false;

void FillAll()
{
    {
        std::lock_guard lock(door);
        std::move(newcomers.begin(), newcomers.end(), std::back_inserter(jobs));
        newcomers.clear();
    }
    std::erase_if(jobs, [](auto& job) { return job.voice->isOver.load(); });
    for (auto& job : jobs) job.Fill();
}

}

bool IsSound(std::string_view bytes) { return bytes.starts_with("OggS") && (IsOpus(bytes) || IsVorbis(bytes)); }

void Decoder::Begin()
{
    ends = false;
    worker = std::thread([] {
        while (!ends) {
            int call = calls;
            FillAll();
            calls.wait(call);
        }
    });
}

void Decoder::End()
{
    ends = true;
    Wake();
    if (worker.joinable()) worker.join();
    newcomers.clear(), jobs.clear();
}

void Decoder::Wake()
{
    if (!worker.joinable()) return FillAll();
    ++calls;
    calls.notify_one();
}

std::shared_ptr<Voice> Decoder::Play(std::shared_ptr<const Recording> recording, double fromSeconds, bool loops)
{
    auto voice = std::make_shared<Voice>(RateOf(recording->bytes), fromSeconds > 0);
    voice->loops = loops;
    {
        std::lock_guard lock(door);
        newcomers.push_back({voice, std::move(recording), fromSeconds, {}});
    }
    Wake();
    return voice;
}
