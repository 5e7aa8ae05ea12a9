#include "game/garden/GardenStateInfo.h"
#include "kit/draw/particles.h"

/// He dives into the tub of balls, and then they fly: out of his hands, and into the tub out of the buckets beside it.
class BathTubeActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("balls", balls)("splash", splash)("throws", throws)("highThrows", highThrows); }

    Routine Play() override
    {
        _character->Sound("Po_Bath_Tube_1time");
        Stir();
        co_await Do("Toy_Garden/Po_Bath_Tube");
        do {
            ++AnimCounter;
            co_await Do("Toy_Garden/Po_Bath_Tube_Loop");
        } while (AnimCounter < 3);
        AnimCounter = 0;

        Stir();
        for (auto& bucket : throws) bucket->Play();
        for (auto& bucket : highThrows) bucket->Play();
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        if (event != "Bath _tub_Ball_Animation2") return GardenStateInfo::WhenHappens(event);
        isFIRST = !isFIRST;
        for (auto& bucket : isFIRST ? throws : highThrows) bucket->Play();
        Stir();
        _character->SoundAnyOf("Bath_Tub_Happy");
    }

    void Stir()
    {
        splash->Play();
        for (auto& row : balls) {
            StopTweens(row);
            row->position = row->rotation = {};
            Punch(row, &Object::position, {0, 9}, 0.7f, 5);
            Punch(row, &Object::rotation, {0, 0, 2.5f}, 0.9f, 4);
        }
    }

    std::vector<Ref<Object>> balls;                         // the rows behind him and before him
    Ref<Particles> splash;
    std::vector<Ref<Particles>> throws, highThrows;         // of both buckets; they take turns, also from visit to visit
    bool isFIRST = false;
    int AnimCounter = 0;                                    // whoever comes after one who was lifted out plays as much less
};
REGISTER(BathTubeActivity)
