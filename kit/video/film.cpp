#include "kit/video/film.h"
#include "kit/device/device.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/sound/mixer.h"
#include "kit/sound/sound.h"
#include "kit/video/reel.h"

REGISTER(Film)

void Film::Bind(Binder& b)
{
    Painted::Bind(b);
    b("film", film)("volume", volume);
}

// ---- what others ask of it

void Film::Prepare()
{
    if (reel) return;
    auto pack = Assets::Holder(film);
    auto bytes = pack ? pack->Read(film).value_or("") : "";
    auto* file = pack ? fmemopen(const_cast<char*>(bytes.data()), bytes.size(), "rb") : std::fopen(film.c_str(), "rb");
    if (!file) return Fail("there is no such film");
    reel = std::make_shared<Reel>(file, pack);
}

void Film::Play()
{
    if (isPlaying) return;
    if (isPrepared && reel->HasEnded() && Place() >= Length()) Stop();
    Prepare();
    isWanted = bool(reel);
    if (isPrepared) Start();
}

void Film::Start()
{
    isPlaying = true, isWanted = false;
    since = Sounds::Now();
    if (!reel->voice) return;
    reel->voice->paused = false;
    if (!std::exchange(isHeard, true)) Mixer::Add(reel->voice);
}

void Film::Pause()
{
    place = Place();
    isPlaying = isWanted = false;
    if (reel && reel->voice) reel->voice->paused = true;
}

void Film::Stop()
{
    isPrepared = isPlaying = isWanted = isHeard = false;
    reel = {}, place = 0;
}

float Film::Place() const { return float(std::min<double>(place + (isPlaying ? Sounds::Now() - since : 0), Length())); }
float Film::Length() const { return reel ? float(reel->Length()) : 0; }

void Film::Fail(const std::string& reason)
{
    Log::Fail("the film " + film + " cannot be played: " + reason);
    Stop();
    Failed.Raise(reason);
}

// ---- the pictures

void Film::EachFrame()
{
    if (!reel) return;
    bool waits = !Device::isReal;                   // where the clock runs ahead of everything, each picture is waited for
    if (!isPrepared && !reel->IsReady(waits)) return;
    if (auto failure = reel->HasEnded() ? reel->Failure() : ""; !failure.empty()) return Fail(failure);
    if (!std::exchange(isPrepared, true)) {
        if (isWanted) Start();
        Prepared.Raise();
        if (!reel) return;
    }

    static Pixels picture;                          // used again, like those of the reel
    if (reel->Show(Place(), picture, waits)) {
        if (!texture || texture->Width() != picture.width || texture->Height() != picture.height) texture = std::make_shared<Texture>(picture);
        else texture->Write(picture, 0, 0);
    }
    if (reel->voice) KeepTo(*reel->voice);

    if (!isPlaying || !reel->HasEnded() || Place() < Length()) return;
    Pause();
    Finished.Raise();
}

/// What the clock loses on the way into the background and back, the pictures catch up.
void Film::KeepTo(Voice& voice)
{
    constexpr double ahead = 0.04, tooFar = 0.1;    // the card takes some sound in advance
    voice.loudness = volume * Sounds::loudness;
    if (double heard = voice.Place(); isPlaying && heard > Place() + tooFar) place += heard - ahead - Place();
}

void Film::Paint(Painter& painter)
{
    if (!texture) return;
    float width = float(texture->Width()), height = float(texture->Height());
    Rect area = Area();
    float scale = std::min(area.width / width, area.height / height);
    width *= scale, height *= scale;
    Picture whole{.size = {1, 1}, .inked = {0, 0, 1, 1}, .texture = texture, .uv = {0, 0, 1, 1}};
    painter.Draw(whole, {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height}, color);
}
