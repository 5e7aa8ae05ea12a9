#include "kit/sound/sound.h"
#include "kit/kit.h"
#include "kit/sound/mixer.h"

REGISTER(SoundSource)

/// A clip under way. The game's clock says where it is, whatever the sound card does.
struct SoundSource::Sounding {
    Clip clip;
    float loudness = 1;
    double began = 0, pausedAt = -1;                // real time
    std::shared_ptr<Voice> voice;

    bool IsOver(float speed, bool loops) const { return !loops && pausedAt < 0 && Clock::RealNow() - began >= clip.seconds / std::max(0.01f, speed) - Clock::instant; }
    void Silence() { if (voice) voice->stopped = true; }
};

void SoundSource::Bind(Binder& b)
{
    b("clip", clip)("volume", volume)("speed", speed)("loop", loop)("playsAtStart", playsAtStart)("isMusic", isMusic);
}

void SoundSource::WhenEnabled()
{
    if (playsAtStart) Play();
}

// ---- under a voice the music sinks, and comes back when it has been quiet for a moment

static double lastSpoken = -10;
static float duck = 1;

static void Duck()
{
    static double before = 0;
    double now = Clock::RealNow(), passed = now - std::exchange(before, now);
    bool spoken = now < lastSpoken + 0.25;
    duck = spoken ? std::max(0.4f, duck - float(passed) * 6) : std::min(1.0f, duck + float(passed) * 1.2f);
}

void SoundSource::Start(Sounding& sounding, double from)
{
    Sounds::heard.push_back({Clock::Now(), sounding.clip.name});
    sounding.began = Clock::RealNow() - from;
    auto& recording = sounding.clip.recording;
    if (!recording) return;
    if (!recording->loudness.empty()) lastSpoken = std::max(lastSpoken, Clock::RealNow() + sounding.clip.seconds);
    if (Mixer::IsOpen())
        sounding.voice = Mixer::Start(recording, from, volume * sounding.loudness * Sounds::loudness * (isMusic ? duck : 1), speed, &sounding == own.get() && loop);
}

// ---- the clip of its own

void SoundSource::Play()
{
    if (own) own->Silence();
    own = {};
    if (!clip || !IsActive()) return;
    own = std::make_shared<Sounding>(Sounding{clip, 1, 0, -1, {}});
    Start(*own, 0);
}

void SoundSource::Stop()
{
    if (own) own->Silence();
    for (auto& sounding : over) sounding->Silence();
    own = {}, over.clear();
}

void SoundSource::Pause(bool on)
{
    if (!own || on == (own->pausedAt >= 0)) return;
    if (on) own->pausedAt = Clock::RealNow();
    else own->began += Clock::RealNow() - std::exchange(own->pausedAt, -1);
    if (own->voice) own->voice->paused = on;
}

bool SoundSource::IsPlaying() const
{
    if (own && own->pausedAt < 0 && !own->IsOver(speed, loop)) return true;
    return std::any_of(over.begin(), over.end(), [this](auto& s) { return !s->IsOver(speed, false); });
}

float SoundSource::Place() const
{
    if (!own) return 0;
    float place = float((own->pausedAt >= 0 ? own->pausedAt : Clock::RealNow()) - own->began) * speed;
    if (loop && own->clip.seconds > 0) return std::fmod(place, own->clip.seconds);
    return std::min(place, own->clip.seconds);
}

void SoundSource::SetPlace(float seconds)
{
    if (!own) return;
    own->Silence();
    auto heard = Sounds::heard.size();
    Start(*own, seconds);
    Sounds::heard.resize(heard);                    // it goes on, it does not begin
}

// ---- others over it

void SoundSource::PlayOnce(const Clip& once, float loudness)
{
    if (!once || !IsActive()) return;
    std::erase_if(over, [this](auto& s) { return s->IsOver(speed, false); });
    over.push_back(std::make_shared<Sounding>(Sounding{once, loudness, 0, -1, {}}));
    Start(*over.back(), 0);
}

void SoundSource::EachFrame()
{
    if (isMusic) Duck();
    auto tune = [this](Sounding& s) {
        if (!s.voice) return;
        s.voice->loudness = volume * s.loudness * Sounds::loudness * (isMusic ? duck : 1);
        s.voice->speed = speed;
        s.voice->loops = &s == own.get() && loop;
    };
    if (own) tune(*own);
    for (auto& sounding : over) tune(*sounding);
    if (own && own->IsOver(speed, loop)) own = {};
}

void Sounds::Open() { Mixer::Open(); }
void Sounds::Close() { Mixer::Close(); }
