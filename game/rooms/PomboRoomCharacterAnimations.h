#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

/// Pombo in his rooms. Left alone he greets now and then; touched he laughs, and the same touch again and again ends in something
/// special.
class PomboRoomCharacterAnimations : public Component, public HandlesTap {
public:
    Ref<Skeleton> PomboCCSkelton;
    bool ButtonsClickble = true;                            // he is free

    /// He does it, and is idle afterwards. Answers how long it takes.
    float Do(const std::string& clip, bool loops = false);
    Routine Say(std::string clip, std::string line);
    void BeQuiet();
    void OnTap(Pointer& finger) override;

private:
    void Bind(Binder& b) override { b("figure", PomboCCSkelton); }
    void AtFirstFrame() override;
    Routine Greet();
    std::string Reaction(const std::string& area);

    std::vector<std::string> felt;                 // how he was touched, the latest last
    int idleTurns = 0;
    bool hasGreeted = false;                   // he has asked for his name
    double gigglesUntil = 0;
};

/// What somebody at home laughs or hums, in all languages.
Clip JoyOf(const Skeleton& one);
/// A line, spoken in English only. Elsewhere there is joy in its place. Answers how long it takes.
float SayAtHome(Component& who, Skeleton& speaker, const std::string& line);
