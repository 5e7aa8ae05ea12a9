#include "Garden.h"

TEST_CASE("whoever sits on the bench sleeps, sneezes and hops off, and may be lifted off at any time")
{
    InTheGarden child;
    for (auto who : {"Pombo", "Zuli"}) {
        CAPTURE(who);
        child.Puts(who, "Bench");
        child.world->Play(4);
        CHECK(child.Friend(who).object->Parent()->name == "Seat");
        child.Lifts(who);
        CHECK(child.Toy("Bench").IsactivityFree());

        child.Puts(who, "Bench");
        child.world->Play(60);
        CHECK(child.Toy("Bench").IsactivityFree());
        CHECK(child.Rests(who));
    }
}
