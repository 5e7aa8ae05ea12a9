#include "game/languages/InitialLanguageSelect.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/languages/DownloadingLanguage.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

REGISTER(InitialLanguageSelect)

void InitialLanguageSelect::Bind(Binder& b)
{
    b("HeadingLocalized", HeadingLocalized)("HeadingEnglish", HeadingEnglish)("LeftBox", LeftBox)("RightBox", RightBox)("btnContinue", btnContinue);
    b("EnglishlanguageSelect", &InitialLanguageSelect::EnglishlanguageSelect)("DeviceLanguageSelect", &InitialLanguageSelect::DeviceLanguageSelect);
    b("OnContinueBtnClick", &InitialLanguageSelect::OnContinueBtnClick);
}

void InitialLanguageSelect::WhenEnabled()
{
    gameInputController::Instance->IsIntialHelpEnable = true;
    DeviceSystemLanguage = SelectLangugaeFromSystemLangaugeController::DeviceLanguage();
    Prefs::Set("SelectedLanguageForDownload", DeviceSystemLanguage);
    gameInputController::Instance->EnableInput();
    auto& packs = *AssetBundleManager::Instance;
    packs.Run(packs.LoadPack(LocaleManager::GetAssetBundleNameFromCountryCode(DeviceSystemLanguage)));      // only lies ready
    setAllTexts();
    EnglishlanguageSelect(true);
    Run(Welcome(), "welcome");
}

void InitialLanguageSelect::WhenDisabled() { gameInputController::Instance->IsIntialHelpEnable = false; }

// ---- what it says

/// Each half in its own language.
void InitialLanguageSelect::setAllTexts()
{
    auto& languages = *LocaleManager::Instance;
    auto heading = UpperCase(languages.GetTextFromIDByLocaleCode("txtSelectLanguage", DeviceSystemLanguage), DeviceSystemLanguage);
    WriteWordsIn(DeviceSystemLanguage, *HeadingLocalized, "(" + heading + ")");
    WriteWords(*HeadingEnglish, languages.GetTextFromID("txtSelectLanguage"));

    auto introduce = [&](Object& box, const std::string& code) {
        WriteWordsIn(code, *box.Get<Text>("Text_main"), languages.GetLocaleFromCode(code)->languageTitle);
        WriteWordsIn(code, *box.Get<Text>("Say/Text"), languages.GetTextFromIDByLocaleCode("txtHello", code));
    };
    introduce(*LeftBox, "EN");
    introduce(*RightBox, DeviceSystemLanguage);
    for (auto text : {HeadingLocalized, HeadingEnglish, LeftBox->Get<Text>("Say/Text"), RightBox->Get<Text>("Say/Text"),
        RightBox->Get<Text>("Text_main")})
        TextFit::Fit(*text);
}

void InitialLanguageSelect::ContinueTextSet()
{
    auto& languages = *LocaleManager::Instance;
    auto label = btnContinue->Get<Text>("Text");
    WriteWordsIn(tappedLanguage, *label, languages.GetTextFromIDByLocaleCode("txt_ContinueIn", tappedLanguage),
        languages.GetLocaleFromCode(tappedLanguage)->languageTitle);
    TextFit::Fit(*label);
}

// ---- the choice

static void Wave(Ref<Object> box)
{
    auto friendly = box->Get<Skeleton>("Window/Friend");
    friendly->Play("wave"), friendly->Queue("idle", true);
}

/// First one, then the other: whoever can't read hears which language is whose. While a family thinks it over they wave.
Routine InitialLanguageSelect::Welcome()
{
    co_await Seconds(0.6f);
    co_await Seconds(SayHello(*LeftBox, "EN") + 0.4f);

    Wave(RightBox);
    SayHello(*RightBox, DeviceSystemLanguage);

    for (auto next = LeftBox;; next = next == LeftBox ? RightBox : LeftBox) {
        co_await Seconds(5);
        Wave(next);
    }
}

/// Aloud if the voice has come. Answers with the seconds that it takes.
float InitialLanguageSelect::SayHello(Object& box, const std::string& code)
{
    auto hello = AssetBundleManager::LoadAudioIn(code, &box == LeftBox.Get() ? "HI_LionSound" : "Rabbit_Hi");
    box.Get<SoundSource>("Window/Friend")->PlayOnce(hello);
    box.Get<Skeleton>("Window/Friend")->Speak(hello);
    auto say = box.Find("Say");
    StopTweens(say);
    say->rotation.z = 0;
    Punch(say, &Object::rotation, {0, 0, 7}, 0.6f, 5);
    return hello.seconds;
}

void InitialLanguageSelect::EnglishlanguageSelect(bool on)
{
    if (!on) return;
    if (speaks) gamePlaySound::Click();
    Prefs::Set("ALDLanguageSelect", 1);
    Choose("EN", *LeftBox, *RightBox);
    speaks = true;
}

void InitialLanguageSelect::DeviceLanguageSelect(bool on)
{
    if (!on) return;
    gamePlaySound::Click();
    Prefs::Set("ALDLanguageSelect", 0);
    Choose(DeviceSystemLanguage, *RightBox, *LeftBox);
}

/// The chosen friend waves, the other one looks on.
void InitialLanguageSelect::Choose(const std::string& code, Object& box, Object& other)
{
    tappedLanguage = code;
    ContinueTextSet();
    for (auto* each : {&box, &other}) {
        bool chosen = each == &box;
        each->Find("Card/On")->Show(chosen);
        each->Find("Band/On")->Show(chosen);
        each->Get<Text>("Text_main")->outlineColor = chosen ? Color{0.72f, 0.36f, 0.02f} : Color{0.29f, 0.23f, 0.72f};
        each->Get<Skeleton>("Window/Friend")->Play(chosen ? "wave" : "idle");
    }
    if (speaks) {
        Stop("welcome");
        for (auto* each : {&box, &other}) each->Get<SoundSource>("Window/Friend")->Stop(), each->Get<Skeleton>("Window/Friend")->Speak({});
        SayHello(box, code);
    }
    auto check = box.Find("Selected");
    StopTweens(check);
    check->scale = {0.5f, 0.5f, 1};
    Glide(Scale(check, {1, 1, 1}, 0.3f)).By(OutBack);
}

// ---- going on

void InitialLanguageSelect::OnContinueBtnClick(Ref<Object> button)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    GameUIController::Instance().Object_Scale_Animation(button);
    gamePlaySound::Click();
    CallAfter(0.5f, [this] { Continue(); });
}

void InitialLanguageSelect::Continue()
{
    auto code = tappedLanguage;
    StackManager::Instance->Close();
    DownloadingLanguage::Choose(code);
}
