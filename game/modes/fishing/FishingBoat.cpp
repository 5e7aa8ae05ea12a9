#include "game/modes/fishing/FishingBoat.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/savedata/AudioManager.h"

REGISTER(FishingLine)
REGISTER(FishingBoat)

void FishingLine::BeforeDrawing()
{
    const Vec3 tip = Tip();
    const float passed = float(std::min(Clock::Now() - std::exchange(last, Clock::Now()), 0.04));
    if (isLed) speed = {};
    else {
        speed = speed + ((tip + Vec3{0, -length} - hook->position) * 80 - speed * 8) * passed;
        hook->position = hook->position + speed * passed;
    }
    object->Get<Line>()->points = {tip, hook->position + Vec3{0, 25}};
}

void FishingBoat::Bind(Binder& b)
{
    b("_LionSkeleton", _LionSkeleton)("line", line)("rod", rod)("hook", hook)("BB_Fish", BB_Fish)("BB_Aquarium", BB_Aquarium)
     ("FishPanel", FishPanel)("pufferFistPos", pufferFistPos)("Splash_pufferFish", Splash_pufferFish)
     ("eleccurrent_to_pombo", eleccurrent_to_pombo)("AudioRopeLoop", AudioRopeLoop)("boatStopPos", boatStopPos);
}

void FishingBoat::WhenEnabled()
{
    Listen(_LionSkeleton->Started, [this](std::string clip) { WhenPomboBegins(clip); });
    Listen(_LionSkeleton->Ended, [this](std::string clip) { LionAnimationsCompleteCallbacks(clip); });
    Listen(_LionSkeleton->Happened, [this](std::string event) {
        if (event == "BigFish_Push") BoatPushAnim();
        PlayClip(event);
    });
    WhenPomboBegins("idle");
}

Routine FishingBoat::SailIn() { co_await Move(object, {boatStopPos, Same}, 3).By(Linear); }

// ---- Pombo

void FishingBoat::Play(const std::string& clip, bool loops)
{
    calmTurns = 0;
    _LionSkeleton->Play(clip, loops);
}

/// Of his own clips and events only some have a sound.
void FishingBoat::PlayClip(const std::string& name) { PlayBeside(*this, AssetBundleManager::LoadModeSpecificAudio(name, "mode_fishing")); }

/// In these he moves the rod; in all others he only holds it.
void FishingBoat::WhenPomboBegins(const std::string& clip)
{
    static constexpr std::array fishing{"cast", "reel", "lift", "haul", "shock", "tug", "splashed"};
    if (clip == "hold_rod") return;
    if (std::ranges::find(fishing, clip) != fishing.end()) _LionSkeleton->Clear(1);
    else if (!_LionSkeleton->Current(1)) _LionSkeleton->Play("hold_rod", true, 1);
    if (clip == "lift") PlayClip("Fish_Happy_" + std::to_string(Random(1, 7)));
    if (clip == "reel" && AudioManager::IsBtnSound) AudioRopeLoop->Play();
    else AudioRopeLoop->Stop();
}

void FishingBoat::LionAnimationsCompleteCallbacks(const std::string& clip)
{
    static constexpr std::array pastimes{"wonder", "look", "point_side", "think", "look_up"};
    if (clip == "hold_rod" || clip == "reel" || clip == "shock") return;
    if (clip == "cast") return Play("reel", true);
    if (clip == "lift") return Play(Random(2) ? "thumb_up" : "yes");
    if (clip == "haul" || clip == "tug" || clip == "splashed") return Play(clip == "tug" || Random(2) ? "laugh" : "idle");
    if (++calmTurns < 6) return _LionSkeleton->Play("idle");
    calmTurns = 0;
    _LionSkeleton->Play(pastimes[nextPastime++ % pastimes.size()]);
}

// ---- rod and hook

void FishingBoat::Swing(float angle, float seconds, float lineLength)
{
    Glide(Rotate(rod, {0, 0, angle}, seconds)).By(InOutSine);
    Glide(Approach(line, "length", line->length, lineLength, seconds)).By(InOutSine);
}

