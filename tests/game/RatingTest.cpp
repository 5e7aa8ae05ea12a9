#include "AtTheGate.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/ShopController.h"

namespace {

constexpr std::time_t firstDate = 1795671902;               // from which on the store's question comes by itself

/// A parent who goes in and out of the parents' area.
struct Rater : AtTheGate {
    explicit Rater(std::time_t now, const std::string& language = "EN",
        const std::string& country = "DE") : AtTheGate(Prepared(now, country, language))
    {
        world->Play(3);
        Device::Asked();
    }
    ~Rater() { ShopController::pages["Feedback"] = ""; }

    static const std::string& Prepared(std::time_t now, const std::string& country, const std::string& language)
    {
        Calendar::Set(now);
        Device::answers.country = country;
        return language;
    }
    void OpenArea()
    {
        Do("tap Setting-Button"), world->Play(1);
        Pass(), world->Play(1);
        REQUIRE(Sees("Setting_ScreenNew"));
    }
    void Leave() { Do("key Escape"), world->Play(1); }
    void SlideTo(int first, int last)
    {
        Do("drag startContainer/" + std::to_string(first) + " to startContainer/" + std::to_string(last) + " in 0.4"), world->Play(0.1f);
    }
    std::string Top() { return StackManager::Instance->GetPeekScreenName(); }
    int Times(const std::string& errand)
    {
        auto asked = Device::Asked();
        int times = 0;
        for (size_t at = 0; (at = asked.find(errand, at)) != asked.npos; ++at) ++times;
        return times;
    }
};

}

TEST_CASE("the second visit to the parents' area brings the stars, and five of them the store's question, once")
{
    Rater parent(firstDate - 86400);
    parent.OpenArea(), parent.world->Play(3);
    CHECK(parent.Top() == "Setting_ScreenNew");
    parent.Leave();
    parent.OpenArea(), parent.world->Play(2);
    REQUIRE(parent.Top() == "StarForGame");

    parent.SlideTo(4, 5);
    CHECK(parent.Sees("MainContainer"));
    parent.world->Play(2.2f);
    CHECK(parent.Sees("ThankFor5Container/Arc"));
    parent.world->Play(3.2f);
    CHECK(parent.Top() == "Setting_ScreenNew");
    CHECK(Prefs::GetInt("GivenNumberOfStar") == 5);
    parent.world->Play(3);
    CHECK(parent.Times("show review") == 1);
    CHECK(NativeReview_Manager::IsReviewFlowCompleted());

    for (int visit = 0; visit < 12; ++visit) parent.Leave(), parent.OpenArea(), parent.world->Play(3);
    CHECK(parent.Top() == "Setting_ScreenNew");
    CHECK(parent.Times("show review") == 0);
}

TEST_CASE("a letter that does not arrive stays written")
{
    Rater parent(firstDate - 86400);
    ShopController::pages["Feedback"] = "https://example.org/form";
    Device::answers.ends["post"] = {.never = true};
    parent.OpenArea();
    StackManager::Instance->SpawnUIScreen("StarForGame"), parent.world->Play(1);
    parent.SlideTo(1, 2), parent.world->Play(2.5f);
    REQUIRE(parent.Sees("ThankFor4Container/Field"));

    std::string letter = "More songs, please! And a whale who counts to twenty, with a hat.";
    parent.Do("tap Send"), parent.world->Play(2);
    CHECK(parent.Times("post") == 0);                       // there is no letter yet
    parent.Do("tap ThankFor4Container/Field"), parent.Do("type " + letter), parent.Do("tap Send"), parent.world->Play(9);
    CHECK(parent.Sees("ThankFor4Container/Field"));
    parent.world->Play(2);
    CHECK(parent.Top() == "NoInternetConnectionErrorPopup");
    parent.Leave();
    CHECK(parent.Do("text ThankFor4Container/Field/View/Text").find(letter) != std::string::npos);

    Device::answers.ends.clear(), Device::answers.network = false;
    parent.Do("tap Send"), parent.world->Play(1.5f);
    CHECK(parent.Top() == "NoInternetConnectionErrorPopup");
    parent.Leave();

    Device::answers.network = true;
    parent.Do("tap Send"), parent.world->Play(1.5f);
    CHECK(parent.Sees("ThankFor5Container"));
    CHECK(Device::Asked().find(letter + " | appname=Tallymoons | language=English | appversion=115 | platform=Google\n") != std::string::npos);
    for (auto& line : Log::lines) CHECK(line.text.find("whale") == std::string::npos);
    parent.world->Play(3);
    CHECK(parent.Top() == "Setting_ScreenNew");
    CHECK(Prefs::GetInt("DisLikeCounter") == 1);
}

