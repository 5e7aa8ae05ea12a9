#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"

// Small popups that lead to the game's page in the store.

namespace {

void Leave() { StackManager::Instance->Close(); }

/// "RateForGame": in India it takes the place of the store's own question.
class RatebyBtnClick : public Component {
    void Bind(Binder& b) override
    {
        b("hand", hand)("button", button)("corner", corner)("RatebtnClick", &RatebyBtnClick::RatebtnClick)
         ("Close_Button_Pressed", &RatebyBtnClick::Close_Button_Pressed);
    }

    void WhenEnabled() override
    {
        gameInputController::Instance->DisableInputForDelay(2);
        CallAfter(2, [this] { hand->Get<HelpingHand>()->Tap(corner); });
    }

    void RatebtnClick()
    {
        GameUIController::Instance().Press(button, 0.4f, [] { Leave(), NativeReview_Manager::OpenRateUS(); });
    }

    /// Who gave five stars and goes no further is asked again, later.
    void Close_Button_Pressed(Ref<Object> pressed)
    {
        gameInputController::Instance->DisableInputForDelay(0.5f);
        gamePlaySound::Click();
        GameUIController::Instance().Object_Scale_Animation(pressed);
        CallAfter(0.2f, [] {
            if (Prefs::GetInt("GivenNumberOfStar") == 5 && !Prefs::GetInt("NextAutoStarPopUpLaunchCount"))
                for (auto [key, value] : {std::pair{"NextAutoStarPopUpLaunchCount", 6}, {"closedRateForGameWithoutRateUs", 1}})
                    Prefs::Set(key, value);
            Leave();
        });
    }

    Ref<Object> hand, button, corner;                       // there the hand hides no words
};

/// Asks, and takes no for an answer.
class RateUs_Game : public Component {
    void Bind(Binder& b) override
    {
        b("onRateUsButtonClick", &RateUs_Game::onRateUsButtonClick)("onCloseButtonClicked", &RateUs_Game::onCloseButtonClicked);
    }

    void onRateUsButtonClick()
    {
        if (!gameInputController::Instance->canInput) return;
        gamePlaySound::Click();
        gameInputController::Instance->DisableInputForDelay(0.5f);
        CallAfter(0.3f, [] { Leave(), NativeReview_Manager::OpenRateUS(); });
    }

    void onCloseButtonClicked()
    {
        if (!gameInputController::Instance->canInput) return;
        gamePlaySound::Click();
        gameInputController::Instance->DisableInputForDelay(0.5f);
        CallAfter(0.3f, [] { Leave(); });
    }
};

/// Below a button that leads to the store. In English it names the store.
class ReviewText : public Component {
    void Bind(Binder& b) override { b("otherLanguageID", otherLanguageID); }

    void WhenEnabled() override
    {
        Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { Write(); });
        Write();
    }

    void Write()
    {
        static const std::map<std::string, std::string> stores = {{"google", "Please Visit Google Play Store To Review"},
            {"ios", "Please Visit App Store To Review"},
            {"amazon", "Please Visit Amazon Appstore To Review"}, {"samsung", "Please Visit Samsung App Store To Review"}};
        auto store = stores.find(ConstantData::MarketPlace);
        bool isNamed = LocaleManager::Code() == "EN" && store != stores.end();
        WriteWords(*object->Get<Text>(), isNamed ? store->second : LocaleManager::Instance->GetTextFromID(otherLanguageID));
    }

    std::string otherLanguageID;
};

}
REGISTER(RatebyBtnClick)
REGISTER(RateUs_Game)
REGISTER(ReviewText)
