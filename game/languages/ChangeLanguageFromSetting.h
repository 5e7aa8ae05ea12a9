#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"
#include "kit/ui/scroll.h"

struct Locale;

/// All languages, each in its own letters; those of the country stand first.
class ChangeLanguageFromSetting : public Component {
public:
    /// The game goes on in the language that it has.
    void Leave();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void OfferTwo();
    void FillLanguagesButtons();
    void LinkKeys();
    float AddGroup(Ref<Object> title, const std::vector<const Locale*>& languages, float top);
    Object& GenerateLanguageBlock(const Locale& locale, Object& parent, Vec3 place);
    void Dress(Object& item, const Locale& locale);
    void SetSelectedItem(const std::string& code);
    void ScrollToSelectedItem();
    void OnScrollValueChanged(Vec3 place);

    void OnButtonLanguageItemClick(Ref<Object> item);
    void OnContinueButtonClick(Ref<Object> button);
    void Continue();
    void onCloseBtn(Ref<Object> button);
    void ForgetDigits();
    void onTranslationFeedback(Ref<Object> button);
    void Close();

    Ref<Text> Title, title_filtered, title_All;
    Ref<Object> CloneObject, ScrollContent, btnContinue, Feedbackbtn, topShadow, bottomShadow;
    Ref<Object> btnOtherLang;                               // on a first start: the one that is chosen beside English
    Ref<ScrollView> ScrollParent;
    std::vector<Sprite> badges;
    std::vector<Ref<Object>> items;
    std::string chosen;
};