TEST_CASE("in India a popup of ours asks, and never on the home")
{
    for (bool stays : {true, false}) {
        Rater parent(firstDate - 86400, "EN", "IN");
        Prefs::Set("ShouldShowNativeReview", 1);
        parent.Do("tap Setting-Button"), parent.world->Play(1), parent.Pass();
        if (!stays) parent.Leave();
        parent.world->Play(3);
        CHECK(parent.Top() == std::string(stays ? "RateForGame" : "MainScreen"));
        CHECK(parent.Times("show review") == 0);
        if (!stays) continue;
        parent.world->Play(2);
        parent.Do("tap Rate-US-Button"), parent.world->Play(1.5f);
        CHECK(parent.Times("open https://") == 1);
        CHECK(parent.Top() == "Setting_ScreenNew");
    }
}

TEST_CASE("from its date on the store's question comes by itself, to those it is meant for")
{
    struct { const char *language, *country; int bucket; std::time_t after; bool inArea, afterGame; } cases[] = {
        {"EN", "DE", 79, 0, true, false}, {"EN", "DE", 79, -1, false, false}, {"EN", "DE", 80, 0, false, false},
        {"EN", "DE", 80, 604800, true, false},
        {"HI", "DE", 0, 0, false, true}, {"EN", "IN", 0, 0, false, true}};
    for (auto& [language, country, bucket, after, inArea, afterGame] : cases) {
        INFO(language << ' ' << country << ' ' << bucket << ' ' << after);
        Rater parent(firstDate + after - 3600, language, country);
        Prefs::Set("QWReviewRolloutBucket", bucket);
        parent.Do("tap Setting-Button"), parent.world->Play(1), parent.Pass();
        Calendar::Set(firstDate + after);
        parent.world->Play(0.5f);
        NativeReview_Manager::Instance->TryShowReviewOnSettingsOpen();
        parent.world->Play(4);
        CHECK(parent.Times("show review") == inArea);
        parent.Leave();
        NativeReview_Manager::NotifyReturnedFromGameplay();
        parent.world->Play(7);
        CHECK(parent.Times("show review") == afterGame);
    }
}

TEST_CASE("a store without such a question does not keep the stars away")
{
    Rater parent(firstDate + 86400 * 30);
    Device::answers.ends["fetch review"] = {.error = "a desktop has no such store"};
    parent.OpenArea(), parent.world->Play(3), parent.Leave();
    parent.OpenArea(), parent.world->Play(2);
    CHECK(parent.Top() == "StarForGame");
}

TEST_CASE("the visit that brings the stars is put off, and comes nearer once somebody has shared")
{
    AtTheGate parent;
    auto& reviews = *NativeReview_Manager::Instance;
    for (auto [planned, next] : {std::pair{0, 5}, {4, 5}, {5, 10}, {6, 11}}) {
        Prefs::Set("NextAutoStarPopUpLaunchCount", planned);
        reviews.PostponeAutoStarPopup("test");
        CHECK(Prefs::GetInt("NextAutoStarPopUpLaunchCount") == next);
    }
    Prefs::Set("CurrentLaunchCountForInitalHelp", 3);
    for (auto [planned, next] : {std::pair{20, 15}, {8, 3}, {0, 0}}) {
        Prefs::Set("sharecall", 0), Prefs::Set("NextAutoStarPopUpLaunchCount", planned);
        reviews.CheckForShareorther(), reviews.CheckForShareorther();
        CHECK(Prefs::GetInt("NextAutoStarPopUpLaunchCount") == next);
    }
}
