#include "game/rewards/CertificateScript.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/numbers.h"
#include "kit/text/dates.h"
#include "kit/text/fonts.h"

REGISTER(CertificateScript)
REGISTER(CertificateTitle)

// ---- when it was earned

MonthAndYear MonthAndYear::Of(const std::string& date)
{
    if (auto seconds = NumberIn<unsigned>(date)) {
        std::time_t moment = *seconds;
        auto* day = std::localtime(&moment);
        return {day->tm_mon + 1, day->tm_year + 1900};
    }
    std::vector<std::string> parts(1);
    for (char c : date)
        if (std::string_view("/ -.").find(c) == std::string_view::npos) parts.back() += c;
        else parts.emplace_back();
    std::erase(parts, "");
    if (parts.size() < 2) return {};
    if (parts.size() >= 3)
        if (auto first = NumberIn<int>(parts[0]), month = NumberIn<int>(parts[1]), last = NumberIn<int>(parts[2]); first && month && last)
            return *month >= 1 && *month <= 12 ? MonthAndYear{*month, *first < 32 ? *last : *first} : MonthAndYear{};
    int month = MonthNamed(parts[0], "EN"), year = NumberIn<int>(parts.back()).value_or(0);
    if (!month) month = MonthNamed(parts[0], LocaleManager::Instance->getSystemLanguageCode());
    return {month, year > 2400 ? year - 543 : year};                    // a Thai device kept its own
}

std::string MonthAndYear::In(const std::string& language) const
{
    return month && year ? MonthName(month, year, language) : year ? std::to_string(year) : "";
}

// ---- the card

void CertificateScript::Bind(Binder& b)
{
    b("isSmall", isSmall)("certificate_Image", certificate_Image)("txt_title", txt_title)("txt_middle", txt_middle)
     ("txt_bottom", txt_bottom)("txt_date", txt_date)("name", name)("EditIcon", EditIcon)("HandParent", HandParent)
     ("onInputStart", &CertificateScript::onInputStart)("endInput", &CertificateScript::endInput)
     ("OnEditButtonClick", &CertificateScript::OnEditButtonClick);
}

void CertificateScript::AtFirstFrame()
{
    auto& all = *CertificatesManager::Instance;
    auto& texts = *LocaleManager::Instance;
    int id = CertificatesManager::currentlyZoomCertificate;
    auto number = std::to_string(id);
    if (!isSmall) certificate_Image->sprite = all.getSpriteFromDownloadAsset(id);
    if (!certificate_Image->sprite) certificate_Image->sprite = Assets::FindSprite("certificate/certificate_" + number);

    WriteWords(*txt_date, WithGameDigits(MonthAndYear::Of(all.CertificateUnlockDate(id)).In(LocaleManager::Code())));
    WriteWords(*txt_middle, WithGameDigits(texts.GetTextFromID("Tly_Task_" + number + "_End")));
    TextFit::Fit(*txt_middle);
    WriteWords(*txt_title, texts.GetTextFromID("txt_certi_title_" + number));
    WriteWords(*txt_bottom, texts.GetTextFromID("txtCertificateOn"));
    txt_bottom->object->Show(!ConstantData::RemoveCertificateOnText());
    name->filter = [](auto&, char32_t letter) { return Fonts::CanShow(ToUtf8({&letter, 1})) ? letter : 0; };
    ShowName();
}

void CertificateScript::ShowName()
{
    auto typed = UserDataManager::GetPrefsValueString("CertificateChildName");
    name->SetText(typed);
    HandParent->Show(!isSmall && typed.empty());
    if (isSmall) EnableDisablePlaceHolder(false);
}

void CertificateScript::EnableDisablePlaceHolder(bool shown)
{
    name->hint->alpha = shown;
    EditIcon->Show(shown);
    if (!shown) HandParent->Hide();
}

void CertificateScript::endInput() { UserDataManager::SetPrefsValue("CertificateChildName", name->text); }

void CertificateScript::OnEditButtonClick()
{
    gamePlaySound::Click();
    onInputStart();
    name->Select();
}

// ---- its title

void CertificateTitle::Change(MeshBuilder& mesh)
{
    auto text = object->Get<Text>();
    size_t corner = 0, seen = 0, word = 0;
    for (auto& letter : text->Layout().letters) {
        if (text->text[letter.source] == ' ') {
            ++word;
            continue;
        }
        if (corner + 4 > mesh.corners.size()) return;
        Color color = colours[(byWord ? word : seen++) % colours.size()];
        std::span corners(&mesh.corners[corner], 4);
        auto [low, high] = std::ranges::minmax(corners, {}, [](auto& c) { return c.place.y; });
        float middle = (low.place.y + high.place.y) / 2;
        for (auto& c : corners) {
            float to = c.place.y > middle, by = to ? 0.22f : 0.12f;                 // to white, to black
            c.color = {color.r + (to - color.r) * by, color.g + (to - color.g) * by, color.b + (to - color.b) * by, color.a};
        }
        corner += 4;
    }
}
