#pragma once
#include "kit/ui/painted.h"

class Reel;
class Voice;

/// A film with its sound, as large as the object's rectangle allows. It keeps to the clock of the sounds.
class Film : public Painted {
public:
    std::string film;                               // the name of a packaged one, or the path of a file
    float volume = 1;

    Event<> Prepared, Finished;
    Event<std::string> Failed;                      // with the reason

    /// Reads on until the first picture stands.
    void Prepare();
    void Play();                                    // as soon as it is prepared; after its end from the beginning
    void Pause();
    void Stop();                                    // the next time it begins anew
    bool IsPlaying() const { return isPlaying; }

    float Place() const;                            // in seconds
    float Length() const;                           // once it is prepared

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override;

private:
    void EachFrame() override;
    void WhenDisabled() override { Stop(); }
    void Start();
    void KeepTo(Voice& voice);
    void Fail(const std::string& reason);

    std::shared_ptr<Reel> reel;
    bool isPrepared = false, isPlaying = false, isWanted = false, isHeard = false;
    double place = 0, since = 0;                    // where it was then
    std::shared_ptr<Texture> texture;
};
