#include "game/modes/vehicle/CarSpeed.h"
#include "game/modes/vehicle/VehicleModeController.h"
#include "game/savedata/AudioManager.h"
#include <numbers>

REGISTER(Tyre)
REGISTER(CarSpeed)

static constexpr float degree = std::numbers::pi_v<float> / 180, step = float(World::physicsStep);
static constexpr float axle = 1.4f, axleHeight = 0.6075f, tyreRadius = 0.543f, onRoad = 0.2925f;      // from its middle; and where a tyre stands

void CarSpeed::Bind(Binder& b)
{
    b("TyreR", TyreR)("TyreF", TyreF)("tyres", tyres)("back", back)("front", front)("look", look)("shadow", shadow)("wave", wave)("Pombo", Pombo)
     ("PomboParent", PomboParent)("engine", engine)("backs", backs)("fronts", fronts)("treads", treads);
}

void CarSpeed::WhenEnabled()
{
    body = object->Get<Body>();
    Listen(VehicleModeController::StartGame, [this] { PomboReset(); });
    Listen(VehicleModeController::CarStyleTrigger, [this](int type) { CarPicker(type); });
}

// ---- how it looks

void CarSpeed::CarPicker(int type)
{
    static constexpr size_t tyreOf[] = {0, 1, 2, 2};
    size_t car = type >= 0 && type < 4 ? size_t(type) : 0;
    back->sprite = backs[car], front->sprite = fronts[car];
    for (auto& tyre : tyres) tyre->sprite = treads[tyreOf[car]];
}

/// He comes back from the podium, and starts the engine.
void CarSpeed::PomboReset()
{
    engine->Play();
    Object& pombo = *Pombo->object;
    pombo.MoveUnder(*PomboParent, Keep::Local);
    pombo.position = {}, pombo.rotation = {}, pombo.scale = {1, 1, 1};
    Pombo->TakeSeat(true);
}

/// It is light on its springs: the nose rises when it speeds up and dips when it brakes, and the road is never quite even.
void CarSpeed::Lean(float seconds)
{
    float speed = VehicleModeController::Instance->SpeedOfCar;
    if (seconds > 0) {
        float wish = std::clamp((speed - lastSpeed) / seconds * 0.3f, -3.5f, 3.5f);
        leaning += ((wish - lean) * 130 - leaning * 9) * seconds;
        lean += leaning * seconds;
        dip -= dip * std::min(1.0f, 7 * seconds);
    }
    lastSpeed = speed;
    look->rotation.z = lean;
    look->position.y = -dip + 0.025f * std::sin(object->position.x * 1.7f) * std::min(1.0f, std::abs(speed) / 5);
    shadow->position = {object->position.x, -0.2f};
    float height = std::max(0.0f, object->position.y - 0.9f);
    shadow->alpha = std::max(0.0f, 1 - height / 4);
    shadow->scale.x = 1 - std::min(0.5f, height / 8);
    engine->volume = AudioManager::IsBtnSound ? 0.25f + std::min(0.35f, std::abs(speed) / 40) : 0;
    engine->speed = 0.8f + std::abs(speed) / 16;
}

// ---- how it moves

void CarSpeed::StandOn(Vec3 rear, Vec3 front)
{
    Vec3 way = (front - rear) * (1 / (front - rear).Length());
    object->position = (rear + front) * 0.5f + Vec3{-way.y, way.x} * axleHeight;
    object->rotation.z += std::remainder(std::atan2(way.y, way.x) / degree - object->rotation.z, 360.0f);
    TyreR->object->position = rear, TyreF->object->position = front;
}

void CarSpeed::PutAt(float x)
{
    StandOn({x - axle, onRoad}, {x + axle, onRoad});
    for (auto& tyre : {TyreR, TyreF}) tyre->object->rotation.z = -x / tyreRadius / degree;
    for (auto& part : {body, TyreR->body, TyreF->body}) part->SetSpeed({}), part->SetSpin(0);
    climb = fallen = 0, springSteps = 0, loopRadius = 0;
}

void CarSpeed::Hold(bool on)
{
    for (auto& part : {body, TyreR->body, TyreF->body}) part->kind = on ? Body::Kind::Moved : Body::Kind::Falls;
    ReleaseLock();
}

void CarSpeed::EachPhysicsStep()
{
    auto& ride = *VehicleModeController::Instance;
    float speed = ride.SpeedOfCar;
    for (auto& part : {body, TyreR->body, TyreF->body}) part->gravity = ride.GravityModified && speed > 0 ? 3 : 5;
    if (body->kind == Body::Kind::Moved) return;

    float tilt = object->rotation.z * degree;
    Vec3 heading{std::cos(tilt), std::sin(tilt)};
    if (springSteps > 0) {
        --springSteps;
        body->SetSpeed({heading.x * speed, climb = 6});
    } else if (TyreR->TouchesGround() || TyreF->TouchesGround()) {
        climb = heading.y * speed;
        body->SetSpeed(heading * speed);
        if (std::exchange(flew, false)) dip = 0.16f, ReleaseLock(), ride.Land();
    } else
        Fly(speed);
    GetUp();
}

/// In an arc, and the nose follows it down, so that all wheels land together.
void CarSpeed::Fly(float speed)
{
    climb = std::max(climb - 20 * step, -12.0f);
    flew |= climb < -2;
    body->SetSpeed({speed * std::cos(object->rotation.z * degree), climb});
    float wish = std::clamp(climb * 3, -9.0f, 24.0f);
    body->SetSpin(std::clamp((wish - std::remainder(object->rotation.z, 360.0f)) * 4, -90.0f, 90.0f));
}

