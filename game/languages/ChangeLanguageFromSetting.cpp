#include "game/languages/ChangeLanguageFromSetting.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ShopController.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "game/languages/DownloadingLanguage.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleParts.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/Words.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"

REGISTER(ChangeLanguageFromSetting)

static const bool behindTheGate = GrownUpScreen::Opens(ScreenToOpen::SelectLangugage, [] {
    StackManager::Instance->SpawnUIScreen("LanguageChangePopup");
});
static const bool backKey = BackRule::Add("LanguageChangePopup", [](StackManager& screens, Object& picker) {
    picker.Get<ChangeLanguageFromSetting>()->Leave();
    return screens.PeekScreen();
});

void ChangeLanguageFromSetting::Bind(Binder& b)
{
    b("Title", Title)("title_filtered", title_filtered)("title_All", title_All)("CloneObject", CloneObject)
     ("ScrollContent", ScrollContent)("btnContinue", btnContinue)("ScrollParent", ScrollParent)("badges", badges)
     ("Feedbackbtn", Feedbackbtn)("topShadow", topShadow)("bottomShadow", bottomShadow);
    b("OnButtonLanguageItemClick", &ChangeLanguageFromSetting::OnButtonLanguageItemClick)
     ("OnContinueButtonClick", &ChangeLanguageFromSetting::OnContinueButtonClick)
     ("onCloseBtn", &ChangeLanguageFromSetting::onCloseBtn)
     ("onTranslationFeedback", &ChangeLanguageFromSetting::onTranslationFeedback);
}

void ChangeLanguageFromSetting::WhenEnabled()
{
    gameInputController::Instance->EnableInput();
    Prefs::Set("ShowChangeLanguageButtonHelp_1", 2);
    Listen(AssetBundleManager::OnDownloadAssetBundle, [this](std::shared_ptr<Pack> pack) {
        if (pack && pack->Name() == LocaleManager::GetAssetBundleNameFromCountryCode(chosen)) ForgetDigits(), Close();
    });
}

void ChangeLanguageFromSetting::WhenDisabled()
{
    if (auto& gate = gameInputController::Instance) gate->IsIntialHelpEnable = false;
}

void ChangeLanguageFromSetting::AtFirstFrame()
{
    auto& start = *SelectLangugaeFromSystemLangaugeController::Instance;
    auto device = start.DeviceLanguage();
    bool offersTwo = start.IsFirstChoice() && device != "EN";
    Feedbackbtn->Show(!start.IsFirstChoice() && !ShopController::pages["Translations"].empty());
    if (offersTwo) OfferTwo();
    chosen = offersTwo ? device : LocaleManager::Code();
    FillLanguagesButtons();
    SetSelectedItem(chosen);
    LinkKeys();
    Listen(ScrollParent->Moved, [this](Vec3 place) { OnScrollValueChanged(place); });
    OnScrollValueChanged({0, 1});
}

/// Larger, above the list: the language of the device, or what was tapped last, and English.
void ChangeLanguageFromSetting::OfferTwo()
{
    gameInputController::Instance->IsIntialHelpEnable = Capitals(Device::Country()) != "GB";
    auto& languages = *LocaleManager::Instance;
    Object &view = *ScrollParent->object, &panel = *view.Parent();
    btnOtherLang =
        GenerateLanguageBlock(*languages.GetLocaleFromCode(SelectLangugaeFromSystemLangaugeController::DeviceLanguage()), panel, {-228, -122});
    for (auto item : {btnOtherLang, Ref<Object>(GenerateLanguageBlock(*languages.GetLocaleFromCode("EN"), panel, {228, -122}))}) item->size.x = 440;
    view.size.y -= 104, view.position.y -= 52;
}

// ---- the list

