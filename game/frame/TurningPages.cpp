#include "game/frame/TurningPages.h"

REGISTER(TurningPages)
REGISTER(PageDots)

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

void PageDots::BeforeDrawing()
{
    Object& content = *scroll->content;
    int pages = std::max(1, int(std::ceil((content.size.x * content.scale.x - 1) / std::max(1.0f, scroll->object->FullSize().x))));
    int current = pages < 2 ? 0 : Round(std::clamp(scroll->Place().x, 0.0f, 1.0f) * float(pages - 1));
    while (int(object->Children().size()) < pages) object->AddChild("Dot").Add<Image>().takesTaps = false;
    for (int i = 0; i < int(object->Children().size()); ++i) {
        Object& dot = *object->Children()[size_t(i)];
        auto image = dot.Get<Image>();
        dot.Show(i < pages && pages > 1);
        image->sprite = i == current ? activeDot : inactiveDot;
        image->SetNativeSize();
        dot.position.x = (float(i) - float(pages - 1) / 2) * (dot.size.x + spacing);
    }
}
