#include "game/frame/ObjectThemeData.h"

REGISTER(ObjectThemeData)

void ObjectThemeData::Bind(Binder& b)
{
    static constexpr const char* seasons[] = {"Regular_isActive", "Easter_isActive", "BackToSchool_isActive", "PomboRoomHalloween_isActive", "PomboRoomChristmas_isActive",
        "PomboRoomWinter_isActive", "PomboValentine_isActive", "SpringTheme_isActive", "Christmas_isActive"};
    for (size_t i = 0; i < isActive.size(); ++i) b(seasons[i], isActive[i]);
}

void ObjectThemeData::WhenEnabled()
{
    auto theme = size_t(ConstantData::ActiveTheme);
    if (theme < isActive.size()) object->Show(isActive[theme] || (ConstantData::ActiveTheme == Themes::Christmas && IsOnlyRegularThemeActive()));
}
