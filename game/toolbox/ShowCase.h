#pragma once
#include "kit/kit.h"
#include <pugixml.hpp>

/// A cabinet that holds nothing but what was won, toys or stickers.
class ShowCase : public Component {
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void OnBtnToy() { Press(0); }
    void OnBtnSticker() { Press(1); }
    void Press(int list);
    void Build(int list);
    void OnBackBtn();

    std::vector<Ref<Object>> lists, buttons;                // toys, stickers
};
