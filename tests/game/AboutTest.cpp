/*
 * Plays a visitor through the pages for grown-ups: the shared story, the shop with its tabs, the
 * signs of games and the banner. Visitor drives the game with scripted taps and keys, and reads
 * back from Device what would have led out of the game. Most tests compare that text: it has to be
 * empty while the gate is unanswered and hold the right request after Pass. The layout of the
 * signs is tested by calling GridPlan alone.
 */
#include "AtTheGate.h"
#include "game/grownups/ShopController.h"
#include "game/outreach/BannerPagerController.h"
#include "game/outreach/GridPlan.h"
#include "kit/draw/pixels.h"
#include "kit/files/files.h"

namespace {

/// Somebody at the home, who may be a child.
struct Visitor : AtTheGate {
    // The device speaks English whatever the game's language is. Three seconds let the home settle
    // before the first tap.
    explicit Visitor(const std::string& language = "EN", int kind = 2) : AtTheGate(language, "en", kind) { world->Play(3); }
    ~Visitor()
    {
        // Both are static, so what one test puts there would still be there for the next.
        ShopController::pages.clear();
        ShopController::IsValidCountryForShop = false;
    }
    void Tap(const std::string& thing) { Do("tap " + thing), world->Play(1.2f); }
    std::string Top() { return StackManager::Instance->GetPeekScreenName(); }
    /// What leads out of the game.
    std::string WayOut()
    {
        // Reading the record empties it, so each call tells what was asked for since the last one.
        // The loop over the shop's tabs relies on this when it compares whole texts.
        std::string out, asked = Device::Asked();
        for (auto& line : Binder::Split(asked, '\n'))
            if (line.starts_with("open") || line.starts_with("share") || line.starts_with("launch")) out += line + '\n';
        return out;
    }
};

}

TEST_CASE("the story is shared once a grown-up has answered")
{
    for (auto [language, words] : {std::pair{"EN", "We’re having fun with numbers."}, {"HI", "हम यहाँ अंकों से खेलते हैं।"},
        {"AR", "هنا نلعب بالأرقام."}}) {
        Visitor parent(language);
        parent.Tap("Btn_WhyItsFree");
        REQUIRE(parent.Top() == "AboutUs_Popup");
        parent.Tap("AboutUs_Popup/Share");
        // Escape leaves the gate unanswered, so nothing may go out; the page stays open for the
        // second try.
        parent.Do("key Escape"), parent.world->Play(1);
        CHECK(parent.WayOut() == "");
        parent.Tap("AboutUs_Popup/Share");
        parent.Pass(), parent.world->Play(1);
        auto asked = parent.WayOut();
        INFO(asked);
        CHECK(asked.find(words) != asked.npos);
        // A request at the very start has no line break before it, so this finds a share that
        // follows another request.
        CHECK(asked.find("\nshare ") == asked.npos);
        if (std::string(language) == "EN") {                                // they get the film
            CHECK(asked.find("Tallymoons 1.webm") != asked.npos);
            continue;
        }
        // Languages other than English get a still picture. A missing file becomes empty bytes
        // here, so the empty optional is not read.
        auto picture = DecodePicture(ReadFile(parent.data.folder + "/shared/Tallymoons 1.jpg").value_or(""));
        REQUIRE(picture);
        CHECK(picture->width == 1200);
        CHECK(picture->height == 630);
    }
}

TEST_CASE("a dot leads to its part of the story, and the handle follows a finger")
{
    Visitor parent;
    parent.Tap("Btn_WhyItsFree");
    auto page = StackManager::Instance->PeekScreen();
    auto handle = page->Find("OurStory/Column/handle"), content = page->Find("OurStory/Sheet/Story/Content");
    // Down, further down and back to the top, so the jump is tried in both directions.
    for (int dot : {3, 6, 1}) {
        parent.Tap("page" + std::to_string(dot) + "_dot");
        CHECK(handle->position.y == doctest::Approx(page->Find("OurStory/Column/page" + std::to_string(dot) + "_dot")->position.y).epsilon(0.01));
        // The content rises by as much as the header lies below its top: a header at -600 needs
        // the content at 600, hence the minus.
        CHECK(content->position.y == doctest::Approx(-page->Find("OurStory/Sheet/Story/Content/OurStoryHeader"
            + std::to_string(dot))->position.y).epsilon(0.01));
    }
    // Scripts count y from the top, so this finger moves up the screen and the story reads on; the
    // handle has to go along.
    parent.Do("drag 500 500 to 500 200 in 1"), parent.world->Play(2);
    CHECK(handle->position.y < 100);
    // Kept to show that dragging the handle to the fourth dot brings the story at least 100
    // further on.
    float read = content->position.y;
    parent.Do("drag Column/handle to page4_dot in 1"), parent.world->Play(0.5f);
    // The handle was brought by a finger here, so ten times the tolerance of a tapped dot is
    // allowed.
    CHECK(handle->position.y == doctest::Approx(page->Find("OurStory/Column/page4_dot")->position.y).epsilon(0.1));
    CHECK(content->position.y > read + 100);
    // Going to the other tab and back has to start the story at its top again.
    parent.Tap("Btn_ForParents"), parent.Tap("Btn_OurStory");
    CHECK(content->position.y == doctest::Approx(0).epsilon(0.01));
}