void ChangeLanguageFromSetting::FillLanguagesButtons()
{
    auto country = Capitals(Device::Country());
    std::vector<std::pair<int, const Locale*>> ranked;
    std::vector<const Locale*> spokenHere, others;
    for (auto& locale : LocaleManager::Instance->locales) {
        auto region = std::find_if(locale.regionData.begin(), locale.regionData.end(), [&](auto& r) { return Capitals(r.regionId) == country; });
        if (region == locale.regionData.end()) others.push_back(&locale);
        else ranked.push_back({region->langaugeOrder, &locale});
    }
    std::stable_sort(ranked.begin(), ranked.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [order, locale] : ranked) spokenHere.push_back(locale);
    std::stable_sort(others.begin(), others.end(), [](auto* a, auto* b) { return a->languageName < b->languageName; });
    auto putFirst = [&](const std::string& code) {
        std::stable_partition(others.begin(), others.end(), [&](auto* locale) { return locale->languageLocale == code; });
    };
    if (!spokenHere.empty()) putFirst("EN");
    if (chosen == "EN" || country == "IN" || SelectLangugaeFromSystemLangaugeController::Instance->IsFirstChoice()) putFirst(chosen);
    if (others.front()->languageLocale != chosen) CallAfter(0.6f, [this] { ScrollToSelectedItem(); });      // else those nearby stay in sight

    bool hasGroups = !spokenHere.empty();
    Ref<Object> near = title_filtered->object->Parent(), all = title_All->object->Parent();
    near->Show(hasGroups), all->Show(hasGroups);
    float top = hasGroups ? AddGroup(near, spokenHere, 0) : 0;
    ScrollContent->size.y = AddGroup(hasGroups ? all : Ref<Object>(), others, top) + 60;      // free of the button
}

/// The list is long: from the close button it is one step to the one that goes on.
void ChangeLanguageFromSetting::LinkKeys()
{
    auto close = btnContinue->Parent()->Get<Selectable>("btnClose"), onwards = btnContinue->Get<Selectable>();
    std::vector<Ref<Selectable>> all{close};
    for (auto& item : items) all.push_back(item->Get<Selectable>());
    all.push_back(onwards);
    ExplicitKeyboardNavigation::LinkRing(all);
    close->up = onwards, onwards->down = close;
}

/// Answers with the lower edge.
float ChangeLanguageFromSetting::AddGroup(Ref<Object> title, const std::vector<const Locale*>& languages, float top)
{
    float row = top + (title ? 106 : 70);
    if (title) title->position = {-306, -(top + 32)};
    for (size_t i = 0; i < languages.size(); ++i)
        GenerateLanguageBlock(*languages[i], *ScrollContent, {float(int(i % 3) - 1) * 306, -(row + float(i / 3) * 106)});
    return row + float((languages.size() - 1) / 3) * 106 + 44;
}

/// The letter by which its readers know it; the others have the first one of their name.
static std::string LetterOf(const Locale& locale)
{
    static const std::map<std::string, std::string> letters = {
        {"EN", "A"}, {"HI", "अ"}, {"PA", "ਅ"}, {"BN", "অ"}, {"TA", "அ"}, {"TE", "అ"}, {"KN", "ಅ"}, {"ML", "അ"}, {"OR", "ଅ"},
        {"GU", "અ"}, {"UR", "ا"}, {"FA", "ف"},
        {"AR", "ع"}, {"TR", "Ş"}, {"RU", "Я"}, {"UK", "Ї"}, {"BG", "Ж"}, {"SR", "Ђ"}, {"HR", "Đ"}, {"SK", "Ľ"}, {"CS", "Ř"},
        {"PL", "Ł"}, {"LT", "Ė"}, {"FI", "Ä"}, {"SV", "Å"},
        {"NO", "Ø"}, {"NL", "IJ"}, {"DE", "ß"}, {"FR", "É"}, {"ES", "Ñ"}, {"CA", "Ç"}, {"PT", "Ã"}, {"IT", "È"}, {"RO", "Ș"},
        {"HU", "Ő"}, {"EL", "Ω"}, {"AF", "Ê"}, {"SW", "J"},
        {"IN", "I"}, {"FIL", "K"}, {"VI", "Ư"}, {"TH", "ก"}, {"JA", "あ"}, {"ZHsi", "中"}, {"ZHtr", "國"}};
    auto known = letters.find(locale.languageLocale);
    return known != letters.end() ? known->second : ToUtf8(ToUtf32(locale.languageTitle).substr(0, 1));
}

Object& ChangeLanguageFromSetting::GenerateLanguageBlock(const Locale& locale, Object& parent, Vec3 place)
{
    auto& item = Copy(*CloneObject, parent);
    item.position = place;
    item.Get<Image>("Badge")->sprite = badges[items.size() % badges.size()];
    Dress(item, locale);
    item.Show();
    items.push_back(item);
    return item;
}

void ChangeLanguageFromSetting::Dress(Object& item, const Locale& locale)
{
    auto& code = item.name = locale.languageLocale;
    WriteWordsIn(code, *item.Get<Text>("Badge/Letter"), LetterOf(locale));
    WriteWordsIn(code, *item.Get<Text>("Text_Main"), locale.languageTitle);
    WriteWordsIn("EN", *item.Get<Text>("Text_Sub"), locale.languageName);
}

