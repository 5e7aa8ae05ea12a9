#include "game/grownups/NativeReview_Manager.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"
#include <iomanip>
#include <sstream>

REGISTER(NativeReview_Manager)

static constexpr std::int64_t firstDate = 1795671902, week = 604800;        // 26 November 2026
static constexpr int early = 80;                                            // devices in a hundred; the others follow a week later

static const bool behindTheGate = GrownUpScreen::Opens(ScreenToOpen::AboutUsNativeReview, [] {
    Prefs::Set("IsReviewFlowCompleted", 1);
    NativeReview_Manager::OpenRateUS();
});

static const char* Word(bool yes) { return yes ? "True" : "False"; }

template <class... Parts> static void Note(const Parts&... parts)
{
    std::ostringstream line;
    line << "QWREVIEW ";
    (line << ... << parts);
    Log::Say(line.str());
}

// ---- who is asked, and from when on

bool NativeReview_Manager::IsReviewFlowCompleted() { return Prefs::GetInt("IsReviewFlowCompleted") == 1; }

static bool wasRolledNow = false;

/// Each device draws a number from 0 to 99, once.
static int RolloutBucket()
{
    int kept = Prefs::GetInt("QWReviewRolloutBucket", -1);
    if (kept >= 0 && kept <= 99) return kept;
    int bucket = Random(0, 100);
    Prefs::Set("QWReviewRolloutBucket", bucket);
    wasRolledNow = true;
    Note("ROLLED ONCE bucket=", bucket, " group=", bucket < early ? "EARLY" : "LATE", " threshold=", early, " previousStoredValue=", kept,
        " (this must appear on the FIRST launch only, never again)");
    return bucket;
}

static std::int64_t DateOfThisDevice() { return firstDate + (RolloutBucket() < early ? 0 : week); }

bool NativeReview_Manager::IsReviewFlowDateGateActive()
{
    std::int64_t date = DateOfThisDevice(), now = Calendar::Now();
    int bucket = RolloutBucket();
    Note("dateGate active=", Word(now >= date), " bucket=", bucket, " group=", bucket < early ? "EARLY" : "LATE", " nowUtc=",
        now, " baseTargetUtc=", firstDate,
        " lateTargetUtc=", firstDate + week, " effectiveTargetUtc=", date, " secondsUntilActive=", date - now);
    return now >= date;
}

static std::string Country() { return ShopController::Instance ? ShopController::Instance->detectedCountryCode : ""; }

bool NativeReview_Manager::IsAutomaticReviewExcluded()
{
    static constexpr std::string_view languages[] = {"HI", "MR", "BN", "TA", "TE", "KN", "GU", "ML", "OR", "PA", "UR", "NE"};
    auto code = Capitals(LocaleManager::Code());
    bool byLanguage = std::ranges::find(languages, code) != std::end(languages);
    Note("exclusion LANGUAGE ", byLanguage ? "matched" : "ok", " selectedLanguage=", code);
    bool byCountry = !byLanguage && (Country() == "IN" || Country() == "IND");
    if (!byLanguage) Note("exclusion COUNTRY ", byCountry ? "matched" : "ok", " detectedCountry=", Country());
    Note("exclusion result excluded=", Word(byLanguage || byCountry));
    return byLanguage || byCountry;
}

void NativeReview_Manager::OpenRateUS()
{
    Prefs::CountUp("RateUsDone");
    ShopController::OpenExternalURL(ConstantData::RATE_US);
}

// ---- each start

static std::string DecodeInstant(std::int64_t moment)
{
    std::time_t time = moment;
    std::ostringstream text;
    text << moment << "  utc=" << std::put_time(std::gmtime(&time), "%F %T");
    text << "  local=" << std::put_time(std::localtime(&time), "%F %T");
    return text.str();
}

