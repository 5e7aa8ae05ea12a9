#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// One of the four friends on the train. He drives, or rides in a wagon and wants it loaded. They speak English only.
class TrainModeCharacterBehaviour : public Component {
public:
    enum Mood { AskForHelp, AreYouThere, Happy, Sad, ThankYou, TrainsFull, YouHelped };

    void Become(const std::string& who);                    // "zuli"
    /// Does it, and says a line that fits. Answers how long it takes.
    float Feel(Mood mood);
    void Play(const std::string& clip, bool loops = false);
    bool IsBusy() const { return !figure->Current() || !(figure->Current()->loops || figure->Current()->IsOver()); }

private:
    void Bind(Binder& b) override { b("figure", figure); }

    Ref<Skeleton> figure;
};
