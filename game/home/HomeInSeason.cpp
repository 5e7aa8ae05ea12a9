#include "game/home/HomeInSeason.h"
#include "game/home/HomeMotion.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "kit/draw/particles.h"

REGISTER(HomeInSeason)
REGISTER(ThemeMenuParticles)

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
