#pragma once
#include "kit/kit.h"

/// Where the sections of a long page begin, from 0 at its top to 1 at its end.
class ScrollPositionManager : public Component {
public:
    std::vector<Ref<Object>> sectionHeaders;

    std::vector<float> SectionPercents() const;
    /// How many sections have gone by where the page is so far down: 1.5 in the middle of the second.
    float SectionsBefore(float place) const;

private:
    void Bind(Binder& b) override { b("_mainContainer", _mainContainer)("sectionHeaders", sectionHeaders); }

    Ref<Object> _mainContainer;
};
