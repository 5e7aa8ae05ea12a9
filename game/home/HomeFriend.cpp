#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

namespace {

/// Pombo beside the tiles: he greets when he comes, looks about, and is glad to be touched. Now and then he only stands
/// and waits: then nothing on the home screen costs anything.
class HomeFriend : public Component, public HandlesTap {
    void WhenEnabled() override
    {
        auto skeleton = object->Get<Skeleton>();
        skeleton->Play("wave");
        whenClipEnds = skeleton->Ended.Subscribe([this](std::string) { GoOn(); });
    }

    void GoOn()
    {
        static constexpr const char* habits[] = {"idle", "look", "idle", "wonder", "idle", "wave"};
        auto skeleton = object->Get<Skeleton>();
        skeleton->Play(habits[next++ % std::size(habits)]);
        if (next % std::size(habits)) return;
        skeleton->speed = 0;
        CallAfter(15, [this] { object->Get<Skeleton>()->speed = 1; }, "rest");
    }

    void OnTap(Pointer&) override
    {
        static constexpr const char* joys[] = {"tickle_tummy", "thumb_up", "laugh", "cheer"};
        Cancel("rest");
        object->Get<Skeleton>()->speed = 1;
        object->Get<Skeleton>()->Play(joys[Random(4)]);
    }

    int next = 0;
    Subscription whenClipEnds;
};

}
REGISTER(HomeFriend)
