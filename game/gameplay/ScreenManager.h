#pragma once
#include "kit/kit.h"

/// Paces the rewards: after every third item a surprise comes before the next one. All number games share the count.
class ScreenManager : public Known<ScreenManager> {
public:
    int CompletionCount = 1;
    std::vector<int> SpecialScreenList{1, 2, 3};            // Pombo's performances, and which one is next
    int PomboSpecialScreenCounter = 0;
    std::vector<std::string> ScreenNamesforGame;            // the surprises in the order in which they come

    /// Asked at the end of each item, when its things are put away: whether a certificate or a surprise comes before the next.
    /// When that is over, Next is pressed once more, and then nothing does:
    ///     if (ScreenManager::Instance->RewardComesFirst()) co_return;
    bool RewardComesFirst();

    /// Asked once after each item, and once more when the game goes on after a surprise.
    bool isNextScreenSpecialScreen();
    void SpawnSpecialScreen();
    void OnCloseButtonPressed();                            // the child is done with it: the game goes on
    bool checkPreiousScreen() const { return bool(shownSurprise); }
    void DestroyPreviousScreens();

private:
    void AtCreation() override;
    Routine Surprise(std::string name);

    bool specialScreenShown = false;
    Ref<Object> shownSurprise;
};
