#pragma once
#include "kit/kit.h"

/// The two switches for all sound, kept with each child: background music, and everything else.
class AudioManager {
public:
    static inline bool IsBGMusicOn = true, IsBtnSound = true;
    static inline Event<bool> OnMusicStatusChangedEvent;            // also when the value stays the same
    static inline Event<bool> OnBgSound;

    /// Takes both from the current child. From the first time on, changes are kept.
    static void initAudioStatus();
    static void SetBGMusicStatus(bool on);
    static void SetBtnSoundStatus(bool on);

    /// Silences the music without touching the switch, and brings back what the switch says.
    static void StopBackgroundMusicinOurStory();
    static void StartBackgroundMusicinOurStory();

    /// Whose voice clips bear the language's code at the end of their names.
    static bool IsNewLocalizationLanguage(const std::string& language);

private:
    static inline bool isSaveXml = false;
};
