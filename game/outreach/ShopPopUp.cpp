#include "game/outreach/ShopPopUp.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ParentTabs.h"
#include "game/grownups/ShopController.h"
#include "game/outreach/SpotAdsController.h"
#include "kit/files/prefs.h"

REGISTER(ShopPopUp)

/// The pages whose names begin with the shelf's stand on it: "Videos/Ten little moons". One more shows all of them.
struct Shelf { std::string name; ScreenToOpen thing, whole; std::string page; };
static const Shelf shelfRows[] = {{"Videos", ScreenToOpen::HomeYoutubeVideo, ScreenToOpen::HomeYoutube, "Youtube"},
                                  {"Books", ScreenToOpen::ShopStoreBook, ScreenToOpen::ShopStoreBook, "Books"},
                                  {"Toys", ScreenToOpen::WoodenToyStore, ScreenToOpen::WoodenToyStore, "Toys"}};

void ShopPopUp::Bind(Binder& b)
{
    b("tabs", tabs)("shelves", shelves)("card", card)("onGameIconButtonClick", &ShopPopUp::onGameIconButtonClick)("OnThingPress", &ShopPopUp::OnThingPress)
     ("OnVisitButtonClick", &ShopPopUp::OnVisitButtonClick)("OnBtnCloseClick", &ShopPopUp::OnBtnCloseClick);
}

void ShopPopUp::AtCreation()
{
    for (size_t i = 0; i < shelves.size(); ++i) Fill(i);
    if (!ShopController::IsValidCountryForShop) tabs[1]->Hide();
    if (!ShopController::IsToyModuleEnable()) tabs[2]->Hide();
    if (tabs[2]->IsShown() && Prefs::GetInt("OpenDirectToySection") == 1) object->Get<ParentTabs>()->Open(*tabs[2]);
}

/// Nothing leads nowhere: an empty shelf is not there.
void ShopPopUp::Fill(size_t shelf)
{
    auto& row = shelfRows[shelf];
    auto things = shelves[shelf]->Find("List/Things");
    for (auto& [name, address] : ShopController::pages) {
        if (address.empty() || !name.starts_with(row.name + "/")) continue;
        Object& made = Copy(*card, *things);
        made.name = name.substr(row.name.size() + 1);
        made.Get<Text>("Name")->text = made.name;
        made.Find(row.name)->Show();
        made.Show();
    }
    shelves[shelf]->Find("Visit")->Show(!ShopController::pages[row.page].empty());
    tabs[shelf]->Show(!things->Children().empty());
}

// ---- a grown-up answers first

void ShopPopUp::onGameIconButtonClick(Ref<Object> sign)
{
    GameUIController::Instance().Press(sign, 0, [this, sign] {
        GrownUpScreen::Ask(ScreenToOpen::MoreApps, *this, [name = sign->name] { SpotAdsController::OpenApplicationInDevice(name); });
    });
}

static void AskToOpen(ShopPopUp& who, ScreenToOpen target, const std::string& page)
{
    GrownUpScreen::Ask(target, who, [page] { ShopController::OpenExternalURL(ShopController::pages[page]); });
}

const Shelf& ShopPopUp::ShelfOf(Object& thing) const
{
    Object* shelf = &thing;
    while (std::ranges::find(shelves, Ref<Object>(shelf)) == shelves.end()) shelf = shelf->Parent();
    return shelfRows[std::ranges::find(shelves, Ref<Object>(shelf)) - shelves.begin()];
}

void ShopPopUp::OnThingPress(Ref<Object> thing)
{
    GameUIController::Instance().Press(thing, 0, [this, thing] {
        auto& shelf = ShelfOf(*thing);
        AskToOpen(*this, shelf.thing, shelf.name + "/" + thing->name);
    });
}

void ShopPopUp::OnVisitButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this, button] {
        auto& shelf = ShelfOf(*button);
        AskToOpen(*this, shelf.whole, shelf.page);
    });
}

void ShopPopUp::OnBtnCloseClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->OnBackButtonPressed(true, false); });
}
