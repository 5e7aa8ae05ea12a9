#pragma once
#include "game/modes/maze_hunt/MazeToken.h"

/// What the maze's screen tells: the number asked for, on a card and then on the plank above, and how many are found.
class MazeHuntUIController : public Component {
public:
    void HideAllImmediate();
    /// The card shows a number for so many seconds, and goes.
    void ShowTargetPreview(int target, const BadgeStyle& look, float holdSeconds, Callback<void()> onClosed);
    void ShowBanner(int target, const BadgeStyle& look);
    void HideBanner();
    void SetProgress(int collected, int total);

    // For mazes to come: this one shows none of these messages.
    void ShowToast(const std::string& message, float holdSeconds);
    void ShowCompleteOverlay(int target);
    void HideCompleteOverlay() { completeOverlayRoot->Hide(); }
    static std::string WrongText(int target) { return Words("txt_mazehunt_wrong", target); }
    static std::string AllFoundText() { return Words("txt_mazehunt_allfound"); }
    static std::string FoundAllText(int target) { return Words("txt_mazehunt_foundall", target); }
    static std::string DragHintText(int target) { return Words("txt_mazehunt_draghint", target); }

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    static std::string Words(const std::string& id, int number = 0);
    void ApplyBannerText();
    void ApplyProgress();

    Ref<Object> previewCard, bannerRect, toastRect, completeOverlayRoot, completeBox;
    Ref<MazeToken> previewToken, bannerToken;
    Ref<Text> bannerText, progressText, toastText, completeTitleText, completeSubtitleText;
    Vec3 bannerShownPos, toastShownPos, completeBoxShownPos;
    int progressCollected = 0, progressTotal = 0;
};