Routine FishingBoat::Cast(Ref<FishModeController> fish, float seconds)
{
    clickedFish = fish;
    fish->isCatched = true;
    hookHome = hook->WorldPosition();
    line->isLed = true;
    Sequence(rod).Next(Rotate(rod, {0, 0, -30}, seconds * 0.35f)).Next(Rotate(rod, {0, 0, 16}, seconds * 0.4f)).Next(Rotate(rod, {}, 0.3f));
    co_await Animate(this, 0, 1, seconds,
        [this, fish](float way) { hook->SetWorldPosition(hookHome + (fish->Mouth() - hookHome) * way); }).By(InOutSine);
}

/// It swims where it likes, and takes the hook along.
Routine FishingBoat::FollowClickedObject(Ref<FishModeController> fish, float seconds)
{
    Sequence(rod).Next(Rotate(rod, {0, 0, 22}, 0.3f)).Next(Rotate(rod, {0, 0, 10}, 0.25f).Swing(int(seconds / 0.25f) - 3))
        .Next(Rotate(rod, {}, 0.3f));
    co_await Animate(this, 0, 1, seconds, [this, fish](float) { hook->SetWorldPosition(fish->Mouth()); });
}

/// By another point than before: it stays where it is seen.
static void HoldAt(Vec3 grip, Object& thing, Object& parent)
{
    const Vec3 place = thing.ToWorld() * ((grip - thing.pivot) * thing.size);
    StopTweens(thing);
    thing.MoveUnder(parent, Keep::World);
    thing.pivot = grip;
    thing.SetWorldPosition(place);
}

void FishingBoat::Hang(FishModeController& fish)
{
    auto thing = fish.object;
    fish.StopSwimming();
    fish.TakeTaps(false);
    HoldAt({fish.SwimDir > 0 ? 0.92f : 0.08f, 0.46f}, *thing, *BB_Fish);
    Move(thing, {}, 0.25f);
    Sequence(thing).Next(Rotate(thing, {0, 0, 62.0f * float(fish.SwimDir)}, 0.25f))
        .Next(Rotate(thing, {0, 0, 50.0f * float(fish.SwimDir)}, 0.2f).Swing(8));
    Punch(fish.body, &Object::scale, {-0.1f * float(fish.SwimDir), 0.1f}, 0.4f, 3);
}

void FishingBoat::SetFree(FishModeController& fish)
{
    HoldAt({0.5f, 0.5f}, *fish.object, *FishPanel);
    Rotate(fish.object, {}, 0.2f);
    Scale(fish.object, {1, 1, 1}, 0.2f);
}

void FishingBoat::DrawIn(float seconds)
{
    MoveInWorld(hook, hookHome, seconds).Then([this] { line->isLed = false; });
}

// ---- a fish

Routine FishingBoat::PullUp(Ref<FishModeController> fish)
{
    Play("cast");
    co_await Cast(fish, 0.63f);

    Hang(*fish);
    PlayClip("Bite");
    Play("reel", true);
    Scale(fish->object, {0.6f, 0.6f, 1}, 1);
    if (auto badge = fish->object->Find("Badge")) Scale(badge, {}, 0.3f);
    DrawIn(1);
    co_await Seconds(1);
}

/// In a high bow over his head. Only the latest one stays there.
Routine FishingBoat::PutIntoAquarium(Ref<FishModeController> fish)
{
    Play("lift");
    Swing(-128, 1, 62);
    Scale(fish->object, {0.45f, 0.45f, 1}, 1);
    co_await Seconds(1);

    auto thing = fish->object;
    HoldAt({0.5f, 0.5f}, *thing, *BB_Aquarium);
    PlayClip("Fish jump in Aquarium water Splash");
    Scale(thing, {0.3f, 0.3f, 1}, 0.3f);
    Rotate(thing, {}, 0.3f);
    co_await Move(thing, {}, 0.3f).By(InQuad);

    Object& splash = Copy(*BB_Aquarium->Parent()->Find("Splash"), *BB_Aquarium->Parent());
    splash.Show();
    splash.Destroy(1.5f);
    Swing(0, 0.7f);
    if (BB_Aquarium->Children().size() > 1) BB_Aquarium->Children().front()->Destroy();
}

