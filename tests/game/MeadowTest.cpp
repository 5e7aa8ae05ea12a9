#include "Garden.h"
#include "game/frame/BgmusicChange.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/localisation/ConstantData.h"

/// The tune that is heard or on its way.
static std::string Tune() { return BgmusicChange::BgSource->clip.name; }

TEST_CASE("who is let go over the middle of a toy is on it")
{
    InTheGarden child;
    for (auto& toy : child.garden->FindAll<GardenStateInfo>()) {
        CAPTURE(toy->object->name);
        child.Shows("Zuli"), child.Do("press 1 " + child.Tummy("Zuli")), child.Do("move 1 640 200 0.1");
        child.Meadow().ScrollBy(child.Meadow().PlaceOf(*toy->object).x - 568 + child.Meadow().Content->position.x), child.Do("wait 0.1");
        child.Do("move 1 " + InTheGarden::At(*toy->object, {0, toy->object->size.y / 2}) + " 0.2"), child.Do("release 1");
        CHECK(child.Friend("Zuli").toy == toy);
        child.Friend("Zuli").toy->ExitState(), child.Friend("Zuli").StandOn(*child.Toy("Piano").object->Parent()), child.Friend("Zuli").BecomeIdle();
        child.world->Play(12);                              // the balloons come again
    }
}

TEST_CASE("of piano and radio the later tune is heard, and the garden's comes back when both are over")
{
    InTheGarden child;
    auto garden = Tune();
    child.Puts("Pombo", "Piano"), child.world->Play(2);
    auto piano = Tune();
    CHECK(piano != garden);
    child.Puts("Zuli", "Table"), child.world->Play(2);
    auto radio = Tune();
    CHECK(radio != piano);
    child.Lifts("Zuli"), child.world->Play(2);
    CHECK(Tune() == piano);
    child.Lifts("Pombo"), child.world->Play(2);
    CHECK(Tune() == garden);

    child.Puts("Zuli", "Piano"), child.world->Play(2);
    CHECK(Tune() != garden);
    CHECK(Tune() != piano);                                 // two tunes take turns
}

TEST_CASE("everything on the meadow that looks alive answers a tap, at Easter also what hides in the grass")
{
    for (auto theme : {Themes::SpringTheme, Themes::Easter}) {
        ConstantData::ActiveTheme = theme;
        InTheGarden child;
        CHECK(child.Sees("dress_easter") == (theme == Themes::Easter));
        CHECK(!child.Sees("dress_christmas"));
        std::vector<std::string> things{"BackTree", "FrontTree", "Bushes", "MushRoom", "BirdHouse", "FlowerPot", "Music_Toy1", "Music_Toy2", "Music_Toy3", "Music_Toy4"};
        if (theme == Themes::Easter) things.insert(things.end(), {"EasterEggs", "EasterChick"});
        for (auto& thing : things) {
            CAPTURE(thing);
            child.Shows(thing);
            Sounds::heard.clear();
            child.Do("tap " + InTheGarden::At(*child.garden->FindNamed(thing), {0, 40})), child.world->Play(0.5f);
            CHECK(Sounds::heard.size() == 1);
        }
    }
    ConstantData::ActiveTheme = Themes::SpringTheme;
}

TEST_CASE("sentences are heard in English only; elsewhere friends laugh, and animals sound alike everywhere")
{
    for (std::string language : {"EN", "AR"}) {
        InTheGarden child(language);
        auto heard = [&](const char* line, CharacterName who) { return AudioControlNewCC::Find(line, who); };
        for (auto who : {CharacterName::Pombo, CharacterName::Zuli}) {
            CHECK((heard("Hello4", who) == heard("Hehehehehe_Laugh3", who)) == (language == "AR"));
            CHECK((heard("Mooo_I_am_a_cow", who) == heard("Mooo_Mooo", who)) == (language == "AR"));
        }
        CHECK(!(heard("Hello4", CharacterName::Pombo) == heard("Hello4", CharacterName::Zuli)));
    }
}
