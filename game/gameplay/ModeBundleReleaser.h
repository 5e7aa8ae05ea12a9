#pragma once
#include "kit/kit.h"
#include <set>

/// Gives back the memory of games that were left, once the child has been at the home for a moment. Their packs stay open.
class ModeBundleReleaser : public Component {
public:
    /// The child is at the home, and nothing is on its way there or away from it.
    static bool IsAtIdleHome();

private:
    void AtFirstFrame() override { Run(CheckEverySeconds()); }
    Routine CheckEverySeconds();
    void Check();

    std::set<std::string> usedSinceRelease;                 // packs
    bool wasAtHome = false;
};
