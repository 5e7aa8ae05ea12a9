#pragma once
#include "kit/sound/voice.h"
#include <memory>

/// Adds up all voices for the sound card.
class Mixer {
public:
    static constexpr int rate = 48000;              // pairs a second: a left and a right value
    static constexpr float glide = 0.004f;          // what a change of loudness comes closer with each pair, lest it click

    /// Without a card there is no sound, unless somebody else asks for it with Mix.
    enum class For { Card, Asking };
    static bool Open(For whom = For::Card);
    static void Close();
    static bool IsOpen();
    static void Pause(bool on);

    /// The sound begins at once, or with the first pair that is written. With very many at a time it is left out.
    static void Add(std::shared_ptr<Voice> voice);

    /// The next so many pairs.
    static void Mix(float* out, int pairs);
};
