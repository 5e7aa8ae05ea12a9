#include "game/modes/fishing/FishingModeContent.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/Words.h"
#include "game/modes/fishing/FishingMode_GamePlay.h"

REGISTER(FishingModeContent)

static constexpr float gap = 130, overlap = 0.8f, fishSpawnTimeDiff = 1;

void FishingModeContent::Bind(Binder& b)
{
    b("screen", screen)("FishPanel", FishPanel)("DarkPanel", DarkPanel)("JumpSplash", JumpSplash)
     ("lstFishesTemplate", lstFishesTemplate)("lstSpecialFishesTemplate", lstSpecialFishesTemplate)("darkFish", darkFish)
     ("lstBubbles", lstBubbles)("lstRandomPosY", lstRandomPosY)("JumpUP", JumpUP)("JumpDown", JumpDown)
     ("Rotate2Clip", Rotate2Clip)("DanceClip", DanceClip)("JumphappyClips", JumphappyClips)
     ("Rotate1FastGoingClips", Rotate1FastGoingClips);
}

void FishingModeContent::AtFirstFrame()
{
    Shuffle(lstFishesTemplate);
    Shuffle(lstSpecialFishesTemplate);
    CallEvery(2, 4, [this] { ShowBubbles(); });
}

void FishingModeContent::ShowBubbles()
{
    for (auto& bubbles : lstBubbles) bubbles->Hide();
    Shuffle(lstBubbles);
    lstBubbles.front()->Show();
}

// ---- lanes

static Vec3 FishSize(const FishModeController& fish) { return fish.object->size; }

/// Where one comes in: nothing of it is seen yet, and nobody waits for it.
float FishingModeContent::Outside(const FishModeController& fish) const { return (screenWidth + FishSize(fish).x) / 2 + 5; }

/// One that swims the other way blocks it, and so does one that is still too near the place where the new one comes in.
bool FishingModeContent::IsLaneFree(Lane lane, const FishModeController& fish) const
{
    const Vec3 size = FishSize(fish);
    return std::ranges::none_of(FishPanel->FindAll<FishModeController>(), [&](auto& other) {
        const Vec3 at = other->object->position, its = FishSize(*other);
        if (other->isCatched || std::abs(at.y - lane.y) >= (its.y + size.y) / 2 * overlap) return false;
        if (other->SwimDir != lane.direction || other->fishType == FishModeController::Crab || fish.fishType == FishModeController::Crab) return true;
        return at.x * float(lane.direction) + Outside(fish) < gap + (its.x + size.x) / 2;
    });
}

std::optional<FishingModeContent::Lane> FishingModeContent::TryPickFreeLane(const FishModeController& fish, const std::vector<float>& lanes) const
{
    std::vector<Lane> candidates;
    for (float y : lanes) candidates.push_back({y, 1}), candidates.push_back({y, -1});
    Shuffle(candidates);
    for (auto& lane : candidates)
        if (IsLaneFree(lane, fish)) return lane;
    return {};
}

FishModeController& FishingModeContent::Add(Pattern pattern, Object& panel, Lane lane)
{
    Object& made = Copy(*pattern->object, panel);
    made.name = pattern->object->name;
    auto fish = made.Get<FishModeController>();
    made.position = {-float(lane.direction) * Outside(*fish), lane.y};
    made.Show();
    fish->StartMoving(lane.direction, screenWidth);
    return *fish;
}

bool FishingModeContent::IsTooSoon(float apart) const { return Clock::Now() - lastFishGenerateTime < apart; }

// ---- fish with numbers

/// Two of every five, in any order; but while none is there the next one has it, so that nobody has to wait long.
bool FishingModeContent::HasRightNumber()
{
    if (rightTurns.empty()) rightTurns = {1, 2, 3, 4, 5}, Shuffle(rightTurns);
    auto isRight = [](int place) { return place == 1 || place == 4; };
    bool isThere = std::ranges::any_of(FishPanel->FindAll<FishModeController>(), [this](auto& fish) {
        return fish->txtVal == screen->RightAnswer && !fish->isCatched;
    });
    auto next = isThere ? rightTurns.begin() : std::ranges::find_if(rightTurns, isRight);
    if (next == rightTurns.end()) return true;     // both are caught already
    bool has = isRight(*next);
    rightTurns.erase(next);
    return has;
}

