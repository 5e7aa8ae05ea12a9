#pragma once
#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

/// Pombo beside the tiles. He walks with the strip, greets whenever he comes into view, and is glad to be touched. Left alone he stands a
/// while and then looks about, waves, or takes his skateboard. In between he only waits: then nothing on the home screen costs anything.
class HomeFriend : public Known<HomeFriend>, public HandlesTap {
public:
    /// It is his turn to greet; the cast hears when he has done.
    void Greet();

private:
    void Bind(Binder& b) override { b("laugh", laugh)("skateboard", skateboard); }
    void AtCreation() override { Known::AtCreation(), home = object->position, size = object->scale; }
    void WhenEnabled() override;
    void BeforeDrawing() override;
    void WhenDisabled() override { Stop(riding), ride = 0; }
    void OnTap(Pointer&) override;

    void Play(const std::string& clip);
    void GoOn();
    void DoSomething(int turn);
    void Hold();

    Vec3 home, size;
    bool isInView = false, hasTurn = false;
    bool rests = false, isCovered = false;                  // he stands still meanwhile
    bool isStanding = false, wasAlone = false;
    int next = 0;
    Ref<Tween> riding;
    float ride = 0;                                         // from 0 to 1, once round the screen
    double gladUntil = 0;
    Clip laugh, skateboard;
};
