#include "game/grownups/ShopShelf.h"
#include "game/grownups/ParentPage.h"
#include "game/grownups/ShopController.h"
#include "kit/files/pack.h"
#include "kit/ui/arrange.h"

REGISTER(ShopShelf)

/// The pages whose names begin with the kind's stand on its shelf: "Videos/Ten little moons". One more shows all of them.
struct Kind { std::string name, page; const char* sign; ScreenToOpen thing, all; };
static const Kind kindRows[] = {{"Videos", "Youtube", "ui/button_play", ScreenToOpen::HomeYoutubeVideo, ScreenToOpen::HomeYoutube},
                                {"Wear", "Things to wear", "parents/shop_shirt", ScreenToOpen::ShopStore, ScreenToOpen::ShopStore},
                                {"Books", "Books", "about/app_stories", ScreenToOpen::ShopStoreBook, ScreenToOpen::ShopStoreBook},
                                {"Toys", "Toys", "about/app_shapes", ScreenToOpen::WoodenToyStore, ScreenToOpen::WoodenToyStore}};

static const Kind& Named(const std::string& name) { return *std::ranges::find(kindRows, name, &Kind::name); }

/// The pages of what stands there. Things to wear are sent to one country only.
static std::vector<std::string> ThingsOf(const std::string& kind)
{
    std::vector<std::string> things;
    for (auto& [page, address] : ShopController::pages)
        if (page.starts_with(kind + "/") && !address.empty() && (kind != "Wear" || ShopController::IsValidCountryForShop)) things.push_back(page);
    return things;
}

bool ShopShelf::IsEmpty() const
{
    return std::ranges::all_of(kinds, [](auto& kind) { return ThingsOf(kind).empty(); });
}

void ShopShelf::AtCreation()
{
    auto put = [this](const char* pattern, const char* place, const std::string& page, const Kind& kind, ScreenToOpen asks) {
        Object& made = Create(pattern, *object->Find(place));
        made.name = page.substr(page.find('/') + 1);
        made.Get<Image>("Sign")->sprite = Assets::FindSprite(kind.sign);
        auto button = made.Get<PageButton>();
        button->page = page;
        if (!isBehindGate) button->asks = asks;
        made.Show();
        return Ref<Object>(made);
    };
    for (auto& name : kinds) {
        auto& kind = Named(name);
        auto things = ThingsOf(name);
        for (auto& page : things) put("UI/ShelfCard", "List/Things", page, kind, kind.thing)->Get<Text>("Name")->text = page.substr(name.size() + 1);
        if (!things.empty()) put("UI/SeeAll", "Visit", kind.page, kind, kind.all)->Find("Sign")->Show(kinds.size() > 1);
    }
}

/// A few cards are large and stand in the middle, one or two of them between friends. Those that don't all find room are lower.
void ShopShelf::WhenResized()
{
    auto grid = object->Get<LayoutGroup>("List/Things");
    auto count = grid->object->Children().size();
    float larger = count == 1 ? 1.45f : count == 2 ? 1.2f : 1;
    object->Find("Friends")->Show(count <= 2);
    grid->object->scale = {larger, larger, 1};
    float room = object->Find("List")->FullSize().y / larger, apart = grid->spacing.y, rows = float((count + 3) / 4);
    float high = std::min(236 + apart, room / std::max(1.0f, rows));
    if (high < 172 + apart) high = RowHeight(145, room);
    grid->cell.y = high - apart;
    grid->padding[3] = std::max(0.0f, (room + apart - rows * high) / 2);
}
