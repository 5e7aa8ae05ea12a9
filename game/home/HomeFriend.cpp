#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

namespace {

/// Pombo beside the tiles: he greets when he comes, looks about, and is glad to be touched.
class HomeFriend : public Component, public HandlesTap {
    void WhenEnabled() override
    {
        auto skeleton = object->Get<Skeleton>();
        skeleton->Play("wave");
        whenClipEnds = skeleton->Ended.Subscribe([this](std::string) { GoOn(); });
    }

    void GoOn()
    {
        static constexpr const char* habits[] = {"idle", "idle", "look", "idle", "wonder", "idle", "idle", "wave"};
        object->Get<Skeleton>()->Play(habits[next++ % std::size(habits)]);
    }

    void OnTap(Pointer&) override
    {
        static constexpr const char* joys[] = {"tickle_tummy", "thumb_up", "laugh", "cheer"};
        object->Get<Skeleton>()->Play(joys[Random(4)]);
    }

    int next = 0;
    Subscription whenClipEnds;
};

}
REGISTER(HomeFriend)
