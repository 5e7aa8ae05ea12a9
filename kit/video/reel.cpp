#include "kit/video/reel.h"
#include "kit/sound/mixer.h"
#include <algorithm>
#include <libyuv.h>
#include <opus.h>
#include <stdexcept>
#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>
#include <webm/callback.h>
#include <webm/file_reader.h>
#include <webm/webm_parser.h>

/// Damaged files may ask for nothing, which the library's own reader takes for a programmer's mistake and ends the program.
struct Patient : webm::FileReader {
    using FileReader::FileReader;
    webm::Status Read(size_t wanted, std::uint8_t* bytes, std::uint64_t* count) override
    {
        return wanted ? FileReader::Read(wanted, bytes, count) : (*count = 0, webm::Status(webm::Status::kOkCompleted));
    }
    webm::Status Skip(std::uint64_t wanted, std::uint64_t* count) override
    {
        return wanted ? FileReader::Skip(wanted, count) : (*count = 0, webm::Status(webm::Status::kOkCompleted));
    }
};

/// Hears of each part of the file in its order.
class Reel::Reader : public webm::Callback {
public:
    explicit Reader(Reel& reel) : reel(reel) {}
    ~Reader() override
    {
        if (video.iface) vpx_codec_destroy(&video);
        if (sound) opus_decoder_destroy(sound);
    }

    bool HasVideo() const { return video.iface; }

    /// Of the pictures few are decoded before their time. But the file is read so many seconds ahead, lest the sound wait for them.
    bool ShowFrames(double ahead)
    {
        using namespace std::chrono_literals;
        while (!packets.empty()) {
            bool isFarAhead = time - packets.front().time >= ahead;
            if (reel.HasRoom(isFarAhead ? 20ms : 0ms)) {
                if (!Show(packets.front())) return false;
                packets.pop_front();
            }
            else if (isFarAhead && reel.voice) Hand();
            else if (!isFarAhead) break;
        }
        return true;
    }

    /// The last sounds wait for room like all others.
    void Finish()
    {
        if (!reel.voice) return;
        for (Hand(); !waiting.empty(); Hand()) {
            std::unique_lock lock(reel.door);
            if (reel.isClosed) return;
            reel.moved.wait_for(lock, std::chrono::milliseconds(20));
        }
        reel.voice->hasAll = true;
    }

private:
    webm::Status OnInfo(const webm::ElementMetadata&, const webm::Info& info) override
    {
        unit = double(info.timecode_scale.value()) / 1e9;
        std::lock_guard lock(reel.door);
        reel.length = info.duration.value() * unit;
        return ok;
    }

    webm::Status OnTrackEntry(const webm::ElementMetadata&, const webm::TrackEntry& track) override
    {
        auto& codec = track.codec_id.value();
        auto number = track.track_number.value();
        if (!HasVideo() && (codec == "V_VP8" || codec == "V_VP9")) {
            vpx_codec_dec_cfg_t wish{2, 0, 0};      // threads
            vpx_codec_dec_init(&video, codec == "V_VP8" ? vpx_codec_vp8_dx() : vpx_codec_vp9_dx(), &wish, 0);
            videoTrack = number;
        }
        if (reel.voice && !sound && codec == "A_OPUS") {
            sound = opus_decoder_create(Mixer::rate, 2, nullptr);
            soundTrack = number;
            if (auto& head = track.codec_private.value(); head.size() >= 12) skipped = head[10] | head[11] << 8;
        }
        return ok;
    }

    webm::Status OnClusterBegin(const webm::ElementMetadata&, const webm::Cluster& cluster, webm::Action* action) override
    {
        if (!HasVideo()) throw std::runtime_error("it has no pictures in VP8 or VP9");
        clusterTime = double(cluster.timecode.value());
        *action = webm::Action::kRead;
        return ok;
    }

    webm::Status OnSimpleBlockBegin(const webm::ElementMetadata&, const webm::SimpleBlock& block,
        webm::Action* action) override { return Begin(block, action); }
    webm::Status OnBlockBegin(const webm::ElementMetadata&, const webm::Block& block, webm::Action* action) override { return Begin(block, action); }

    webm::Status Begin(const webm::Block& block, webm::Action* action)
    {
        track = block.track_number;
        time = (clusterTime + block.timecode) * unit;
        *action = track == videoTrack || (sound && track == soundTrack) ? webm::Action::kRead : webm::Action::kSkip;
        return ok;
    }

    webm::Status OnFrame(const webm::FrameMetadata&, webm::Reader* reader, std::uint64_t* rest) override
    {
        for (frame.clear(); *rest > 0;) {           // a damaged size must not ask for more memory than there is film
            size_t at = frame.size();
            frame.resize(at + std::min<std::uint64_t>(*rest, 1 << 16));
            std::uint64_t count = 0;
            auto status = reader->Read(frame.size() - at, &frame[at], &count);
            frame.resize(at + count), *rest -= count;
            if (!status.ok()) return status;
        }
        if (reel.voice) Hand();
        if (track != videoTrack) return HearFrame(), ok;
        packets.push_back({time, std::move(frame)});
        return ShowFrames(0.5) ? ok : webm::Status(webm::Status::kWouldBlock);
    }

    struct Packet { double time; std::vector<std::uint8_t> bytes; };

