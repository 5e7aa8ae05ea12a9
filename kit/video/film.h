#pragma once
#include "kit/sound/sound.h"
#include "kit/ui/image.h"

/// Shows a film: VP8 or VP9 with Opus in WebM, packed or a file of its own. It is decoded on a thread of its own, and keeps
/// to the game's clock. Its sound comes from the source beside it.
class Film : public Component {
public:
    std::string film;                               // a packaged one, or the path of a file
    bool playsAtStart = true, loops = false;
    Event<> Prepared, Finished, Failed;

    void Prepare();                                 // reads it, and shows its first picture
    void Play();                                    // on, or from the beginning when it is over
    void Pause();
    bool IsPlaying() const { return playing; }
    float Place() const;                            // seconds
    float Length() const;

    void Bind(Binder& b) override { b("film", film)("playsAtStart", playsAtStart)("loops", loops); }

private:
    struct Reel;
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDisabled() override;

    std::shared_ptr<Reel> reel;
    Sprite picture;
    bool playing = false;
    double began = 0, stoodAt = 0;
};
