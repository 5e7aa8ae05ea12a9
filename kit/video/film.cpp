#include "kit/video/film.h"
#include "kit/draw/texture.h"
#include "kit/files/files.h"
#include "kit/files/pack.h"
#include <condition_variable>
#include <deque>
#include <libyuv.h>
#include <opus/opus.h>
#include <thread>
#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>
#include <webm/buffer_reader.h>
#include <webm/callback.h>
#include <webm/webm_parser.h>

REGISTER(Film)

namespace {

struct Frame { double time; size_t at, size; };

/// Finds the frames of both tracks.
struct Finder : webm::Callback {
    std::vector<Frame> pictures, sounds;
    std::string pictureCodec, soundHead;
    std::uint64_t pictureTrack = 0, soundTrack = 0, track = 0;
    double unit = 0.001, cluster = 0, time = 0, length = 0;

    webm::Status OnInfo(const webm::ElementMetadata&, const webm::Info& info) override
    {
        unit = double(info.timecode_scale.value()) / 1e9;
        length = info.duration.value() * unit;
        return webm::Status(webm::Status::kOkCompleted);
    }
    webm::Status OnTrackEntry(const webm::ElementMetadata&, const webm::TrackEntry& entry) override
    {
        auto type = entry.track_type.value();
        if (type == webm::TrackType::kVideo && !pictureTrack) pictureTrack = entry.track_number.value(), pictureCodec = entry.codec_id.value();
        if (type == webm::TrackType::kAudio && !soundTrack && entry.codec_id.value() == "A_OPUS") {
            soundTrack = entry.track_number.value();
            soundHead.assign(entry.codec_private.value().begin(), entry.codec_private.value().end());
        }
        return webm::Status(webm::Status::kOkCompleted);
    }
    webm::Status OnClusterBegin(const webm::ElementMetadata&, const webm::Cluster& begun, webm::Action* action) override
    {
        cluster = double(begun.timecode.value()) * unit;
        *action = webm::Action::kRead;
        return webm::Status(webm::Status::kOkCompleted);
    }
    webm::Status Begin(const webm::Block& block, webm::Action* action)
    {
        track = block.track_number, time = cluster + block.timecode * unit;
        *action = webm::Action::kRead;
        return webm::Status(webm::Status::kOkCompleted);
    }
    webm::Status OnSimpleBlockBegin(const webm::ElementMetadata&, const webm::SimpleBlock& block, webm::Action* action) override { return Begin(block, action); }
    webm::Status OnBlockBegin(const webm::ElementMetadata&, const webm::Block& block, webm::Action* action) override { return Begin(block, action); }
    webm::Status OnFrame(const webm::FrameMetadata& frame, webm::Reader* reader, std::uint64_t* remaining) override
    {
        if (track == pictureTrack) pictures.push_back({time, size_t(frame.position), size_t(frame.size)});
        if (track == soundTrack) sounds.push_back({time, size_t(frame.position), size_t(frame.size)});
        return Callback::OnFrame(frame, reader, remaining);
    }
};

/// The sound as a recording like any other: each packet on an Ogg page.
std::string Wrap(const std::string& head, const std::vector<Frame>& packets, std::string_view film, double& seconds)
{
    static const auto table = [] {
        std::array<std::uint32_t, 256> sums{};
        for (std::uint32_t i = 0; i < 256; ++i) {
            std::uint32_t sum = i << 24;
            for (int bit = 0; bit < 8; ++bit) sum = sum << 1 ^ (sum >> 31 ? 0x04c11db7 : 0);
            sums[i] = sum;
        }
        return sums;
    }();
    std::string ogg;
    std::uint32_t number = 0;
    auto add = [&](std::string_view packet, std::uint64_t samples, int flags) {
        size_t start = ogg.size();
        auto put = [&](std::uint64_t value, int bytes) { for (; bytes--; value >>= 8) ogg += char(value & 255); };
        ogg += "OggS";
        put(0, 1), put(std::uint64_t(flags), 1), put(samples, 8), put(1, 4), put(number++, 4), put(0, 4), put(packet.size() / 255 + 1, 1);
        for (size_t left = packet.size(); ; left -= 255) {
            put(std::min<size_t>(left, 255), 1);
            if (left < 255) break;
        }
        ogg += packet;
        std::uint32_t sum = 0;
        for (size_t i = start; i < ogg.size(); ++i) sum = sum << 8 ^ table[(sum >> 24 ^ std::uint8_t(ogg[i])) & 255];
        for (int i = 0; i < 4; ++i) ogg[start + 22 + size_t(i)] = char(sum >> 8 * i & 255);
    };
    add(head, 0, 2);
    add(std::string("OpusTags\4\0\0\0film\0\0\0\0", 20), 0, 0);
    std::uint64_t samples = 0;
    for (auto& packet : packets) {
        auto bytes = film.substr(packet.at, packet.size);
        samples += std::uint64_t(std::max(0, opus_packet_get_nb_samples(reinterpret_cast<const unsigned char*>(bytes.data()), opus_int32(bytes.size()), 48000)));
        add(bytes, samples, &packet == &packets.back() ? 4 : 0);
    }
    seconds = double(samples) / 48000;
    return ogg;
}

}

/// The film's frames, and the thread that is always a few pictures ahead.
struct Film::Reel {
    std::shared_ptr<const Pack> pack;
    std::string bytes;
    std::string_view film;
    Finder found;
    std::string sound;
    Clip clip;

    std::mutex lock;
    std::condition_variable changed;
    std::deque<std::pair<double, Pixels>> ready;
    size_t next = 0;                                // to be decoded
    bool ends = false, isOver = false, isBroken = false, rewinds = false;
    std::thread thread;