static void LogLaunchDiagnostics()
{
    std::int64_t date = DateOfThisDevice(), now = Calendar::Now();
    bool isReached = now >= date;
    Note("===== LAUNCH DIAGNOSTICS =====");
    Note("rollout bucket=", RolloutBucket(), " group=", RolloutBucket() < early ? "EARLY" : "LATE", " threshold=", early,
        " origin=", wasRolledNow ? "ROLLED ONCE, just now" : "restored, unchanged");
    Note("now        ", DecodeInstant(now));
    Note("earlyTarget ", DecodeInstant(firstDate));
    Note("lateTarget  ", DecodeInstant(firstDate + week), "  (= early + ", week, "s)");
    Note("THIS DEVICE ", DecodeInstant(date));
    Note("dateReached=", Word(isReached), " secondsUntilActive=", date - now, " daysUntilActive=", std::fixed,
        std::setprecision(2), double(date - now) / 86400);
    Note("platformSupported=True newFlowLive=", Word(isReached));
    std::string kept;
    for (auto key : {"QWReviewRolloutBucket", "IsReviewFlowCompleted", "ShouldShowNativeReview", "QWNewReviewFlowLaunched", "QWReviewOnboardingTriggerUsed",
                     "NextAutoStarPopUpLaunchCount", "SettingPanelLaunchCount"})
        kept += std::string(" ") + key + "=" + std::to_string(Prefs::GetInt(key));
    Note("prefs", kept);
    Note("===== END LAUNCH DIAGNOSTICS =====");
}

void NativeReview_Manager::AtFirstFrame()
{
    LogLaunchDiagnostics();
    CallAfter(2, [this] { if (Prefs::GetInt("ShouldShowNativeReview") == 1) RequestReviewFlow(); });
}

// ---- the store's own question

void NativeReview_Manager::RequestReviewFlow()
{
    if (Device::HasNetwork() && !IsReviewFlowCompleted()) Run(FetchQuestion());
}

Routine NativeReview_Manager::FetchQuestion()
{
    hasFailed = false;
    auto errand = Device::FetchReview();
    auto* outcome = errand.get();
    co_await Until([outcome] { return outcome->done; });

    hasFailed = !outcome->error.empty();
    isRequestSuccess = !hasFailed;
    isReviewInfoReady |= isRequestSuccess;
    Log::Say("the store's question for a rating: " + (hasFailed ? outcome->error : "here"));
}

Routine NativeReview_Manager::LaunchReviewFlow()
{
    co_await Seconds(0.1f);
    if (!isReviewInfoReady) co_return;

    auto errand = Device::ShowReview();
    auto* outcome = errand.get();
    if (isNewFlowReviewPending) {
        Prefs::Set("QWNewReviewFlowLaunched", 1);
        Note("LAUNCHED native review (new flow) - QWNewReviewFlowLaunched=1");
    }
    co_await Until([outcome] { return outcome->done; });

    Prefs::Set("ShouldShowNativeReview", 0);
    Prefs::Set("IsReviewFlowCompleted", 1);
    isReviewInfoReady = isRequestSuccess = false;
}

// ---- to ask, or not to ask

void NativeReview_Manager::DisplayReviewConditions(float delay, Cause cause)
{
    bool byButton = cause == Cause::Button, byTrigger = cause == Cause::NewTrigger, isOn = UserDataManager::IsRateUsFlowEnable();
    int isDue = Prefs::GetInt("ShouldShowNativeReview");
    auto top = StackManager::Instance->GetPeekScreenName();
    Log::Say("Rate Us :DisplayReviewConditions=" + std::string(Word(isOn)) + "||" + std::to_string(isDue) + " | "
        + std::to_string(IsReviewFlowCompleted()) + " | " + top +
        " | " + Word(byButton));
    Note("DisplayReviewConditions delay=", delay, " isFromButtonClick=",
        Word(byButton), " isFromAboutUs=False isFromNewTriggerFlow=", Word(byTrigger),
        " isUserInitiated=", Word(cause == Cause::Stars), " rateUsEnabled=", Word(isOn), " ShouldShowNativeReview=", isDue,
        " IsReviewFlowCompleted=", int(IsReviewFlowCompleted()), " peekScreen=", top);
    if (cause == Cause::Moment && IsReviewFlowDateGateActive() && IsAutomaticReviewExcluded())
        return Note("BLOCKED automatic prompt at DisplayReviewConditions reason=excludedUser isFromNewTriggerFlow=False");

    if (!isRequestSuccess) RequestReviewFlow();
    bool isEligible = isOn && (isDue == 1 || byTrigger) && !IsReviewFlowCompleted();
    if (!isEligible && !byButton) return;
    if (Country() != "IN" || byTrigger) Stop("show"), Run(ShowNativeReview(delay, cause), "show");
    else if (byButton) Prefs::Set("IsReviewFlowCompleted", 1), ShopController::OpenExternalURL(ConstantData::RATE_US);
    else SpawnRateUs(delay);
}