    bool Show(const Packet& packet)
    {
        vpx_codec_decode(&video, packet.bytes.data(), unsigned(packet.bytes.size()), nullptr, 0);
        vpx_codec_iter_t next = nullptr;
        while (auto* image = vpx_codec_get_frame(&video, &next)) {
            if (image->fmt != VPX_IMG_FMT_I420) throw std::runtime_error("its colours are of another kind than 4:2:0 with 8 bits");
            int width = int(image->d_w), height = int(image->d_h);
            auto picture = reel.Spare();
            if (picture.width != width || picture.height != height) picture = Pixels(width, height);
            auto convert = image->cs == VPX_CS_BT_709 ? libyuv::H420ToABGR : libyuv::I420ToABGR;
            auto [y, u, v] = std::tuple(image->planes[0], image->planes[1], image->planes[2]);
            auto* steps = image->stride;
            convert(y, steps[0], u, steps[1], v, steps[2], picture.rgba.data(), width * 4, width, -height);     // from below
            if (!reel.Add(packet.time, std::move(picture))) return false;
        }
        return true;
    }

    void HearFrame()
    {
        constexpr int longest = Mixer::rate * 120 / 1000;
        size_t at = waiting.size();
        waiting.resize(at + longest * 2);
        int pairs = std::max(0, opus_decode(sound, frame.data(), int(frame.size()), &waiting[at], longest, 0));
        waiting.resize(at + size_t(pairs) * 2);
        int leading = std::min(skipped, pairs);     // the decoder's run-up
        waiting.erase(waiting.begin() + long(at), waiting.begin() + long(at) + leading * 2);
        skipped -= leading;
    }

    /// Gives the voice as much as it has room for.
    void Hand()
    {
        size_t pairs = std::min(reel.voice->Room(), waiting.size() / 2);
        reel.voice->Write(waiting.data(), pairs);
        waiting.erase(waiting.begin(), waiting.begin() + long(pairs * 2));
    }

    const webm::Status ok{webm::Status::kOkCompleted};
    Reel& reel;
    vpx_codec_ctx_t video{};
    OpusDecoder* sound = nullptr;
    std::uint64_t videoTrack = 0, soundTrack = 0, track = 0;
    double unit = 0.001, clusterTime = 0, time = 0;
    std::vector<std::uint8_t> frame;
    std::deque<Packet> packets;                     // pictures that are not decoded yet
    std::vector<std::int16_t> waiting;              // decoded sound for which the voice has no room yet
    int skipped = 0;                                // pairs at the beginning that are not to be heard
};

Reel::Reel(std::FILE* file, std::shared_ptr<const void> kept)
    : voice(Mixer::IsOpen() ? std::make_shared<Voice>() : nullptr), kept(std::move(kept)), thread([this, file] { Read(file); })
{
}

Reel::~Reel()
{
    {
        std::lock_guard lock(door);
        isClosed = true;
    }
    moved.notify_all();
    thread.join();
    if (voice) voice->stopped = true;
}

// ---- on the film's thread

void Reel::Read(std::FILE* file)
{
    Reader reader(*this);
    std::string trouble;
    try {
        Patient bytes(file);
        auto status = webm::WebmParser().Feed(&reader, &bytes);
        if (!status.completed_ok()) trouble = "it is damaged";
        else if (!reader.HasVideo()) trouble = "it has no pictures in VP8 or VP9";
        reader.ShowFrames(0);
    } catch (const std::exception& error) {
        trouble = error.what();
    }
    {
        std::lock_guard lock(door);
        isRead = true, failure = trouble;
        moved.notify_all();
    }
    reader.Finish();
}

Pixels Reel::Spare()
{
    std::lock_guard lock(door);
    if (spares.empty()) return {};
    auto spare = std::move(spares.back());
    spares.pop_back();
    return spare;
}

bool Reel::HasRoom(std::chrono::milliseconds patience)
{
    std::unique_lock lock(door);
    return moved.wait_for(lock, patience, [this] { return shots.size() < 4 || isClosed; });
}

bool Reel::Add(double time, Pixels picture)
{
    std::lock_guard lock(door);
    shots.push_back({time, std::move(picture)});
    length = std::max(length, time);                // some files do not say how long they are
    moved.notify_all();
    return !isClosed;
}

// ---- on the game's

bool Reel::IsReady(bool waits)
{
    std::unique_lock lock(door);
    auto isReady = [this] { return !shots.empty() || isRead; };
    if (waits) moved.wait(lock, isReady);
    return isReady();
}

bool Reel::Show(double moment, Pixels& picture, bool waits)
{
    std::unique_lock lock(door);
    for (bool isNew = false;; moved.wait(lock)) {
        for (; !shots.empty() && shots.front().time <= moment; shots.pop_front(), isNew = true) {
            std::swap(picture, shots.front().picture);
            spares.push_back(std::move(shots.front().picture));
        }
        moved.notify_all();
        if (!waits || !shots.empty() || isRead) return isNew;
    }
}

bool Reel::HasEnded()
{
    std::lock_guard lock(door);
    return isRead && shots.empty();
}

std::string Reel::Failure()
{
    std::lock_guard lock(door);
    return failure;
}

double Reel::Length()
{
    std::lock_guard lock(door);
    return length;
}
