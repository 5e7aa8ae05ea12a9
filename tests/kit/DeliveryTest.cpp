#include "Actor.h"
#include "OwnData.h"
#include "kit/files/delivery.h"

struct Delivering {
    Play play;
    OwnData data;
    Delivering()
    {
        Delivery::source = data.folder;
        Delivery::courses.clear();
        Delivery::allowsMobileData = true;
        REQUIRE(std::system((TEST_FILES "/../tools/pack.py " TEST_FILES "/templates " + data.folder + "/voices.pack").c_str()) == 0);
    }
};

TEST_CASE("a pack arrives after its time, and later without the network")
{
    Delivering d;
    Delivery::courses[""] = {2};
    CHECK(!Delivery::IsHere("voices"));
    auto request = Delivery::Fetch("voices");
    d.play.world.Play(1);
    CHECK(!request->done);
    CHECK(request->progress == doctest::Approx(0.5).epsilon(0.05));
    d.play.world.Play(1.1f);
    REQUIRE(request->pack);
    CHECK(request->pack->Name() == "voices");

    Delivery::courses[""] = {2, Delivery::Error::NetworkError};
    auto again = Delivery::Fetch("voices");
    d.play.Frames(2);
    CHECK(again->pack);

    Delivery::Remove("voices");
    auto removed = Delivery::Fetch("voices");
    d.play.world.Play(2.1f);
    CHECK(removed->error == Delivery::Error::NetworkError);
    CHECK(!removed->pack);
}

TEST_CASE("a pack that waits for Wi-Fi comes once mobile data is allowed")
{
    Delivering d;
    Delivery::courses["voices"] = {1, Delivery::Error::None, true};
    Delivery::allowsMobileData = false;
    auto request = Delivery::Fetch("voices");
    Delivery::AskForMobileData();
    d.play.world.Play(5);
    CHECK(request->waitsForWifi);

    Delivery::allowsMobileData = true;
    Delivery::AskForMobileData();
    d.play.world.Play(1.1f);
    CHECK(request->pack);
}

TEST_CASE("an unknown pack and a damaged one fail, each for its reason")
{
    Delivering d;
    REQUIRE(WriteFile(d.data.folder + "/broken.pack", "no pack"));
    std::filesystem::create_directory(Delivery::source += "/packs");
    auto outside = Delivery::Fetch("../voices");
    Delivery::source = d.data.folder;
    auto unknown = Delivery::Fetch("unknown"), broken = Delivery::Fetch("broken");
    d.play.Frames(2);
    CHECK(outside->error == Delivery::Error::BundleUnavailable);
    CHECK(unknown->error == Delivery::Error::BundleUnavailable);
    CHECK(broken->error == Delivery::Error::BundleLoadingError);
    CHECK(Errors() != "");
}
