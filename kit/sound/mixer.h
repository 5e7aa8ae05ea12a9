#pragma once
#include "kit/files/pack.h"
#include <atomic>

/// A decoded clip. The first part can sound while the rest is still being decoded. Of a long one, as music is, only the
/// next seconds lie here: it is decoded round and round for the one voice that plays it.
struct Samples {
    std::vector<std::int16_t> data;                 // two channels, 48,000 a second
    std::atomic<size_t> ready = 0;                  // pairs so far
    std::atomic<size_t> length = 0;                 // pairs in all
    std::atomic<size_t> heard = 0;                  // what lies before can be written over
    bool isStream = false;
    float pace = 1;                                 // how many pairs of it make one of the sound card's
};

/// One clip that sounds. The game sets it, the sound card's thread reads it.
struct Voice {
    std::shared_ptr<const Recording> recording;
    std::shared_ptr<Samples> samples;
    std::atomic<float> loudness = 1, speed = 1;
    std::atomic<bool> loops = false, paused = false, stopped = false;
    double place = 0;                               // in pairs
    float now = 0;                                  // the loudness it has reached: changes glide
};

/// Adds up all voices for the sound card.
class Mixer {
public:
    static bool Open();
    static void Close();
    static bool IsOpen();
    static std::shared_ptr<Voice> Start(std::shared_ptr<const Recording> recording, double fromSeconds, float loudness, float speed, bool loops);

    /// The next so many pairs; what the sound card asks for, and tests too.
    static void Mix(float* out, int pairs);
};
