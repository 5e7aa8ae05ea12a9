#include "game/keys/HighlightColorChange.h"
#include "game/frame/StackManager.h"

REGISTER(HighlightColorChange)

void HighlightColorChange::Bind(Binder& b)
{
    b("defaultColor", defaultColor)("SettingColor", SettingColor)("SettingColor_New", SettingColor_New)("NEW_Higlight", NEW_Higlight)("GrownUp", GrownUp)("Moreapp", Moreapp);
}

void HighlightColorChange::WhenEnabled()
{
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string screen) { OnScreenStatusUpdatedEventFire(screen); });
    OnScreenStatusUpdatedEventFire(StackManager::Instance ? StackManager::Instance->GetPeekScreenName() : "LetterSelection");
}

void HighlightColorChange::OnScreenStatusUpdatedEventFire(const std::string& screenName)
{
    static constexpr Color HomeColor{1, 0.82f, 0.05f, 0.9f};
    const std::map<std::string, Color> colours = {
        {"MainScreen", HomeColor}, {"MoreAppsScreen", Moreapp},
        {"LetterSelection", NEW_Higlight}, {"AboutUs_Popup", NEW_Higlight}, {"ModeToDisplay", NEW_Higlight}, {"HideMainScreenButtons", NEW_Higlight},
        {"ModifyGrownUpScreen", NEW_Higlight}, {"Setting_ScreenNew", NEW_Higlight},
        {"GrownUPScreen", GrownUp}, {"GrownUPScreen_OurMission", GrownUp}, {"GrownUPScreenForUserSelect", GrownUp},
        {"Dropdown List", SettingColor}, {"RateForGame", SettingColor}, {"workSheetPopup", SettingColor}, {"YoutubeWatchVideoScreen", SettingColor},
        {"OnBoardingHelpPopup", SettingColor},
        {"PomboFriendsmainscreen", SettingColor_New}, {"LanguageChangePopup", SettingColor_New}, {"CertificateZoomPopup", SettingColor_New},
        {"InitialLanguageSelect", SettingColor_New}};
    auto found = colours.find(screenName);
    for (auto& image : object->FindAll<Image>(Among::All)) image->color = found == colours.end() ? defaultColor : found->second;
}
