#include "kit/sound/decoder.h"
#include "kit/sound/mixer.h"
#include <algorithm>
#include <mutex>
#include <opusfile.h>
#include <thread>
#include <utility>

namespace {

/// A sound that becomes values bit by bit, two a pair.
class Stream {
public:
    explicit Stream(std::string_view bytes)
        : file(op_open_memory(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), nullptr), op_free) {}

    /// How many pairs there were; none at the end.
    int Read(std::int16_t* pairs, int count)
    {
        int read = 0;
        do read = file ? op_read_stereo(file.get(), pairs, count * 2) : OP_EBADHEADER;
        while (read == OP_HOLE && (isDamaged = true));
        isDamaged |= read < 0;
        return std::max(read, 0);
    }

    bool GoTo(double seconds) { return file && op_pcm_seek(file.get(), ogg_int64_t(seconds * Mixer::rate)) == 0; }

    bool isDamaged = false;                         // what was read was not all there should be

private:
    std::unique_ptr<OggOpusFile, decltype(&op_free)> file;
};

struct Job {
    std::shared_ptr<Voice> voice;
    std::shared_ptr<const Recording> recording;
    double from = 0;
    std::unique_ptr<Stream> stream;

    void Fill()
    {
        if (!stream) {
            stream = std::make_unique<Stream>(recording->bytes);
            if (from > 0) stream->GoTo(from);
        }
        std::int16_t pairs[2 * 1024];
        bool isNew = false;                         // begun anew just now: an empty sound must not go round for ever
        while (auto room = std::min<size_t>(voice->Room(), 1024)) {
            if (voice->hasAll && !voice->loops) return;
            int count = stream->Read(pairs, int(room));
            if (std::exchange(stream->isDamaged, false)) voice->isDamaged = true;
            if (count) {
                voice->Write(pairs, size_t(count));
                isNew = false;
                continue;
            }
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

bool IsSound(std::string_view bytes) { return bytes.starts_with("OggS") && bytes.substr(0, 64).find("OpusHead") != std::string_view::npos; }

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
    auto voice = std::make_shared<Voice>(fromSeconds > 0);
    voice->loops = loops;
    {
        std::lock_guard lock(door);
        newcomers.push_back({voice, std::move(recording), fromSeconds, {}});
    }
    Wake();
    return voice;
}
