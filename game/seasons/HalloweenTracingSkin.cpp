#include "game/seasons/HalloweenTracingSkin.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "game/seasons/ThemedSession.h"

REGISTER(HalloweenTracingSkin)

void HalloweenTracingSkin::WhenEnabled()
{
    if (!HalloweenThemedSession::IsActive()) return;
    backdrop = Create("HalloweenGameplayBackdrop", *object, ThemeBundleLoader::Bundle);
    garden->Hide();
}

void HalloweenTracingSkin::WhenDisabled()
{
    if (!backdrop) return;
    backdrop->Destroy();
    garden->Show();
}
