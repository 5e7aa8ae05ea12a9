#include "game/home/ModeVisibilityToggle.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/home/MainMenuLayout.h"
#include "game/home/MainScreen.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"

REGISTER(ModeVisibilityToggle)
REGISTER(HideMainScreenButtons)

// ---- a game

void ModeVisibilityToggle::AtCreation()
{
    Listen(object->Get<Toggle>()->Changed, [this](bool on) { OnChange(on); });
}

void ModeVisibilityToggle::WhenEnabled()
{
    object->Get<Toggle>()->Set(UserDataManager::GetReportCardElementData("ReportCardData", key) != "off", false);
}

void ModeVisibilityToggle::OnChange(bool on)
{
    gamePlaySound::Click();
    UserDataManager::SetReportCardElementData("ReportCardData", key, on ? "on" : "off");
    if (MainMenuLayout::Instance) MainMenuLayout::Instance->Apply();
}

// ---- the home's extras

void HideMainScreenButtons::Bind(Binder& b)
{
    b("options", options)("IsPomboFriend", &HideMainScreenButtons::IsPomboFriend)("IsOurStory", &HideMainScreenButtons::IsOurStory)
     ("IsPomboRoom", &HideMainScreenButtons::IsPomboRoom)("onCloseClick", &HideMainScreenButtons::onCloseClick);
}

/// In a car there is no shop: the two others stand in the middle.
void HideMainScreenButtons::WhenEnabled()
{
    options[0]->Set(!UserDataManager::EnableDisableShopBtn(), false);
    options[1]->Set(UserDataManager::GetPrefsValueInt("IsOurStory", 0), false);
    options[2]->Set(UserDataManager::GetPrefsValueInt("IsPomboRoom", 0), false);
    if (!Device::IsCarDisplay()) return;
    float step = options[1]->object->Parent()->position.x - options[0]->object->Parent()->position.x;
    options[0]->object->Parent()->Hide();
    for (int i : {1, 2}) options[size_t(i)]->object->Parent()->position.x = (float(i) - 1.5f) * step;
}

void HideMainScreenButtons::Hide(const std::string& preference, bool hidden)
{
    gamePlaySound::Click();
    UserDataManager::SetPrefsValue(preference, hidden ? "1" : "0");
    MainScreen::Instance->CheckMainScreenBtnOnOFF();
}

void HideMainScreenButtons::onCloseClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}