Routine NativeReview_Manager::ShowNativeReview(float delay, Cause cause)
{
    co_await Seconds(delay);
    if (cause == Cause::Moment && IsReviewFlowDateGateActive() && IsAutomaticReviewExcluded())
        co_return Note("BLOCKED automatic prompt at ShowNativeReview reason=excludedUser");
    if (!UserDataManager::IsRateUsFlowEnable() || (Prefs::GetInt("ShouldShowNativeReview") != 1 && cause != Cause::NewTrigger)) co_return;

    Log::Say("Rate Us : ShowNativeReview:True | " + std::string(Word(isRequestSuccess)) + " | " + Word(cause == Cause::Button));
    if (cause != Cause::Button && !isRequestSuccess) co_return;             // another moment will come
    Prefs::Set("IsReviewFlowCompleted", 1);
    if (cause == Cause::Button) ShopController::OpenExternalURL(ConstantData::RATE_US);
    else Run(LaunchReviewFlow());
}

void NativeReview_Manager::SpawnRateUs(float delay) { Stop("show"), Run(OpenOwnPopup(delay), "show"); }

/// Its button leads to the store: it must not wait for a child on the home when the parents' area has been left meanwhile.
Routine NativeReview_Manager::OpenOwnPopup(float delay)
{
    auto asked = StackManager::Instance->PeekScreen();
    co_await Seconds(delay);
    if (StackManager::Instance->PeekScreen() != asked || asked->name == "RateForGame") co_return;
    Prefs::Set("IsReviewFlowCompleted", 1);
    StackManager::Instance->SpawnUIScreen("RateForGame");
}

// ---- the four moments

static void Skipped(const char* trigger, const std::string& reason) { Note("trigger=", trigger, " SKIPPED reason=", reason); }

void NativeReview_Manager::TryShowReviewAfterOnboarding()
{
    Trigger trigger{"onboardingComplete", 0.75f, "", false};
    if (!IsReviewFlowDateGateActive()) return Skipped(trigger.name, "beforeDateGate");
    if (Prefs::GetInt("QWReviewOnboardingTriggerUsed") == 1) return Skipped(trigger.name, "alreadyUsedThisInstall");
    Prefs::Set("QWReviewOnboardingTriggerUsed", 1);
    BeginNewFlowReview(trigger);
}

void NativeReview_Manager::TryShowReviewOnSettingsOpen()
{
    Trigger trigger{"settingsOpen", 0.1f, "Setting_ScreenNew", false};
    if (!IsReviewFlowDateGateActive()) return Skipped(trigger.name, "beforeDateGate");
    BeginNewFlowReview(trigger);
}

void NativeReview_Manager::TryShowReviewFromForParents()
{
    Trigger trigger{"forParents5s", 0, "AboutUs_Popup", false};
    auto top = StackManager::Instance->GetPeekScreenName();
    if (!IsReviewFlowDateGateActive()) return Skipped(trigger.name, "beforeDateGate");
    if (top != trigger.screen) return Skipped(trigger.name, "notTopMostScreen peekScreen=" + top);
    BeginNewFlowReview(trigger);
}

void NativeReview_Manager::NotifyReturnedFromGameplay()
{
    Trigger trigger{"modeComplete", 2.5f, "MainScreen", true};
    if (!Instance) return;
    if (!IsReviewFlowDateGateActive()) return Skipped(trigger.name, "beforeDateGate");
    if (Prefs::GetInt("isCertificateUnlockMaskPopupShow") == 1) return Skipped(trigger.name, "certificatePopupQueued");
    Instance->BeginNewFlowReview(trigger);
}

