/*
 * Hangs the season's pictures and edge colour on the host's loading screen, then has the host
 * bring it up; with no season on, it goes up as it is.
 */
#include "game/gameplay/ThemeLoadingScreenPresenter.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/seasons/ThemeBundleLoader.h"

static void PutOn(const SeasonDress& dress, Object& curtain)
{
    static constexpr std::pair<const char*, const char*> parts[] = {
        {"Left", "curtain"}, {"Right", "curtain"}, {"CornerLeft", "corner"}, {"CornerRight", "corner"}, {"Ground/Hill/Mound", "mound"}};
    for (auto& [part, picture] : parts) curtain.Get<Image>(part)->sprite = dress.Picture(picture);
    curtain.Get<Text>("Ground/Hill/Label")->outlineColor = dress.curtainEdge;
}

void ThemeLoadingScreenPresenter::Show()
{
    auto& host = *MainScreen_Pombo::Instance;
    // Dressed first, so that the change is made before the curtain is called for.
    if (auto* dress = SeasonDress::Now()) PutOn(*dress, *host.LoadingScreen);
    host.OnLoadingScreen();
}
