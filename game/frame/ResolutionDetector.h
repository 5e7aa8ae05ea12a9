#pragma once
#include "kit/kit.h"

/// Shapes of the screen, from narrow to wide. Layouts choose by them.
enum class ScreenType { BelowExtraTallFold6, ExtraTallFold6, ExtraTall, Tall, NormalTall, Normal, Wide, ExtraWide };

/// The shape that a ratio of width to height has. A split screen knows one more.
ScreenType ScreenTypeOf(float ratio, bool multiWindow);

/// The part of the screen that a picture of a bearable shape takes; the rest stays dark. In fractions of the screen.
Rect LetterBoxed(float ratio, float narrowest);

/// Watches the size of the screen and tells all who lay something out.
class ResolutionDetector : public Singleton<ResolutionDetector> {
public:
    static inline Event<Vec3> OnResolutionChangedEvent;             // width and height in pixels

    float AspectRatio = 1.5f;
    ScreenType screenType = ScreenType::BelowExtraTallFold6;

    void CheckResolutionManually();
    void GetNotchInfo();

    void CheckForPauseGame();                                       // shows the pause overlay
    void ResumeGame();
    bool IsPaused() const { return bool(GamePause); }

private:
    void Bind(Binder& b) override;
    void AtCreation() override { CalculateAspectRation(); }
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void CheckResolution();
    void OnSceneChanged();
    void CalculateAspectRation();
    void UpdateLetterboxing();

    Vec3 currentResolution, detectedResolution;
    Ref<Object> letterBox, notch, GamePause;
};

/// Does something whenever the screen has another shape, and once at the first frame.
class FollowsResolution : public Component {
protected:
    void WhenEnabled() override { Listen(ResolutionDetector::OnResolutionChangedEvent, [this](Vec3) { Follow(); }); }
    void AtFirstFrame() override { Follow(); }
    virtual void Follow() = 0;
};