// ---- the others

Routine FishingBoat::OnSpecialFishClick(Ref<FishModeController> creature)
{
    switch (creature->fishType) {
    case FishModeController::Whale: return OnWhale(creature);
    case FishModeController::Electric: return OnElectric(creature);
    case FishModeController::Crab: return OnCrab(creature);
    default: return OnPuffer(creature);
    }
}

/// It takes the boat in tow.
Routine FishingBoat::OnWhale(Ref<FishModeController> whale)
{
    Play("haul");
    PlayClip("Big_Fish Touch");
    co_await Cast(whale, 0.3f);
    co_await FollowClickedObject(whale, 3.4f);

    Move(object, {boatStopPos, Same}, 0.3f);
    whale->isCatched = false;
    whale->SwimOn(25 / 3.0f);
    DrawIn(1);
    Play("reel", true);
    co_await Seconds(1);
    Play("laugh");
}

void FishingBoat::BoatPushAnim()
{
    bool toTheRight = clickedFish->SwimDir > 0 || clickedFish->object->WorldPosition().x > object->WorldPosition().x;
    Move(object, {boatStopPos + (toTheRight ? 20.0f : -20.0f), Same}, 1);
}

/// It tickles up to the tips of his hair.
Routine FishingBoat::OnElectric(Ref<FishModeController> fish)
{
    co_await Cast(fish, 0.3f);
    Play("shock", true);
    PlayClip("Electric_Current");
    eleccurrent_to_pombo->Show();
    co_await FollowClickedObject(fish, 3.2f);

    eleccurrent_to_pombo->Hide();
    fish->isCatched = false;
    fish->SwimOn(25 / 3.0f);
    DrawIn(1);
    Play("laugh");
    co_await Seconds(1);
}

/// It cuts the line.
Routine FishingBoat::OnCrab(Ref<FishModeController> crab)
{
    const float ground = crab->object->position.y;
    Play("tug");
    co_await Cast(crab, 0.3f);
    Hang(*crab);
    MoveInWorld(hook, hook->WorldPosition() + (hookHome - hook->WorldPosition()) * 0.8f, 0.8f);
    co_await Seconds(0.65f);

    for (auto name : {"Body/Left", "Body/Right"}) Punch(crab->object->Find(name), &Object::rotation, {0, 0, 24}, 0.4f, 5);
    co_await Seconds(0.25f);

    PlayClip("Crab Cut Door");
    SetFree(*crab);
    DrawIn(0.4f);
    co_await Move(crab->object, {Same, ground}, 0.45f).By(InQuad).After(0.1f);
    crab->isCatched = false;
    crab->SwimOn(10);
}

/// It has its mouth full of water.
Routine FishingBoat::OnPuffer(Ref<FishModeController> fish)
{
    const float lane = fish->object->position.y;
    PlayClip("Puffer Fish Touch_Change");
    Scale(fish->body, {1.25f * float(fish->SwimDir), 1.25f, 1}, 0.4f).By(OutBack);
    Play("cast");
    co_await Cast(fish, 0.63f);
    Hang(*fish);
    Play("reel", true);
    DrawIn(0.9f);
    co_await Seconds(1);

    SetFree(*fish);
    fish->body->scale.x = std::abs(fish->body->scale.x);    // it looks at him
    co_await MoveInWorld(fish->object, pufferFistPos->WorldPosition(), 0.3f).By(OutBack);
    co_await Seconds(0.2f);

    PlayClip("Puffer Fish mouthWater Throw");
    Scale(fish->body, {1, 1, 1}, 0.3f).By(OutBack);
    Play("splashed");
    Splash_pufferFish->Show();
    co_await Seconds(1.5f);

    Splash_pufferFish->Hide();
    fish->body->scale.x = float(fish->SwimDir);
    co_await Move(fish->object, {Same, lane}, 0.4f).By(InQuad);
    fish->isCatched = false;
    fish->SwimOn(25 / 3.0f);
}
