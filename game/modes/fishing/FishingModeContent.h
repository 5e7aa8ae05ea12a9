#pragma once
#include "game/modes/fishing/FishModeController.h"
#include "kit/sound/sound.h"
#include <optional>

/// The sea: whatever swims in it comes from here. Fish keep to lanes, and never swim into each other.
class FishingModeContent : public Component {
public:
    float screenWidth = 1136;
    Ref<Object> FishPanel;

    Routine GenerateFish();                                 // with a number; in a fun level without
    void GenerateDarkFish();
    Routine GenerateSpecialFish(float delay);
    void OnGone(FishModeController& fish);                  // it has left the screen: the next one of its kind comes
    /// A number has been chosen: the first fish that comes has it.
    void BeginNumber() { rightTurns.clear(); }
    /// All that swim now are done with, and hurry off.
    void FunLevelStart(int answer);

    void Splash(float x);                                   // at the surface
    void PlayDolphinSounds(DolphinState trick);
    void PlayDolphinJumpSounds(float delay, bool isUp);

private:
    struct Lane { float y; int direction; };
    using Pattern = Ref<FishModeController>;

    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void ShowBubbles();
    FishModeController& Add(Pattern pattern, Object& panel, Lane lane);
    std::optional<Lane> TryPickFreeLane(const FishModeController& fish, const std::vector<float>& lanes) const;
    bool IsLaneFree(Lane lane, const FishModeController& fish) const;
    float Outside(const FishModeController& fish) const;
    std::vector<float> LanesOf(const FishModeController& special) const;
    bool IsTooSoon(float apart) const;                      // for another one, so many seconds after the last
    bool HasRightNumber();
    Pattern NextSpecial();

    Ref<FishingMode_GamePlay> screen;
    Ref<Object> DarkPanel, JumpSplash;
    std::vector<Pattern> lstFishesTemplate, lstSpecialFishesTemplate;
    Pattern darkFish;
    std::vector<Ref<Object>> lstBubbles;
    std::vector<float> lstRandomPosY, freshLanes;   // the lanes, and those that dark fish have not had yet
    std::vector<int> rightTurns;                   // two of five have the right number
    size_t fishIndex = 0, specFishIndex = 0;
    double lastFishGenerateTime = -10;
    Clip JumpUP, JumpDown, Rotate2Clip, DanceClip;
    std::vector<Clip> JumphappyClips, Rotate1FastGoingClips;        // they take turns
};
