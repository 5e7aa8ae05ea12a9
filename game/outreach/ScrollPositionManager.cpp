#include "game/outreach/ScrollPositionManager.h"

REGISTER(ScrollPositionManager)

static constexpr float minSectionGap = 0.02f;

std::vector<float> ScrollPositionManager::SectionPercents() const
{
    std::vector<float> places = {0};
    float height = _mainContainer->FullSize().y;
    for (size_t i = 1; i < sectionHeaders.size(); ++i) {
        float place = std::abs(sectionHeaders[i]->position.y) / height;
        places.push_back(std::clamp(std::max(place, places.back() + minSectionGap), 0.0f, 1.0f));
    }
    return places;
}

float ScrollPositionManager::SectionsBefore(float place) const
{
    auto places = SectionPercents();
    auto next = std::ranges::upper_bound(places, place);
    if (next == places.begin()) return 0;
    float before = float(next - places.begin() - 1);
    return next == places.end() ? before : before + (place - next[-1]) / (next[0] - next[-1]);
}