/// Who lies on his back, or stands on his nose, stands on the road again after two seconds.
void CarSpeed::GetUp()
{
    bool lies = std::abs(std::remainder(object->rotation.z, 360.0f)) > 50 || object->position.y < -1;
    fallen = lies ? fallen + step : 0;
    if (fallen > 2) PutAt(object->position.x);
}

void CarSpeed::LockRotation()
{
    springSteps = 25;
    body->keepsTurn = true;
    CallAfter(2, [this] { ReleaseLock(); }, "ReleaseLock");
}

void CarSpeed::ReleaseLock()
{
    body->keepsTurn = false;
    Cancel("ReleaseLock");
}

// ---- the loop: its tyres roll on the inside of the ring

void CarSpeed::RideLoop(float x, float radius)
{
    if (IsInLoop()) return;
    Hold(true);
    loopX = x, loopRadius = radius - tyreRadius, loopWay = seen.x - x;
    StandOn(OnRing(loopWay - axle), OnRing(loopWay + axle));
    hop = seen - object->position, hopTurn = seenTurn - object->rotation.z;
}

bool CarSpeed::IsUpsideDown() const { return IsInLoop() && loopWay > std::numbers::pi_v<float> * loopRadius; }

/// So far from the foot of the ring, along the road and the ring.
Vec3 CarSpeed::OnRing(float way) const
{
    float round = 2 * std::numbers::pi_v<float> * loopRadius, angle = way / loopRadius;
    if (way <= 0) return {loopX + way, onRoad};
    if (way >= round) return {loopX + way - round, onRoad};
    return {loopX + loopRadius * std::sin(angle), onRoad + loopRadius * (1 - std::cos(angle))};
}

void CarSpeed::RollOnRing(float seconds)
{
    float speed = std::max(6.0f, VehicleModeController::Instance->SpeedOfCar);
    loopWay += speed * seconds;
    StandOn(OnRing(loopWay - axle), OnRing(loopWay + axle));
    float left = std::exp(-10 * seconds);
    hop = hop * left, hopTurn *= left;
    object->position = object->position + hop, object->rotation.z += hopTurn;
    for (auto& tyre : {TyreR, TyreF}) {
        tyre->object->position = tyre->object->position + hop;
        tyre->object->rotation.z -= speed * seconds / tyreRadius / degree;
    }
    if (loopWay < 2 * std::numbers::pi_v<float> * loopRadius + axle) return;
    loopRadius = 0;
    Hold(false);
    for (auto& part : {body, TyreR->body, TyreF->body}) part->SetSpeed({speed}), part->SetSpin(0);
}

void CarSpeed::EachFrame()
{
    static constexpr float longest = 0.1f;
    float seconds = std::min(longest, float(Clock::Now() - std::exchange(last, Clock::Now())));
    if (IsInLoop()) RollOnRing(seconds);
    else seen = object->position, seenTurn = object->rotation.z;
    Lean(seconds);
}

// ---- the zones of the track

void CarSpeed::OnMeet(Object& zone)
{
    auto& ride = *VehicleModeController::Instance;
    if (!ride.IsDriving()) return;
    auto start = [&] { ride.PlaySoundClip(ride.carStart), ride.StartCarSmoke(); };
    auto& name = zone.name;
    if (name == "Jumping") RampJumpStart.Raise(), start(), ride.PlaySoundClip(ride.pombo_bump);
    else if (name == "JumpEnding") RampJumpEnd.Raise();
    else if (name == "WheelEnter") {
        if (ride.SpeedOfCar <= 0) return;                   // backwards it passes in front
        ride.PlaySoundClip(ride.ring), start(), ride.PlaySoundClip(ride.pombo_wohoo);
        WheelEnter.Raise();
    } else if (name == "SpeedUp") {
        if (ride.SpeedOfCar <= 0) return;
        wave->Show();
        ride.PlaySoundClip(ride.speedUp), start(), ride.Say(ride.pombo_faster, 1.2f);
        Pombo->SpecialAnimation(CarModePomboController::speedup);
        ride.BeyondMaxSpeed = true;
    } else if (name == "WheelExit") WheelExit.Raise();
    else if (name == "pickUp") {
        ride.SayNumber();
        ride.TriggerPickUpAnimation(*zone.Children().front(), zone);
    } else if (name == "GameEnd") ride.GameEndCondition();
    else if (name == "MaxSpeed") ride.UseMaxSpeed = ride.allowFreeCameraFollow = true, ride.OrthographicZoomOutIn();
    else if (name == "PreventCarFall") CanCarReverse = false;
    else if (name == "Resistance") ride.hasResistance = true;
    else if (name == "GravityMod") ride.GravityModified = ride.UseMaxSpeed = true;
}

void CarSpeed::OnPart(Object& zone)
{
    auto& ride = *VehicleModeController::Instance;
    auto& name = zone.name;
    if (name == "SpeedUp") wave->Hide(), ride.BeyondMaxSpeed = false;
    else if (name == "MaxSpeed") ride.UseMaxSpeed = ride.allowFreeCameraFollow = false;
    else if (name == "Resistance") ride.hasResistance = false;
    else if (name == "GravityMod") ride.GravityModified = ride.UseMaxSpeed = false;
}
