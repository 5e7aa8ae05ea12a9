#include "game/outreach/starforgame.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/grownups/FeedbackForm.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/prefs.h"

REGISTER(starforgame)

void starforgame::Bind(Binder& b)
{
    b("MainContainer", MainContainer)("ThankFor4Container", ThankFor4Container)("ThankFor5Container", ThankFor5Container)
     ("fiveStars", fiveStars)("heart", heart)("Confetti", Confetti)("hand", hand)("title", title)
     ("txt_5starLoveGame", txt_5starLoveGame)("row", row)("parents", parents)("audio_ThumsUp", audio_ThumsUp)
     ("OnSendBtnClick", &starforgame::OnSendBtnClick)("Close_Button_Pressed", &starforgame::Close_Button_Pressed);
}

void starforgame::WhenEnabled()
{
    PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("pleaseeeee"));
    Listen(StarForRateUs::OnClickEvent, [this](int stars) { eventGet(stars); });
    for (auto& parent : parents) parent->Play("wave"), parent->Queue("idle", true);
    Run(ShowTheWay());
}

/// At every other opening.
Routine starforgame::ShowTheWay()
{
    co_await Seconds(0.5f);
    if (Prefs::CountUp("AlternateAnimation") % 2 == 0) co_return;
    co_await Seconds(0.6f);

    if (!row->curr_Star) hand->Get<HelpingHand>()->Pull(row->object->Find("1"), row->object->Find("5"), 1);
}

// ---- so many stars

void starforgame::eventGet(int stars)
{
    if (isClosePressed) return;
    if (stars == 5) Run(ThankForFive());
    else if (ShopController::pages["Feedback"].empty()) Run(Thank("txtThanksForFeedBack", 3));
    else setTextWithID(*title, "txtThankYou"), Turn(ThankFor4Container);
}

void starforgame::Turn(Ref<Object> page)
{
    for (auto& other : {MainContainer, ThankFor4Container, ThankFor5Container}) other->Show(other == page);
}

Routine starforgame::Thank(std::string words, float seconds)
{
    setTextWithID(*title, "txtThankYou");
    setTextWithID(*txt_5starLoveGame, words);
    Turn(ThankFor5Container);
    PlayBeside(*this, audio_ThumsUp);
    co_await Seconds(seconds);
    Close();
}

Routine starforgame::ThankForFive()
{
    heart->Hide();
    fiveStars->Show();
    Confetti->Show();
    for (auto& parent : parents) parent->Play("clap"), parent->Queue("idle", true);
    return Thank("txt_rateThanks", 3);
}

// ---- a letter

void starforgame::OnSendBtnClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] { Run(Send()); });
}

Routine starforgame::Send()
{
    auto form = ThankFor4Container->Get<FeedbackForm>();
    co_await form->PostUserFeedback(ShopController::pages["Feedback"], LocaleManager::Instance->currentLocale.languageName);
    if (form->hasArrived) co_await Thank("txtThanksForFeedBack", 2);
    else StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup");
}

// ---- it closes

void starforgame::Close_Button_Pressed()
{
    if (!gameInputController::Instance->canInput || isClosePressed) return;
    isClosePressed = true;
    gamePlaySound::Click();
    StopRoutines();
    Confetti->Hide();
    Fade(object, 0, 0.2f);
    CallAfter(0.5f, [this] { Close(); });
}

/// It goes alone, whatever lies over it by then.
void starforgame::Close()
{
    isClosePressed = true;
    StackManager::Instance->TakeOut(object);
    object->Destroy();
    StackManager::Instance->EventFireForScreenChange();
}

void starforgame::WhenDisabled()
{
    if (StackManager::Instance && NativeReview_Manager::Instance->IsActive()) Keep(row->curr_Star);
}

/// What was given says when the stars come again, and whether the store asks, too.
void starforgame::Keep(int stars)
{
    bool isInArea = bool(StackManager::Instance->CanvasUI().Find("Setting_ScreenNew"));
    if (stars == 5) {
        Prefs::Set("GivenNumberOfStar", 5);
        Prefs::Set("ShouldShowNativeReview", 1);
        FiveStars.Raise();
    } else if (stars && isInArea) {
        Prefs::Set("GivenNumberOfStar", stars);
        Prefs::Set("FromCallAtFive", 1);
        Prefs::CountUp("DisLikeCounter");
    }
    int next = Prefs::GetInt("NextAutoStarPopUpLaunchCount");
    if (stars < 5 && next == 0) Prefs::Set("NextAutoStarPopUpLaunchCount", 6);
    bool isIndia = ShopController::Instance->detectedCountryCode == "IN";
    if (stars == 5 && next == 6 && isIndia && !Prefs::GetInt("FromCallAtFive")) NativeReview_Manager::Instance->SpawnRateUs();
}
