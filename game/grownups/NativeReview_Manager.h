#pragma once
#include "kit/kit.h"

/// Asks grown-ups for a rating, once on each device: with the store's own question, on the game's page there, or in India with a
/// popup of our own. From a date on it also asks by itself, at four moments. Each decision leaves a line with "QWREVIEW" in the log.
class NativeReview_Manager : public Known<NativeReview_Manager> {
public:
    static bool IsReviewFlowCompleted();                            // somebody has been asked
    static bool IsReviewFlowDateGateActive();                       // the date has come
    static bool IsAutomaticReviewExcluded();                        // by language or country: nobody is asked by itself then
    static void OpenRateUS();                                       // the game's page in the store

    /// Fetches the store's question. It takes a while, and can then be shown once.
    void RequestReviewFlow();
    bool HasQuestion() const { return isRequestSuccess; }

    enum class Cause { Moment, Button, NewTrigger, Stars };
    /// Asks in so many seconds, if it is time to.
    void DisplayReviewConditions(float delay, Cause cause);
    void SpawnRateUs(float delay = 0);                              // our own popup, if the same screen is still on top

    // the moments
    void TryShowReviewAfterOnboarding();
    void TryShowReviewOnSettingsOpen();
    void TryShowReviewFromForParents();
    static void NotifyReturnedFromGameplay();

    // The popup with stars comes at a certain opening of the parents' area.
    bool ShouldSuppressLegacyStarPopup() const;
    void PostponeAutoStarPopup(const std::string& reason);
    void CheckForShareorther();                                     // somebody has shared or printed: it comes sooner, once

private:
    struct Trigger { const char* name; float settles; const char* screen; bool forExcluded; };

    void AtFirstFrame() override;
    Routine FetchQuestion();
    Routine ShowNativeReview(float delay, Cause cause);
    Routine LaunchReviewFlow();
    Routine OpenOwnPopup(float delay);
    void BeginNewFlowReview(Trigger trigger);
    Routine AskBySelf(Trigger trigger);

    bool isRequestSuccess = false, hasFailed = false;               // the last request
    bool isReviewInfoReady = false;                                 // a question is here to be shown
    bool isNewFlowReviewPending = false;                            // one of the four moments is being used
};
