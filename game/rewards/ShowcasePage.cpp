/*
 * Lays out a collection in pages of three rows and lets the child touch it. Won() of the subclass
 * tells what is owned; AtFirstFrame puts those ids first, Lay copies the template item for an id,
 * and SpawnHandler makes the copies pop in. The shader of a picture marks what is still to be won,
 * and OnClick reads that mark to choose its answer.
 */
#include "game/rewards/ShowcasePage.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/ui/scroll.h"
#include <set>

REGISTER(GrowsUnderMouse)
REGISTER(StickerShowcase)
REGISTER(GiftToysShowcase)

static constexpr int rows = 3;

std::vector<pugi::xml_node> StickerShowcase::Won() const { return UserDataManager::GetStickerArrayData(); }
std::vector<pugi::xml_node> GiftToysShowcase::Won() const { return UserDataManager::GetToyArrayData(); }

void ShowcasePage::Bind(Binder& b)
{
    b("Container", Container)("item", item)("picture", picture)("count", count)("columns", columns)("apart", apart)("promise", promise)
     ("stickerEntry", stickerEntry)("stickerClick", stickerClick)("watcher", watcher)("OnClick", &ShowcasePage::OnClick);
}

void ShowcasePage::AtFirstFrame()
{
    std::vector<int> order;
    std::set<int> laid;
    auto won = Won();
    // Read from the end, so the newest win of a thing counts and repeats drop out: 4, 9, 4 gives
    // 4, 9. An id outside 1 to count is skipped.
    for (auto record = won.rbegin(); record != won.rend(); ++record)
        if (int id = record->attribute("name").as_int(); id >= 1 && id <= count && laid.insert(id).second) order.push_back(id);
    size_t owned = order.size();
    for (int id = 1; id <= count; ++id)
        if (!laid.contains(id)) order.push_back(id);
    for (size_t place = 0; place < order.size(); ++place) Lay(order[place], place, place < owned);

    float page = object->FullSize().x;
    // Rounded up: with 5 columns a page holds 15, so 16 things take (16 + 14) / 15 = 2 pages.
    size_t pages = (order.size() + size_t(columns) * rows - 1) / (size_t(columns) * rows);
    Container->size.x = page * float(pages);
    object->FindFirst<ScrollView>(Among::All)->RestingPlace = [page](Vec3 place) { return Vec3{std::round(place.x / page) * page, place.y}; };
    Run(SpawnHandler());
}

void ShowcasePage::Lay(int id, size_t place, bool isWon)
{
    size_t onPage = place % (size_t(columns) * rows);
    Object& thing = Copy(*item, *Container);
    thing.name = std::to_string(id);
    // With 5 columns, place 22 is number 7 on page 1: column 2, row 1, which is the middle of the
    // second page, one row down.
    thing.position = {(float(place / (size_t(columns) * rows)) + 0.5f) * object->FullSize().x
                      + apart.x * (float(onPage % columns) - float(columns - 1) / 2),
                      item->position.y - apart.y * float(onPage / columns)};
    auto image = thing.Get<Image>("Picture");
    image->sprite = Assets::FindSprite(picture + thing.name);
    if (!isWon) image->material.shader = "one_color", image->color = promise;
    thing.Show();
}

/// They pop in one after the other, each with its sound at first.
Routine ShowcasePage::SpawnHandler()
{
    for (auto& thing : Container->Children()) thing->scale = {};
    co_await Seconds(0.4f);

    int sounds = 0;
    for (size_t i = 0; i < Container->Children().size(); ++i) {
        Scale(*Container->Children()[i], {1, 1, 1}, 0.4f).By(OutBack);
        if (++sounds <= 20) PlayBeside(*this, stickerEntry);
        co_await Seconds(0.03f);
    }
}

void ShowcasePage::WhenDisabled()
{
    // If the page closes during the entry, some things are still at scale 0; this brings them back
    // to full size.
    for (auto& thing : Container->Children()) StopTweens(*thing), thing->scale = {1, 1, 1};
}

// ---- one is touched

void ShowcasePage::OnClick(Ref<Object> thing)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.3f);
    auto shown = thing->Find("Picture");
    if (!shown->Get<Image>()->material.shader.empty()) return void(Punch(shown, &Object::rotation, {0, 0, 7}, 0.4f, 3));
    Create("Effects/StarBurst", *thing).Destroy(2);
    PlayBeside(*this, stickerClick);
    // Two sequences share the picture: after the first 0.05 seconds one moves y and the other x,
    // and Same leaves the other axis alone. Both end at 0.3 seconds, the time for which the gate
    // is shut.
    Sequence(shown).Next(Scale(shown, {0.96f, 0.96f, 1}, 0.05f)).Next(Scale(shown, {Same, 1.12f, Same}, 0.07f))
        .Next(Scale(shown, {Same, 1, Same}, 0.18f));
    Sequence(shown).Pause(0.05f).Next(Scale(shown, {1.2f, Same, Same}, 0.15f)).Next(Scale(shown, {1, Same, Same}, 0.1f));
    watcher->Play("look_up_hello"), watcher->Queue("idle", true);
}
