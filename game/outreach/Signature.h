#pragma once
#include "game/localisation/LocaleManager.h"

/// Who made the game signs, in the text beside it.
class Signature : public Component {
    void Bind(Binder& b) override { b("before", before); }
    void WhenEnabled() override;
    void Write();

    std::string before;                                     // "- "
};
