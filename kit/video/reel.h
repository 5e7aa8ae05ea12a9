#pragma once
#include "kit/draw/pixels.h"
#include "kit/sound/voice.h"
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

/// A film that is decoded on a thread of its own, a few pictures ahead of who watches it. WebM with VP8 or VP9, and Opus.
class Reel {
public:
    /// Takes the file; what else its bytes need is kept.
    Reel(std::FILE* file, std::shared_ptr<const void> kept);
    ~Reel();

    /// The first pictures are there, or it has failed.
    bool IsReady(bool waits);
    /// Changes the picture for the one of this moment; false when it is still the same.
    bool Show(double moment, Pixels& picture, bool waits);

    /// The last picture was shown.
    bool HasEnded();
    std::string Failure();                          // empty when all is well
    double Length();

    const std::shared_ptr<Voice> voice;             // none without a sound card

private:
    class Reader;
    void Read(std::FILE* file);
    bool HasRoom(std::chrono::milliseconds patience);
    bool Add(double time, Pixels picture);          // false when nobody watches any more
    Pixels Spare();

    std::shared_ptr<const void> kept;
    std::mutex door;
    std::condition_variable moved;
    struct Shot { double time; Pixels picture; };
    std::deque<Shot> shots;
    std::vector<Pixels> spares;                     // shown: their memory is used again
    bool isRead = false, isClosed = false;
    std::string failure;
    double length = 0;
    std::thread thread;
};
