#include "game/frame/CullingManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "kit/motion/skeleton.h"

namespace {

/// Says something, and goes when it has been read.
class NoticePopup : public Component {
    void Bind(Binder& b) override { b("OnClose", &NoticePopup::OnClose); }

    void OnClose()
    {
        if (!gameInputController::Instance->canInput) return;
        gamePlaySound::Click();
        gameInputController::Instance->DisableInputForDelay(0.5f);
        CallAfter(0.3f, [] { StackManager::Instance->Close(); });
    }
};

/// The Pombo of the home is not seen twice: he hides while one stands in a popup before him. Whoever can't read the popup hears that
/// somebody has come.
class FriendInFront : public Component {
    void Bind(Binder& b) override { b("says", says); }
    void WhenEnabled() override
    {
        if (CullingManager::Instance) CullingManager::Instance->FriendCame();
        PlayBeside(*this, says, 0.2f);
    }
    void WhenDisabled() override { if (CullingManager::Instance) CullingManager::Instance->FriendWent(); }

    Clip says;
};

/// Who only stands by laughs when he is touched, and goes on with what he did. Quick taps don't cut him short.
class LaughsWhenTouched : public Component, public HandlesTap {
    void Bind(Binder& b) override { b("laugh", laugh); }
    void OnTap(Pointer&) override
    {
        Punch(object, &Object::scale, object->scale * Vec3{0.03f, -0.03f}, 0.4f, 2);
        if (Clock::Now() < gladUntil || !gameInputController::Instance->canInput) return;
        gladUntil = Clock::Now() + laugh.seconds;
        auto friendly = object->Get<Skeleton>();
        friendly->Play("laugh"), friendly->Queue(friendly->clip, true);
        PlayBeside(*this, laugh);
    }

    Clip laugh;
    double gladUntil = 0;
};

}
REGISTER(NoticePopup)
REGISTER(FriendInFront)
REGISTER(LaughsWhenTouched)
