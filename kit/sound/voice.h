#pragma once
#include <atomic>
#include <cstdint>
#include <vector>

/// A sound on its way to the sound card. One thread fills it, the card's own thread empties it, and neither ever waits.
class Voice {
public:
    explicit Voice(bool fadesIn = false) : now(fadesIn ? 0 : -1) {}

    // what the game wants
    std::atomic<float> loudness = 1, speed = 1;
    std::atomic<bool> paused = false, stopped = false, loops = false;

    // who decodes it
    static constexpr size_t room = 1 << 14;         // a third of a second
    size_t Room() const { return room - (written - taken); }
    void Write(const std::int16_t* pairs, size_t count);
    std::atomic<bool> hasAll = false;               // no more will come
    std::atomic<bool> isDamaged = false;            // what came was not all there should be

    std::atomic<bool> isOver = false;               // the card's thread has let go of it
    double Place() const;                           // how far it was heard, in seconds

    /// Adds its next so many pairs, or nothing while all rests. False when it is over.
    bool AddTo(float* out, int pairs, bool allRests = false);

private:
    bool Take();

    std::vector<std::int16_t> ring = std::vector<std::int16_t>(room * 2);
    std::atomic<size_t> written = 0, taken = 0;     // pairs so far

    // of the card's thread alone
    size_t at = 0, end = 0;                         // in the pairs so far
    float window[4][2] = {};                        // a curve through these four gives what lies between the middle two
    double part = 0;                                // how far it has come there
    double late = 0;                                // pairs that came too late, and will be left out
    float now;                                      // the loudness it has reached: changes glide; below 0 before it begins
};
