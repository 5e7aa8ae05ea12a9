#include "game/frame/ObjectThemeData.h"

REGISTER(ObjectThemeData)

void ObjectThemeData::Bind(Binder& b)
{
    static constexpr const char* seasons[] = {"Regular_isActive", "Easter_isActive", "BackToSchool_isActive", "PomboRoomHalloween_isActive", "PomboRoomChristmas_isActive",
        "PomboRoomWinter_isActive", "PomboValentine_isActive", "SpringTheme_isActive", "Christmas_isActive"};
    for (size_t i = 0; i < isActive.size(); ++i) b(seasons[i], isActive[i]);
}

/// Autumn and Halloween have no flag of their own: what is there on other days stays, and what Halloween brings into the rooms comes.
void ObjectThemeData::WhenEnabled()
{
    auto shows = [this](Themes theme) { return isActive[size_t(theme)]; };
    auto theme = ConstantData::ActiveTheme;
    if (theme > Themes::Christmas) object->Show(shows(Themes::Regular) || shows(Themes::SpringTheme) || shows(Themes::PomboRoomHalloween));
    else object->Show(shows(theme) || (theme == Themes::Christmas && IsOnlyRegularThemeActive()));
}
