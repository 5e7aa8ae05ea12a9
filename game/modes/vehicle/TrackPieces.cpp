#include "game/modes/vehicle/TrackPieces.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(Stunt)
REGISTER(JumpManager)
REGISTER(SpringJumpManager)
REGISTER(MainMudAnim)
REGISTER(WheelAnimationController)
REGISTER(SpeedAniamtion)

static Object& Car() { return *Scene().FindFirst<CarSpeed>()->object; }
/// He comes with his car, which may be chosen after the track is there.
static void LetPombo(CarModePomboController::AnimationType act) { Scene().FindFirst<CarModePomboController>()->SpecialAnimation(act); }

// ---- ramp and spring

void JumpManager::WhenEnabled()
{
    JumpStart->Show(), JumpEnd->Show();
    Listen(CarSpeed::RampJumpStart, [this] { JumpStart->Hide(), LetPombo(CarModePomboController::Jumping); });
    Listen(CarSpeed::RampJumpEnd, [this] { JumpEnd->Hide(), LetPombo(CarModePomboController::JumpEnding); });
}

void JumpManager::EachFrame()
{
    float x = Car().position.x - object->WorldPosition().x;
    if (x < -5) slope->Enable();
    if (x > 3) slope->Disable();
}

void SpringJumpManager::OnMeet(Object& other)
{
    auto& ride = *VehicleModeController::Instance;
    if (other.name != "CarBody" || !ride.IsDriving() || ride.SpeedOfCar <= 0) return;
    Car().Get<CarSpeed>()->LockRotation();
    ride.PlaySoundClip(sound);
    Sequence(Spring).Next(Scale(Spring, {1, 0.5f, 1}, 0.06f)).Next(Scale(Spring, {1, 1.3f, 1}, 0.12f))
        .Next(Scale(Spring, {1, 1, 1}, 0.8f).By(OutElastic));
}

// ---- mud and water

void MainMudAnim::OnMeet(Object& other)
{
    auto& ride = *VehicleModeController::Instance;
    if (other.name != "TyreF" || !ride.IsDriving()) return;
    if (isWater) return ride.PlaySoundClip(ride.waterSplash);
    ride.PlaySoundClip(ride.mudCar), ride.PlaySoundClip(ride.mudSplash, 0.2f);
}

void MainMudAnim::OnStay(Object& other)
{
    if (other.name != "TyreF" && other.name != "TyreR") return;
    Ref<Object> splash = splashes[other.name == "TyreF"];
    if (IsMoving(splash) || std::abs(VehicleModeController::Instance->SpeedOfCar) < 1) return;
    splash->SetWorldPosition({other.position.x, -0.25f});
    splash->scale = {0.6f, 0, 1};
    splash->Show();
    Sequence(splash).Next(Scale(splash, {1, 1, 1}, 0.2f)).Next(Scale(splash, {1.1f, 0, 1}, 0.3f).By(InQuad)).Then([splash] { splash->Hide(); });
}

// ---- loop

void WheelAnimationController::Bind(Binder& b)
{
    b("parentContainer", parentContainer)("WheelEnter", WheelEnter)("WheelExit", WheelExit)("enabledSprite", enabledSprite)
     ("disabledSprite", disabledSprite)("AnimatingImages", AnimatingImages)("radius", radius);
}

void WheelAnimationController::WhenEnabled()
{
    WheelEnter->Show(), WheelExit->Show();
    Listen(CarSpeed::WheelEnter, [this] {
        WheelEnter->Hide();
        Car().Get<CarSpeed>()->RideLoop(object->WorldPosition().x, radius);
        LetPombo(CarModePomboController::rollercoster);
    });
    Listen(CarSpeed::WheelExit, [this] { WheelExit->Hide(), LetPombo(CarModePomboController::rollercosterExit); });
}

void WheelAnimationController::EachFrame()
{
    auto& lights = parentContainer->Children();
    size_t lit = size_t(Clock::Now() / 0.2) % lights.size();
    for (size_t i = 0; i < lights.size(); ++i) lights[i]->Get<Image>()->sprite = i == lit ? enabledSprite : disabledSprite;
    for (auto& picture : AnimatingImages) picture->number = Car().Get<CarSpeed>()->IsUpsideDown() ? 16 : 7;
}

// ---- speed strip

void SpeedAniamtion::EachFrame()
{
    int now = int(Clock::Now() / 0.1), count = int(sprites.size());
    for (int i = 0; i < count; ++i) {
        int behind = (now - i % count + count) % count;
        sprites[size_t(i)]->color = behind < int(colors.size()) ? colors[size_t(behind)] : Color{1, 1, 1};
    }
}
