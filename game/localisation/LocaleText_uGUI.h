#pragma once
#include "kit/kit.h"

/// Makes the text beside it follow the language.
class LocaleText_uGUI : public Component {
public:
    std::string txtID;

private:
    void Bind(Binder& b) override { b("txtID", txtID); }
    void WhenEnabled() override;
    void OnLocaleChanged();
};

/// A number in the language's own digits.
class LocaleDigits : public Component {
    void Bind(Binder& b) override { b("number", number); }
    void WhenEnabled() override;

    int number = 0;
};
