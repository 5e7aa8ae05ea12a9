#pragma once
#include "game/gameplay/GiftBoxScreen.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/tracing/BeeSpineAnimation.h"
#include "game/modes/tracing/TracedDigit.h"
#include "game/savedata/UserDataManager.h"

/// Writing numbers: digit by digit and stroke by stroke a finger lights up a bright pattern. A small friend goes along with
/// it, and Pombo is glad of each stroke. Then comes the next number, or the same one once more.
class DrawlinGameplay : public ModeBase {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;
    void WhenResized() override;
    void WhenDisabled() override;
    Routine OnNextButtonClick() override;
    Routine OnRetryButtonClick() override;
    void OnBeforeChangeScreen() override;

    // the number
    bool StartLoading();
    void Arrange();
    Routine Begin();
    Routine NextFunCalling(int next);
    Routine RideOn();
    Routine PopUp();
    bool Repeats() const;
    int NextNumber() const;
    void SayLetterSoundIn(float seconds);
    void SayLetterSound();

    // its strokes
    Routine Write();
    Routine WriteStroke(bool isFirst);
    void ShowHow();
    void Sparkle(Vec3 place);                               // on the panel
    bool Touch(Vec3 pixel);
    void MouseUpCall();
    void PlayTracingAudioNew();
    Vec3 OnPanel(Vec3 place) const;                         // of the digit that is written
    TracedDigit& Digit() const { return *digits[current]; }

    // what is done
    Routine LetterTracingComplete();
    Routine taskComplete();
    void saveData();

    Ref<Object> MainPanel, NewRoot, shadow, trail;
    Ref<HelpingHand> hand;
    Ref<GiftBoxScreen> GiftBox;
    std::vector<Ref<BeeSpineAnimation>> companions;         // one a number, in turn
    std::vector<Sprite> patterns;
    std::array<Clip, 12> traceSounds;
    Clip dotpresent, trace_last, ToneTaskComplete, AudianceCheers;

    int number = 1, current = 0;
    std::vector<Ref<TracedDigit>> digits;                   // from the left
    Ref<BeeSpineAnimation> companion;
    int companionsSeen = 0, repeatCount = 0, praisesSaid = 0, strokesDrawn = 0;
    double nextTraceSound = 0, numberIsSaid = 0;            // when
    Ref<Object> confetti;                                   // confetti

    bool tracingAvailable = false, accepted = false;
    int drawingFinger = -1;
    std::map<int, Vec3> places;                             // of all fingers, in pixels, a frame ago
    bool hasSaidNo = false;                                 // once, until no finger is left
    std::vector<Vec3> line;                         // of this stroke, in the world
    UserDataManager::Strokes drawn;
};
