#include "game/frame/TurningPages.h"

REGISTER(TurningPages)

void TurningPages::WhenEnabled()
{
    auto view = object->Get<ScrollView>();
    view->RestingPlace = [this](Vec3 place) {
        float page = object->FullSize().x;
        return Vec3{std::round(place.x / page) * page, place.y};
    };
    view->SetPlace({0, Same});
    Run(Turn(first), "turning");
}

Routine TurningPages::Turn(float wait)
{
    for (;; wait = every) {
        co_await Seconds(wait);
        auto view = object->Get<ScrollView>();
        float last = float(std::ranges::count_if(view->content->Children(), [](auto& page) { return page->IsShown(); })) - 1;
        float next = std::round(view->Place().x * last) + 1;
        if (Pointers::Touches().empty() && last > 0) Scroll(view, {next > last ? 0 : next / last, Same}, seconds);
    }
}