Routine FishingModeContent::GenerateFish()
{
    if (fishIndex == lstFishesTemplate.size()) fishIndex = 0, Shuffle(lstFishesTemplate);
    auto pattern = lstFishesTemplate[fishIndex++];
    std::optional<Lane> lane;
    for (float apart = fishSpawnTimeDiff; screen->isBetweenNumbers || IsTooSoon(apart)
        || !(lane = TryPickFreeLane(*pattern, lstRandomPosY)); apart = 2.5f)
        co_await Seconds(0.5f);                             // many may be waiting here, and shall not come as a wall
    if (std::ranges::count_if(FishPanel->Children(), [](auto& fish) { return fish->name.starts_with("Fish_"); }) > 9) co_return;

    auto& fish = Add(pattern, *FishPanel, *lane);
    lastFishGenerateTime = Clock::Now();
    fish.txtVal = screen->isFunLevel || HasRightNumber() ? screen->RightAnswer : screen->TakeWrongAnswer();
    fish.object->Find("Badge")->Show(!screen->isFunLevel);
    WriteNumber(*fish.object->Get<Text>("Badge/Text"), fish.txtVal);
    if (!screen->isFunLevel && fish.txtVal == screen->RightAnswer) screen->HandHelp(fish.object);
}

void FishingModeContent::FunLevelStart(int answer)
{
    for (auto& fish : FishPanel->FindAll<FishModeController>()) fish->LoseNumber(answer);
}

void FishingModeContent::OnGone(FishModeController& fish)
{
    if (fish.fishType == FishModeController::Dark) GenerateDarkFish();
    else if (fish.fishType == FishModeController::Normal) Run(screen->isFunLevel ? GenerateSpecialFish(0) : GenerateFish());
    else Run(GenerateSpecialFish(0.2f));
    fish.object->Destroy();
}

// ---- the others

void FishingModeContent::GenerateDarkFish()
{
    if (freshLanes.empty()) freshLanes = lstRandomPosY, Shuffle(freshLanes);
    float y = freshLanes.back();
    freshLanes.pop_back();
    auto& fish = Add(darkFish, *DarkPanel, {y < -130 ? 0 : y, Random(2) ? 1 : -1});
    fish.object->scale = Vec3{1, 1, 1} * Random(0.6f, 1.0f);
}

/// One that is not there yet.
FishingModeContent::Pattern FishingModeContent::NextSpecial()
{
    for (;;) {
        if (specFishIndex == lstSpecialFishesTemplate.size()) specFishIndex = 0, Shuffle(lstSpecialFishesTemplate);
        auto pattern = lstSpecialFishesTemplate[specFishIndex++];
        if (std::ranges::none_of(FishPanel->Children(), [&](auto& fish) { return fish->name == pattern->object->name; })) return pattern;
    }
}

/// The crab walks on the ground, the dolphin needs the air above it, and the whale needs room.
std::vector<float> FishingModeContent::LanesOf(const FishModeController& special) const
{
    switch (special.fishType) {
    case FishModeController::Crab: return {-222};
    case FishModeController::Dolphin: return {-20};
    case FishModeController::Whale: return {-60};
    default: return {0, -70, -130};
    }
}

/// Two at a time; who comes too late for that is an ordinary fish.
Routine FishingModeContent::GenerateSpecialFish(float delay)
{
    co_await Seconds(delay);
    for (;; co_await Seconds(0.5f)) {
        auto specials = std::ranges::count_if(FishPanel->Children(), [](auto& fish) { return fish->name.starts_with("SpecialFish_"); });
        if (specials > 1 || !screen->isFunLevel || screen->isBetweenNumbers) co_return co_await GenerateFish();
        if (IsTooSoon(fishSpawnTimeDiff)) continue;
        auto pattern = NextSpecial();                       // who has no room lets another go first
        auto lane = TryPickFreeLane(*pattern, LanesOf(*pattern));
        if (!lane) continue;
        Add(pattern, *FishPanel, *lane);
        lastFishGenerateTime = Clock::Now();
        co_return;
    }
}

// ---- the dolphin's water and voice

void FishingModeContent::Splash(float x)
{
    Object& splash = Copy(*JumpSplash, *JumpSplash->Parent());
    splash.position.x = x;
    splash.Show();
    splash.Destroy(2);
}

void FishingModeContent::PlayDolphinJumpSounds(float delay, bool isUp) { PlayBeside(*this, isUp ? JumpUP : JumpDown, delay); }

void FishingModeContent::PlayDolphinSounds(DolphinState trick)
{
    auto next = [](std::vector<Clip>& clips) { return std::ranges::rotate(clips, clips.begin() + 1), clips.back(); };
    PlayBeside(*this, trick == DolphinState::Dance ? DanceClip : trick == DolphinState::Rotate2 ? Rotate2Clip
        : next(trick == DolphinState::Rotate1 ? Rotate1FastGoingClips : JumphappyClips));
}
