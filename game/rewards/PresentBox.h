#pragma once
#include "kit/kit.h"

/// A wrapped box that somebody or something may jump out of. Its origin is the middle of its upper edge.
class PresentBox : public Component {
public:
    Ref<Object> Inside, PomboContainer;                     // behind its front; of him only what looks out is seen

    void Arrive(float after);                               // drops in, and settles
    void Rattle();
    void Hop();
    void Open();                                            // ducks, and its lid flies off
    void CloseLid();
    void Leave(float after = 0);                            // over the nearer edge of the picture

private:
    void Bind(Binder& b) override { b("lid", lid)("Inside", Inside)("PomboContainer", PomboContainer); }
    void AtCreation() override { full = object->scale, lidPlace = lid->position; }
    void Settle();

    Ref<Object> lid;
    Vec3 full, lidPlace;
};