    ~Reel()
    {
        { std::lock_guard held(lock); ends = true; }
        changed.notify_all();
        if (thread.joinable()) thread.join();
    }

    bool Read(const std::string& name)
    {
        if (Assets::Has(name)) film = *Assets::Read(name);
        else if (auto file = ReadFile(name)) bytes = std::move(*file), film = bytes;
        else return false;
        webm::BufferReader reader(std::vector<std::uint8_t>(film.begin(), film.end()));
        webm::WebmParser parser;
        parser.Feed(&found, &reader);               // of one that is cut off, what is there is shown
        if (found.pictures.empty() || (found.pictureCodec != "V_VP8" && found.pictureCodec != "V_VP9")) return false;
        found.length = std::max(found.length, found.pictures.back().time + 0.04);
        if (!found.sounds.empty()) {
            double seconds = 0;
            sound = Wrap(found.soundHead, found.sounds, film, seconds);
            auto recording = std::make_shared<Recording>();
            recording->name = name, recording->seconds = float(seconds), recording->bytes = sound;
            clip = {name, float(seconds), recording};
        }
        thread = std::thread([this] { Decode(); });
        return true;
    }

    void Decode()
    {
        vpx_codec_ctx_t codec;
        auto* kind = found.pictureCodec == "V_VP8" ? vpx_codec_vp8_dx() : vpx_codec_vp9_dx();
        bool works = vpx_codec_dec_init(&codec, kind, nullptr, 0) == VPX_CODEC_OK;
        std::unique_lock held(lock);
        while (!ends) {
            if (std::exchange(rewinds, false)) ready.clear(), next = 0, isOver = false;
            if (ready.size() >= 4 || isOver) { changed.wait(held); continue; }
            if (!works || next >= found.pictures.size()) { isOver = true, isBroken = !works, changed.notify_all(); continue; }
            auto frame = found.pictures[next++];
            held.unlock();
            auto part = film.substr(std::min(frame.at, film.size()), frame.size);
            Pixels pixels;
            if (vpx_codec_decode(&codec, reinterpret_cast<const std::uint8_t*>(part.data()), unsigned(part.size()), nullptr, 0) == VPX_CODEC_OK) {
                vpx_codec_iter_t at = nullptr;
                if (auto* image = vpx_codec_get_frame(&codec, &at)) {
                    pixels = Pixels(int(image->d_w), int(image->d_h));
                    auto* last = pixels.At(0, pixels.height - 1);               // rows from the bottom
                    libyuv::I420ToABGR(image->planes[0], image->stride[0], image->planes[1], image->stride[1], image->planes[2], image->stride[2],
                                       last, -pixels.width * 4, pixels.width, pixels.height);
                }
            }
            held.lock();
            if (pixels.width && !rewinds) ready.push_back({frame.time, std::move(pixels)}), changed.notify_all();
        }
        held.unlock();
        if (works) vpx_codec_destroy(&codec);
    }

    /// The picture of this moment, if there is a new one. Waits for it, so that each one is seen also in a hurry.
    std::optional<Pixels> At(double time)
    {
        std::unique_lock held(lock);
        std::optional<Pixels> now;
        for (;;) {
            changed.wait_for(held, std::chrono::seconds(1), [&] { return (!ready.empty() && !rewinds) || isOver; });
            if (ready.empty() || ready.front().first > time + 1e-4) return now;
            now = std::move(ready.front().second);
            ready.pop_front();
            changed.notify_all();
        }
    }
    void Rewind()
    {
        { std::lock_guard held(lock); rewinds = true, isOver = false; }
        changed.notify_all();
    }
};

void Film::WhenEnabled()
{
    if (!film.empty()) Prepare();
    if (playsAtStart) Play();
}

void Film::WhenDisabled() { Pause(), reel = {}; }

void Film::Prepare()
{
    if (reel) return;
    auto fresh = std::make_shared<Reel>();
    if (!fresh->Read(film)) return Log::Fail("there is no film '" + film + "', or it is damaged"), Failed.Raise();
    reel = fresh;
    stoodAt = 0;
    if (auto source = object->Get<SoundSource>()) source->clip = reel->clip;
    EachFrame();
    Prepared.Raise();
}

float Film::Length() const { return reel ? float(reel->found.length) : 0; }
float Film::Place() const { return float(playing ? std::min<double>(Clock::Now() - began, Length()) : stoodAt); }

void Film::Play()
{
    if (playing) return;
    Prepare();
    if (!reel) return;
    if (stoodAt >= Length()) reel->Rewind(), stoodAt = 0;
    began = Clock::Now() - stoodAt;
    playing = true;
    auto source = object->Get<SoundSource>();
    if (!source || !source->clip) return;
    if (stoodAt > 0) source->Pause(false);
    else source->Play();
}

void Film::Pause()
{
    if (!playing) return;
    stoodAt = Place(), playing = false;
    if (auto source = object->Get<SoundSource>()) source->Pause();
}

void Film::EachFrame()
{
    if (!reel) return;
    if (auto pixels = reel->At(Place())) {
        if (picture && picture.picture->texture->Width() == pixels->width) picture.picture->texture->Write(*pixels, 0, 0);
        else picture = MakeSprite(film, std::move(*pixels));
        if (auto image = object->Get<Image>()) image->sprite = picture;
    }
    if (!playing || Place() < Length()) return;
    playing = false, stoodAt = Length();
    Finished.Raise();
    if (loops && reel) Play();
}