/// The frame speaks the chosen language, too.
void ChangeLanguageFromSetting::SetSelectedItem(const std::string& code)
{
    chosen = code;
    auto& languages = *LocaleManager::Instance;
    auto write = [&](Text& text, const std::string& id) { WriteWordsIn(code, text, languages.GetTextFromIDByLocaleCode(id, code)); };
    write(*Title, "txtSelectLanguage");
    write(*title_filtered, Capitals(Device::Country()) == "IN" ? "title_IndianLanguages" : "txt_SuggestedLanguages");
    write(*title_All, "title_OtherLanguages");
    WriteWordsIn(code, *btnContinue->Get<Text>("Text"), languages.GetTextFromIDByLocaleCode("txt_ContinueIn", code),
        languages.GetLocaleFromCode(code)->languageTitle);
    if (btnOtherLang && code != "EN") Dress(*btnOtherLang, *languages.GetLocaleFromCode(code));
    for (auto& item : items) {
        bool on = item->name == code;
        if (on) ExplicitKeyboardNavigation::Of(*object).Firstselectable = item->Get<Selectable>();
        item->Find("On")->Show(on), item->Find("Selected")->Show(on);
        item->Get<Text>("Text_Main")->color = on ? Color{0.54f, 0.29f, 0} : Color{0.25f, 0.18f, 0.63f};
    }
}

void ChangeLanguageFromSetting::ScrollToSelectedItem()
{
    auto item = ScrollContent->Find(chosen);
    float view = ScrollParent->object->FullSize().y, beyond = ScrollContent->size.y - view;
    if (beyond > 0) Scroll(ScrollParent, {Same, 1 - std::clamp((-item->position.y - view / 2) / beyond, 0.0f, 1.0f)}, 0.4f);
}

/// There is more above or below.
void ChangeLanguageFromSetting::OnScrollValueChanged(Vec3 place)
{
    topShadow->Show(place.y < 0.999f), bottomShadow->Show(place.y > 0.001f);
}

void ChangeLanguageFromSetting::OnButtonLanguageItemClick(Ref<Object> item)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gamePlaySound::Click();
    if (item->name == chosen) ExplicitKeyboardNavigation::Of(*object).LastSelected = btnContinue->Get<Selectable>();     // Return twice goes on
    SetSelectedItem(item->name);
}

// ---- going on

void ChangeLanguageFromSetting::OnContinueButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] { Continue(); });
}

void ChangeLanguageFromSetting::Continue()
{
    auto& packs = *AssetBundleManager::Instance;
    auto pack = LocaleManager::GetAssetBundleNameFromCountryCode(chosen);
    if (chosen == LocaleManager::Code() && packs.isBundleContains(pack)) return Leave();
    bool isReachable = chosen == "EN" || packs.isBundleContains(pack) || Delivery::IsHere(pack)
        || AllInOneAssetBundleManager::Instance->IsInternetAvailable();
    if (!isReachable) return SpeakIn(chosen, StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
    DownloadingLanguage::Choose(chosen);
}

void ChangeLanguageFromSetting::onCloseBtn(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] { Leave(); });
}

/// Another language begins with the usual digits, and asks for its own. What was marked for practice was in the old ones.
void ChangeLanguageFromSetting::ForgetDigits()
{
    ConstantData::isLetterSelectionScreenLocalized = false;
    if (ConstantData::IsLocalizedNumberLanguage()) {
        Prefs::Set("NumberLocalizeHelpDisplayed", 0);
        Prefs::Set("isGameplayLocalized", "false");
        GameplayLanguageContoller::gameplayLocalization.Raise();
    }
    if (UserDataManager::GetPrefsValueInt("teachmode", 0) != 1) return;
    UserDataManager::SetTeachModeLocalizedElementData("");
    UserDataManager::SetTeachModeElementData("");
    UserDataManager::SetOrAddPrefsValue("teachmode", "0");
}

void ChangeLanguageFromSetting::onTranslationFeedback(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->SpawnUIScreen("TranslationFeedback"); });
}

void ChangeLanguageFromSetting::Leave()
{
    Close();
    SelectLangugaeFromSystemLangaugeController::Instance->SetPrefsForSelectLanguageFlow();
}

void ChangeLanguageFromSetting::Close()
{
    StackManager::Instance->Dismiss(*object);
    StackManager::Instance->EventFireForScreenChange();
}
