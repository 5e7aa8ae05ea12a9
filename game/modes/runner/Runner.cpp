#include "game/modes/runner/Runner.h"
#include "game/modes/runner/GameManager.h"
#include "game/modes/runner/PomboCollider.h"
#include "game/modes/runner/UserInputController.h"

REGISTER(Runner)

static constexpr Vec3 outside{-15, -3.576f};                // he comes from there, on the ground
static constexpr float highest = 6, softly = 0.7f;          // in flight; how he falls from a high jump

void Runner::Bind(Binder& b)
{
    b("look", look)("shadow", shadow)("InitialRunSpeed", InitialRunSpeed)("initialMovePomboTo", initialMovePomboTo)("jumpHeight", jumpHeight)
     ("jumpSpeed", jumpSpeed)("swipeY", swipeY);
}

void Runner::WhenEnabled()
{
    body = object->Get<Body>();
    usualGravity = body->gravity;
    Listen(GameManager::initialRun, [this] { Run(RunToStart()); });
    Listen(UserInputController::TapEvent, [this] { Jump(jumpHeight, usualGravity); });
    Listen(PomboCollider::HighJump, [this] { Jump(highest, softly); });
    Listen(PomboCollider::jetpackstart, [this] { TakeOff(); });
    Listen(PomboCollider::jetpackend, [this] { LandFromFlight(); });
    Listen(UserInputController::swipeUpEvent, [this] { Swipe(swipeY); });
    Listen(UserInputController::swipeDownEvent, [this] { Swipe(-swipeY); });
}

Routine Runner::RunToStart()
{
    Stand();
    object->position = outside;
    co_await Move(object, {initialMovePomboTo, Same}, Speed(InitialRunSpeed)).By(Linear);
    InitialRunComplete.Raise();
}

// ---- up

/// Nothing pulls him down, and whatever moved him has ended.
void Runner::Hover()
{
    Stop("jump"), Stop("fall");
    StopTweens(object);
    isJumping = true, falling = false;
    body->gravity = 0;
    body->SetSpeed({});
}

void Runner::Stand()
{
    Hover();
    isJumping = false;
    body->gravity = usualGravity;
}

Routine Runner::JumpAnimation(float rise, float pull)
{
    co_await Move(object, {Same, object->position.y + rise}, Speed(jumpSpeed)).By(Linear);
    body->gravity = pull;
    co_await Until([this] { return IsNearGround(); });
    body->gravity = usualGravity;
    isJumping = false;
    jumpCompleteEvent.Raise();
}

void Runner::TakeOff()
{
    Hover();
    Move(object, {Same, highest}, 0.7f).By(InOutQuad);
}

void Runner::LandFromFlight()
{
    Stand();
    if (IsNearGround()) jumpCompleteEvent.Raise();          // else he falls
}

void Runner::Swipe(float way)
{
    Move(object, {Same, std::clamp(object->position.y + way, 0.0f, highest)}, 0.3f);
    swipeCompleteEvent.Raise();
}

// ---- and down

/// What carries him, or would, so far below the rear end of his feet.
Physics::Hit Runner::Below(float reach) const
{
    static constexpr float half = 0.65f, little = 0.1f;     // of his width; he may stand a bit deep
    Vec3 corner = object->WorldPosition() + Vec3{-half, little};
    return Physics::Ray(corner, corner - Vec3{0, reach + little}, object);
}

void Runner::EachPhysicsStep()
{
    static constexpr float fastest = -7;                    // the camera has to come along
    if (body->Speed().y < fastest) body->SetSpeed({0, fastest});
    if (isJumping || falling || object->WorldPosition().y <= -2 || IsNearGround()) return;
    falling = true;
    InAirEvent.Raise();
    Run(Fall(), "fall");
}

Routine Runner::Fall()
{
    co_await Until([this] { return IsNearGround(); });
    falling = false;
    jumpCompleteEvent.Raise();
}

/// What is seen of him follows softly, so that he neither stops at the top nor bumps on the ground. His shadow stays below.
void Runner::BeforeDrawing()
{
    float seconds = std::min(0.1f, float(Clock::Now() - std::exchange(last, Clock::Now()))), now = object->position.y;
    seen += (now - seen) * std::min(1.0f, 20 * seconds);
    look->position.y = seen - now;
    auto ground = Below(12);
    shadow->Show(bool(ground.object));
    if (!ground.object) return;
    float size = std::max(0.3f, 1 - (object->WorldPosition().y + seen - now - ground.place.y) / 8);
    shadow->SetWorldPosition({object->WorldPosition().x, ground.place.y});
    shadow->scale = Vec3{size, size, 1} * (1 / 64.0f);
    shadow->alpha = size;
}
