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
