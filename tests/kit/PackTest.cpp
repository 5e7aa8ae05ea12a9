/*
 * Opens the same assets as a loose folder and as the single file packed from it, and expects like
 * answers from both. Further cases cut the packed file short or change bytes in it, to see when
 * the whole pack is refused and when a single asset is, and let a screen find names in its own
 * pack and then in the game. Errors() hands over the messages gathered since its last call, so a
 * message that is not fetched turns up in the next comparison.
 */
#include "Actor.h"
#include "OwnData.h"
#include "kit/files/pack.h"

/// The templates of these tests as a loose folder and as the file made of it.
struct BothForms {
    OwnData data;
    std::string folder = TEST_FILES "/templates", file = data.folder + "/test.pack";
    BothForms() { REQUIRE(std::system((TEST_FILES "/../tools/pack.py " + folder + " " + file).c_str()) == 0); }
};

TEST_CASE("a pack reads alike as a folder and as a file")
{
    NoOtherErrors atEnd;
    BothForms forms;
    for (auto& path : {forms.folder, forms.folder + "/", forms.file}) {
        INFO(path);
        auto pack = Pack::Open(path);
        REQUIRE(pack);
        CHECK(pack->Name() == (path == forms.file ? "test" : "templates"));
        CHECK(pack->Paths().size() > 10);
        auto wanted = ReadFile(forms.folder + "/UIScreens/CloseButton.xml");
        // Case, extension and leading folders may be left out of a name: these four lead to the
        // same bytes.
        for (auto name : {"UIScreens/CloseButton.xml", "uiSCREENS/closebutton", "CloseButton.xml", "closebutton"}) CHECK(pack->Read(name) == wanted);

        Sprite sprite = pack->FindSprite("Wide_Green");
        REQUIRE(sprite);
        CHECK(sprite.name == "wide_green");
        CHECK(sprite.picture->size == Vec3{8, 8});
        CHECK(sprite.picture->uv.x == 67 / 88.0f);
        CHECK(sprite.picture->uv.y == doctest::Approx(2 / 12.0f));
        CHECK(sprite == pack->FindSprite("wide_green"));

        Clip clip = pack->FindClip("right");
        REQUIRE(clip);
        CHECK(clip.seconds == 1);
        CHECK(clip.recording->loudness == std::vector{0.0f, 0.2f, 1.0f});
        // Watches the pack without holding it. After pack.reset() the clip must still have its
        // sound; once clip and sprite are emptied, expired() shows that nothing else holds the
        // pack.
        std::weak_ptr<Pack> open = pack;
        pack.reset();
        CHECK(clip.recording->bytes == ReadFile(forms.folder + "/tick.opus"));      // who holds a sound can still play it
        clip = {}, sprite = {};
        CHECK(open.expired());
    }
}

TEST_CASE("what a pack does not have is none, and said once")
{
    auto pack = Pack::Open(TEST_FILES "/templates");
    CHECK(!pack->Has("Nothing"));
    CHECK(!pack->Read("Nothing"));
    CHECK(!pack->FindSprite("sun"));
    CHECK(!pack->FindClip("song"));
    CHECK(Errors() == "there is no 'Nothing' in templates, there is no 'sun' in templates, there is no 'song' in templates");
    Image image;
    Object nobody("");
    // The binder looks in the given pack and then in the game, so its one message names both.
    Binder::SetFields(image, nobody, {{"sprite", "sun"}}, pack.get());
    CHECK(image.sprite);                                            // drawn as nothing, not as a plain rectangle
    CHECK(!image.sprite.picture);
    CHECK(Errors() == "there is no 'sun' in templates or the game");
}

TEST_CASE("a damaged pack is none, wherever the damage is")
{
    BothForms forms;
    auto whole = *ReadFile(forms.file);
    // The last length loses just the final 100 bytes. It is unsigned, so the packed file has to be
    // longer than that.
    for (size_t length : {size_t(0), size_t(10), size_t(100), whole.size() - 100}) {
        CHECK(WriteFile(forms.file, whole.substr(0, length)));
        CHECK(!Pack::Open(forms.file));
        CHECK(Errors() == forms.file + " is damaged");
    }
    // Each round starts from a fresh copy, so a single byte is wrong; XOR with 0x55 changes any
    // value.
    for (size_t at : {0, 8, 13, 40}) {
        auto broken = whole;
        broken[at] ^= 0x55;
        CHECK(WriteFile(forms.file, broken));
        CHECK(!Pack::Open(forms.file));
        CHECK(Errors() == forms.file + " is damaged");
    }
    CHECK(!Pack::Open(forms.file + ".none"));
    CHECK(Errors() == forms.file + ".none is missing");
}

TEST_CASE("a damaged asset is none, and leaves the others alone")
{
    Play play;
    BothForms forms;
    auto whole = *ReadFile(forms.file);
    for (auto path : {"/UIScreens/CloseButton.xml", "/tick.opus"}) {
        auto at = whole.find(*ReadFile(forms.folder + path));
        REQUIRE(at != whole.npos);
        // The asset is found by its plain bytes within the pack, and one bit of its 31st byte is
        // flipped. Opening still succeeds afterwards: this damage is noticed when the asset is
        // read.
        whole[at + 30] ^= 1;
    }
    CHECK(WriteFile(forms.file, whole));
    auto pack = Pack::Open(forms.file);
    REQUIRE(pack);
    CHECK(!pack->Read("CloseButton"));
    CHECK(Errors() == "UIScreens/CloseButton.xml in test is damaged");
    CHECK_THROWS_AS(Create("UIScreens/CloseButton", play.scene, pack), TemplateError);
    CHECK(Errors() != "");
    CHECK(pack->FindClip("right").seconds == 1);                    // silent, but as long
    CHECK(Errors() == "tick.opus in test is damaged");
    CHECK(pack->Read("WideButton") == ReadFile(forms.folder + "/UI/WideButton.xml"));
}

TEST_CASE("a screen takes what it names from its own pack first, then from the game's")
{
    Play play;
    OwnData data;
    CHECK(WriteFile(data.folder + "/Boat.xml", R"(<object name="Boat"><Image sprite="red"/><object name="Close" template="UI/WideButton"/></object>)"));
    CHECK(WriteFile(data.folder + "/sprites.txt", "@\tsea\t10\t10\nred\tsea\t0\t0\t5\t5\t50\t50\t0\t0\t50\t50\t0.5\t0.5\t0\t0\t0\t0\n"));
    auto pack = Pack::Open(data.folder);
    Object& boat = Create("boat", play.scene, pack);
    CHECK(boat.Get<Image>()->sprite.picture->size.x == 50);
    // The folder has no UI/WideButton, so this template and its sprite come from the game, whereas
    // red comes from sprites.txt above.
    CHECK(boat.Get<Image>("Close")->sprite.name == "wide_orange");
    CHECK_THROWS_AS(Create("boat", play.scene), TemplateError);
}
