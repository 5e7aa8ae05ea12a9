#pragma once
#include "kit/kit.h"

/// A parent tells us how the game should say it in their language.
class translationFeedback : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override { thankYou->Hide(); }
    void onSendTranslationFeedback(Ref<Object> button);
    void onCloseBtn();
    Routine Send();

    Ref<Object> thankYou, letter;
};
