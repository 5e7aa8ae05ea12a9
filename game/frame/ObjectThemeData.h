#pragma once
#include "game/localisation/ConstantData.h"
#include <algorithm>

/// Its object shows in some seasons only, by ConstantData::ActiveTheme: <ObjectThemeData Regular_isActive="false" Easter_isActive="true"/>.
/// On ordinary days that is SpringTheme: what is always there carries none.
class ObjectThemeData : public Component {
public:
    bool IsOnlyRegularThemeActive() const { return isActive[0] && std::none_of(isActive.begin() + 1, isActive.end(), std::identity()); }

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    std::array<bool, 9> isActive{true};                     // in the order of Themes
};
