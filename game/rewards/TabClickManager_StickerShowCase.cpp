#include "game/rewards/TabClickManager_StickerShowCase.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/order.h"
#include "kit/files/prefs.h"

REGISTER(TabClickManager_StickerShowCase)

void TabClickManager_StickerShowCase::Open(bool onCertificates)
{
    auto& stack = *StackManager::Instance;
    if (stack.CanvasUI().Find("Toy-StickerCollector")) return;
    stack.SpawnUIScreen("Toy-StickerCollector").Get<TabClickManager_StickerShowCase>()->isShowCertificateTab = onCertificates;
}

void TabClickManager_StickerShowCase::Bind(Binder& b)
{
    b("tabs", tabs)("contents", contents)("OnTabBtnClick", &TabClickManager_StickerShowCase::OnTabBtnClick)
     ("OnCloseBtnClicked", &TabClickManager_StickerShowCase::OnCloseBtnClicked);
}

void TabClickManager_StickerShowCase::WhenDisabled()
{
    if (auto& stack = StackManager::Instance) stack->isBackFromGamePlay = false, CertificatesManager::Instance->EndVisit();
}

static bool IsSeen(const char* key) { return UserDataManager::GetPrefsValueInt(key, 0); }

void TabClickManager_StickerShowCase::AtFirstFrame()
{
    for (size_t i = 0; i < tabs.size(); ++i) MainTabBtnSelect.push_back({tabs[i], contents[i]});
    BgMusicController::Instance->playAudio(AssetBundleManager::LoadAudioFromAssetBundle("my_collection"), BgMusicController::_Vocal);
    for (auto& [tab, content] : MainTabBtnSelect) ShowContent(*content, false);
    for (auto [tab, key] : {std::pair{"Btn-Sticker", "isStickerOpen"}, {"Btn-Certificate", "isCertificateOpen"}})
        object->FindNamed(tab)->Find("badge_animation")->Show(!IsSeen(key));
    UserDataManager::SetPrefsValue("isStickerOpen", "1");                   // its mark is seen at one opening only
    bool hasCertificates = CertificatesManager::Instance->IsCertificateModuleEnable;
    object->FindNamed("Btn-Certificate")->Show(hasCertificates);
    ManageButtons(*object->FindNamed(isShowCertificateTab && hasCertificates ? "Btn-Certificate" : "Btn-Toy"));
}

void TabClickManager_StickerShowCase::OnTabBtnClick(Ref<Object> button)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    gamePlaySound::Click();
    ManageButtons(*button);
}

/// The open tab stands higher, in full colour.
void TabClickManager_StickerShowCase::ManageButtons(Object& button)
{
    auto open = [](Object& tab, bool on) {
        tab.Find("Selectbtn")->Show(on);
        Glide(Move(tab, {Same, on ? 248.0f : 238.0f}, 0.3f)).By(OutBack);
        Glide(Scale(tab.Find("Sign"), Vec3{1, 1, 1} * (on ? 1.1f : 1.0f), 0.3f)).By(OutBack);
    };
    if (openTab) open(*openTab, false);
    if (openPage) ShowContent(*openPage, false);
    openTab = button;
    open(button, true);

    auto chosen = std::ranges::find_if(MainTabBtnSelect, [&](auto& tab) { return &*tab.btnTab == &button; });
    openPage = chosen->tabContent;
    ShowContent(*openPage, true);
    button.Get<Selectable>()->down = openPage->FindFirst<Selectable>();

    if (button.name == "Btn-Certificate") SeeBadge(button, "isCertificateOpen");
    for (auto [tab, key] : {std::pair{"Btn-Sticker", "isStickerUnlockMaskPopupShow"}, {"Btn-Toy", "isToyUnlockMaskPopupShow"}})
        if (button.name == tab && Prefs::GetInt(key) == 1) Prefs::Set(key, 2);
    if (button.name == "Btn-Sticker") SeeBadge(button, "isStickerOpen");
}

void TabClickManager_StickerShowCase::SeeBadge(Object& button, const char* seen)
{
    button.Find("badge_animation")->Hide();
    UserDataManager::SetPrefsValue(seen, "1");
}

/// The certificates stay awake while they are not seen: their pictures may be on their way.
void TabClickManager_StickerShowCase::ShowContent(Object& content, bool shows)
{
    if (content.name != "Certificate") return content.Show(shows);
    content.alpha = shows;
    content.Get<LetsTapsThrough>()->Enable(!shows);
}

void TabClickManager_StickerShowCase::OnCloseBtnClicked()
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gamePlaySound::Click();
    gate.DisableInputForDelay(0.9f);
    StackManager::Instance->Close();
}
