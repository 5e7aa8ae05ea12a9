#include "game/home/HomeInSeason.h"
#include "game/home/CharacterIntroController.h"
#include "game/home/HomeMotion.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "kit/draw/particles.h"

REGISTER(HomeInSeason)
REGISTER(ThemeMenuParticles)
REGISTER(MakesRoom)

void HomeInSeason::Bind(Binder& b)
{
    b("sky", sky)("hills", hills)("meadow", meadow)("front", front)("haze", haze)("restOfTheYear", restOfTheYear)("things", things);
}

void HomeInSeason::PutOn()
{
    auto* dress = SeasonDress::Now();
    if (!dress || std::exchange(isDressed, true)) return;
    sky->sprite = dress->Picture("sky");
    hills->sprite = dress->Picture("hills");
    meadow->sprite = dress->Picture("meadow");
    front->sprite = dress->Picture("front");
    haze->color.a = dress->haze;
    for (auto& thing : restOfTheYear) thing->Destroy();
    Create(std::string("Seasons/") + dress->name, *things, ThemeBundleLoader::Bundle);
}

void ThemeMenuParticles::EachFrame() { object->Get<Particles>()->emits = !HomeClock::IsAtRest(); }

void MakesRoom::EachFrame()
{
    bool isWanted = CharacterIntroController::Instance->HasVisitor();
    if (std::exchange(isAway, isWanted) == isWanted) return;
    if (isAway) Move(object, rest - Vec3{0, 190}, 0.2f).By(InQuad);
    else Move(object, rest, 0.45f).By(OutBack).After(0.25f);
}
