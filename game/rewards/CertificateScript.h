#pragma once
#include "kit/kit.h"
#include "kit/ui/field.h"

/// When a certificate was earned: month 1 to 12, or 0.
struct MonthAndYear {
    int month = 0, year = 0;

    /// Of "March/2025", as it is kept. Older data has the month in the device's language, a date in figures, or seconds.
    static MonthAndYear Of(const std::string& date);
    /// As people of a language write it.
    std::string In(const std::string& language) const;
};

/// A certificate as it is printed. The child's name can be typed on it.
class CertificateScript : public Component {
public:
    bool isSmall = false;                                   // to be seen, not to be printed or written on
    /// What is not printed: the pen, and the words in place of a name.
    void EnableDisablePlaceHolder(bool shown);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void ShowName();

    void onInputStart() { HandParent->Hide(); }
    void endInput();
    void OnEditButtonClick();

    Ref<Image> certificate_Image;
    Ref<Text> txt_title, txt_middle, txt_bottom, txt_date;
    Ref<InputField> name;
    Ref<Object> EditIcon, HandParent;
};

/// Colours the letters of a title, each lighter above than below.
class CertificateTitle : public MeshEffect {
    void Bind(Binder& b) override { b("colours", colours)("byWord", byWord); }
    void Change(MeshBuilder& mesh) override;

    std::vector<Color> colours{Color{}};
    bool byWord = false;                                    // else by letter
};
