#pragma once
#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

/// Pombo beside the tiles. He walks with the strip, greets whenever he comes into view, looks about, and is glad to be
/// touched. Now and then he only stands and waits: then nothing on the home screen costs anything.
class HomeFriend : public Component, public HandlesTap {
public:
    static inline Ref<HomeFriend> Instance;
    /// It is his turn to greet; the cast hears when he has done.
    void Greet();

private:
    void Bind(Binder& b) override { b("laugh", laugh); }
    void AtCreation() override { Instance = this, home = object->position, size = object->scale; }
    void WhenEnabled() override;
    void BeforeDrawing() override;
    void OnTap(Pointer&) override;

    void Play(const std::string& clip);
    void GoOn();

    Vec3 home, size;
    bool isInView = false, hasTurn = false;
    int next = 0;
    Clip laugh;
};
