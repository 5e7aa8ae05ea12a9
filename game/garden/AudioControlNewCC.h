#pragma once
#include "game/garden/CharacterDragControl.h"

/// What there is to hear in the garden's pack.
class AudioControlNewCC {
public:
    /// Zuli's own for what is named as Pombo's, where the pack has one: "Pombo_Jump" is "ZL_Jump".
    static Clip Find(const std::string& name, CharacterName who = CharacterName::Pombo);
    /// One of several (`Balloon_pop = pop / pop_small`): each once in any order, then all again.
    static Clip AnyOf(const std::string& name, CharacterName who = CharacterName::Pombo);
};
