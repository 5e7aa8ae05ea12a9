#pragma once
#include "kit/kit.h"

/// Large pictures to be printed and shared. Some ship with the game; the others come in one pack, the first time that somebody
/// wants any of them, and from then on with each start.
struct PicturePack {
    std::string pack, record, stem;                 // its name, the key of the list of those that were wanted ("1,4"), "worksheet_"
    Vec3 size;                                      // of each, in pixels
    bool isOnlyShown = false;                       // its file goes to the printer: small screens make do with half its pixels

    bool IsHere() const;
    bool WasWanted(int id) const;                   // on this device; the first always was
    void NoteWanted(int id) const;
    void ComeAgain() const;                         // at the start, without a word

    /// None while it has not come.
    std::optional<std::string_view> Read(int id) const;
    Sprite Show(int id) const;
};