void NativeReview_Manager::BeginNewFlowReview(Trigger trigger)
{
    if (IsReviewFlowCompleted()) return Skipped(trigger.name, "IsReviewFlowCompleted(alreadyAskedThisInstall)");
    if (!UserDataManager::IsRateUsFlowEnable()) return Skipped(trigger.name, "rateUsFlowDisabled");
    bool isExcluded = IsAutomaticReviewExcluded();
    if (trigger.forExcluded && !isExcluded) return Skipped(trigger.name, "notAnExcludedMarket(thisTriggerIsForIndiaOnly)");
    if (isExcluded && !trigger.forExcluded) return Skipped(trigger.name, "excludedUser");
    if (isNewFlowReviewPending) return Skipped(trigger.name, "anotherNewTriggerAlreadyPending");
    isNewFlowReviewPending = true;
    Note("trigger=", trigger.name, " ACCEPTED settleDelay=", trigger.settles, " pollStep=0.25 pollTimeout=8");
    Run(AskBySelf(trigger));
}

/// A store that has no such question says so at once, and nobody needs to wait for it.
Routine NativeReview_Manager::AskBySelf(Trigger trigger)
{
    if (trigger.settles > 0) co_await Seconds(trigger.settles);
    auto isReady = [this] { return isRequestSuccess && isReviewInfoReady; };
    auto state = [this] { return std::string(" isRequestSuccess=") + Word(isRequestSuccess) + " reviewInfoReady=" + Word(isReviewInfoReady); };
    auto aborted = [this, trigger](std::string reason) {
        isNewFlowReviewPending = false, Note("trigger=", trigger.name, " ABORTED reason=", reason);
    };
    if (!isReady()) Note("trigger=", trigger.name, " requesting review flow", state()), RequestReviewFlow();
    float waited = 0;
    for (; !isReady() && !hasFailed && waited < 8; waited += 0.25f) co_await Seconds(0.25f);
    Note("trigger=", trigger.name, " poll finished waitedSeconds=", waited, state());

    auto top = StackManager::Instance->GetPeekScreenName();
    if (!isReady()) co_return aborted("storeNotReadyWithinTimeout (one-shot NOT consumed)");
    if (IsReviewFlowCompleted()) co_return aborted("racedWithAnotherTrigger");
    if (top.find(trigger.screen) == top.npos) co_return aborted("screenNoLongerTopMost peekScreen=" + top);
    Note("trigger=", trigger.name, " HANDING OFF to DisplayReviewConditions");
    DisplayReviewConditions(0, Cause::NewTrigger);
    co_await Seconds(3);                                                    // until the question has come

    isNewFlowReviewPending = false;
    Note("trigger=", trigger.name, " settled newFlowLaunched=", Word(Prefs::GetInt("QWNewReviewFlowLaunched") == 1));
}

// ---- when the stars come by themselves

bool NativeReview_Manager::ShouldSuppressLegacyStarPopup() const
{
    if (!IsReviewFlowDateGateActive()) return false;
    const char* reason = IsAutomaticReviewExcluded() ? "excludedUser" : Prefs::GetInt("QWNewReviewFlowLaunched") == 1 ? "newFlowAlreadyLaunchedReview"
                       : isNewFlowReviewPending ? "newFlowReviewPending" : nullptr;
    if (reason) Note("legacy star popup SUPPRESSED reason=", reason);
    return reason;
}

void NativeReview_Manager::PostponeAutoStarPopup(const std::string& reason)
{
    static constexpr int step = 5;
    int planned = Prefs::GetInt("NextAutoStarPopUpLaunchCount"), next = planned < step ? step : planned + step;
    Prefs::Set("NextAutoStarPopUpLaunchCount", next);
    Note("POSTPONED legacy star popup reason=", reason, " cooldown=", step, " NextAutoStarPopUpLaunchCount ", planned, " -> ", next);
}

void NativeReview_Manager::CheckForShareorther()
{
    int planned = Prefs::GetInt("NextAutoStarPopUpLaunchCount"), launch = Prefs::GetInt("CurrentLaunchCountForInitalHelp");
    if (planned < 1 || Prefs::GetInt("sharecall")) return;
    Prefs::Set("sharecall", 1);
    Prefs::Set("NextAutoStarPopUpLaunchCount", planned - launch > 5 ? planned - 5 : launch);
}
