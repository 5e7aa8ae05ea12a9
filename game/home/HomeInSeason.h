#pragma once
#include "kit/kit.h"

/// The home's landscape, which wears the dress of the season. The pictures take the place of the everyday ones, and nothing
/// changes before a child's eyes: what came late waits until the home shows again.
class HomeInSeason : public Component {
    void Bind(Binder& b) override;
    void AtFirstFrame() override { PutOn(); }
    void WhenEnabled() override { PutOn(); }
    void PutOn();

    Ref<Image> sky, hills, meadow, front, haze;
    std::vector<Ref<Object>> restOfTheYear;                 // what no season has
    Ref<Object> things;                                     // where its own stand
    bool isDressed = false;
};

/// Leaves and snow that sail down behind the tiles, until the home comes to rest.
class ThemeMenuParticles : public Component {
    void EachFrame() override;
};

/// Something that stands where friends look up. It sinks into the grass for them, and rises when they have gone.
class MakesRoom : public Component {
    void AtCreation() override { rest = object->position; }
    void EachFrame() override;

    Vec3 rest;
    bool isAway = false;
};
