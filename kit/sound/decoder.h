#pragma once
#include "kit/files/pack.h"
#include "kit/sound/voice.h"

/// Keeps voices filled with packaged sounds, on a thread of its own. Nothing is decoded much ahead, and long music takes
/// no more memory than a click.
class Decoder {
public:
    static void Begin();
    static void End();
    static void Wake();                             // a voice may have room; without a thread it does the work here and now

    /// A voice that sounds from this place on; silence where the sound is damaged.
    static std::shared_ptr<Voice> Play(std::shared_ptr<const Recording> recording, double fromSeconds, bool loops);
};

/// Whether these bytes begin as a sound does that can be decoded.
bool IsSound(std::string_view bytes);