TEST_CASE("another game opens once, and only for a grown-up")
{
    Visitor parent;
    parent.Tap("PomboFriendBtn");
    REQUIRE(parent.Top() == "ShopPopUp");
    CHECK(!parent.Sees("Btn_Youtube"));                     // there is none
    parent.Tap("Games/Huemoons");
    // Turning away from the gate must also drop the first game's request. The check after Pass
    // compares the whole text, so it would fail if both games were opened then.
    parent.Do("key Escape"), parent.world->Play(1);
    CHECK(parent.WayOut() == "");
    parent.Tap("Games/Tunemoons");
    parent.Pass(), parent.world->Play(1);
    CHECK(parent.WayOut() == "open market://details?id=com.tallymoons.tunes&referrer=utm_source%3DSA%26utm_campaign%3Dtallymoons\n");
    parent.Do("key Escape"), parent.world->Play(1);
    CHECK(parent.Top() == "MainScreen");
}

TEST_CASE("videos, things to wear, books and toys have a tab where there are some")
{
    Visitor parent;
    ShopController::IsValidCountryForShop = true;
    // Before the slash stands the kind, after it the name on the sign; a key without a slash is
    // the page for the whole kind, reached by a Visit button. Things to wear share the tab of the
    // books. An empty address, as with Soon, must give no sign.
    ShopController::pages = {{"Videos/Ten little moons", "https://example.org/v1"},
                             {"Books/Counting sheep", "https://example.org/b1"}, {"Toys/Blocks", "https://example.org/t1"},
                             {"Toys", "https://example.org/toys"}, {"Videos/Soon", ""}, {"Wear/Pombo shirt", "https://example.org/w1"},
                             {"Things to wear", "https://example.org/wear"}};
    parent.Tap("PomboFriendBtn");
    struct { const char *tab, *thing, *page; } cases[] = {{"Btn_Youtube", "Things/Ten little moons", "v1"},
                                                         {"Btn_Books", "Things/Counting sheep", "b1"},
                                                         {"Btn_Books", "Things/Pombo shirt", "w1"}, {"Btn_Books", "Visit/Things to wear", "wear"},
                                                         {"Btn_WoodenToys", "Things/Blocks", "t1"},
                                                         {"Btn_WoodenToys", "WoodenToyContent/Visit", "toys"}};
    for (auto& [tab, thing, page] : cases) {
        parent.Tap(tab), parent.Tap(thing);
        parent.Pass(), parent.world->Play(1);
        CHECK(parent.WayOut() == std::string("open https://example.org/") + page + "\n");
    }
    CHECK(!parent.Sees("Things/Soon"));
}

TEST_CASE("ten minutes of tapping about on the pages about us never leave the game")
{
    for (std::string screen : {"AboutUs_Popup", "ShopPopUp"}) {
        Visitor child("EN", 1);
        // The fixed seed gives the same taps in each run, so a failure can be played again.
        SeedRandom(7);
        // 750 taps of 0.4 seconds are five minutes on each of the two pages.
        for (int tap = 0; tap < 750; ++tap) {
            // A tap may close the page; it is opened again, or the rest of the taps would land on
            // the home.
            if (child.Top() == "MainScreen") StackManager::Instance->SpawnUIScreen(screen), child.world->Play(0.5f);
            child.Do("tap " + std::to_string(Random(0, 1280)) + ' ' + std::to_string(Random(0, 720)));
            child.world->Play(0.4f);
        }
        // The record is read once at the end and so covers all the taps of this page.
        CHECK(child.WayOut() == "");
    }
}

TEST_CASE("the signs of games fill a wide page beside the banner, and a narrow one around it")
{
    // Ten signs in 5 columns fill two rows when the banner stands beside them.
    auto wide = GridPlan::Find(10, 1386.67f, 515.8f, 1, std::numeric_limits<float>::max());
    CHECK(!wide.wrap);
    CHECK(wide.columns == 5);
    CHECK(wide.cell == doctest::Approx(131.5).epsilon(0.001));
    // Around the banner the same ten signs need 3 rows of 5, because it takes up some of the
    // places.
    auto narrow = GridPlan::Find(10, 1000, 900 - 4.2f * 0.721f, 0.721f, 122);
    CHECK(narrow.wrap);
    CHECK(narrow.columns == 5);
    CHECK(narrow.rows == 3);
    // With hardly any height there is no plan at all, and valid says so.
    CHECK(!GridPlan::Find(10, 300, 2, 0.2f, 36).valid);
}

TEST_CASE("the banner turns to its last page and back")
{
    Visitor parent;
    parent.Tap("PomboFriendBtn");
    auto pager = StackManager::Instance->PeekScreen()->FindFirst<BannerPagerController>();
    auto pattern = pager->object->Find("Viewport/Content/Page");
    // The copy gives the pager a page more, up to number 2; Rebuild has to follow so that the
    // pager takes it in.
    Copy(*pattern, *pattern->Parent()).Show();
    pager->Rebuild(pager->object->size);
    // The pages turn by themselves, and at either end the pager goes back the way it came: 0, 1,
    // 2, 1, 0, 1.
    for (int page : {1, 2, 1, 0, 1}) {
        parent.world->Play(3.5f);
        CHECK(pager->CurrentPage() == page);
    }
    // The loop ends on page 1, and the finger brings back page 0.
    parent.Do("drag Pager to 600 300 in 0.3"), parent.world->Play(0.6f);
    CHECK(pager->CurrentPage() == 0);
}
