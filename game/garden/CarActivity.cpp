#include "game/frame/gameInputController.h"
#include "game/garden/BackGroundMoving.h"

/// He drives through the whole garden: the car stays in view, and the meadow passes by. At its end he hops out, and the car is back in
/// its place in a puff.
class CarActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("body", body)("tires", tires); }
    void AtCreation() override { strip = object->Parent(), home = object->position, order = object->Order(); }

    Routine Play() override
    {
        auto& meadow = *BackGroundMoving::Instance;
        gameInputController::Instance->DisableInputForDelay(15);
        _character->Sound("Car Start");
        CallAfter(1.5f, [this] { _character->SoundLoop("Car_Engine_loop"); });
        Run(Steer());
        co_await Frames(1);
        co_await meadow.ScrollTo(meadow.PlaceOf(*object).x, 0.8f);

        object->MoveUnder(*meadow.front, Keep::World);
        for (auto& tire : tires) Turn(tire, {0, 0, -180}, 0.25f).By(Linear).Onward();
        Move(body, {0, 3}, 0.14f).By(InOutSine).Swing();
        ride = meadow.ScrollTo(meadow.Width(), 8);
        co_await ride;

        Park();
        Stop("steer");
        co_await Do("Toy_Garden/Po_Car_Drive_EB");
        _character->BeQuiet();
        co_await JumpOff(PastBoard());
    }

    /// The drawing board stands there: he leaves it to the child, and looks on from its nearer side.
    float PastBoard() const
    {
        static constexpr float left = 4850, right = 5690;
        float place = BackGroundMoving::Instance->PlaceOf(*_character->object).x, way = place - left < right - place ? left - place : right - place;
        return _character->characterName == CharacterName::Pombo ? -way : way;
    }

    /// With the horn in the middle of it.
    Routine Steer()
    {
        co_await Do("Toy_Garden/Po_Car_Drive");
        for (int round = 1;; ++round) {
            if (round == 3) {
                _character->Sound("Car_Horn_1");
                CallAfter(2, [this] { _character->Sound("I love My Car_Ring_Done"); });
            }
            co_await Do("Toy_Garden/Po_Car_Drive_EB");
        }
    }

    void Park()
    {
        for (auto& tire : tires) StopTweens(tire), tire->rotation = {};
        StopTweens(body);
        body->position = {};
        object->MoveUnder(*strip, Keep::World);
    }

    void Reset() override
    {
        Stop(ride);
        Park();
        Run(ChangeBack(_character));
    }

    Routine ChangeBack(Ref<CharacterDragControl> driver)
    {
        isReady = false;
        co_await Seconds(0.5f);
        Object& puff = Create("Effects/StarBurst", *strip);
        puff.position = object->position + Vec3{0, 70};
        puff.Destroy(2);
        driver->Sound("Car_Change");
        co_await Seconds(0.3f);

        object->position = home;
        object->SetOrder(order);
        isReady = true;
        gameInputController::Instance->EnableInput();
    }

    Ref<Object> body, strip;
    std::vector<Ref<Object>> tires;
    Ref<Tween> ride;
    Vec3 home;
    int order = 0;
};
REGISTER(CarActivity)
