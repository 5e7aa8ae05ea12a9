#include "game/frame/BgmusicChange.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/GardenStateInfo.h"
#include "kit/draw/particles.h"

/// He dances beside the table, and the radio with him.
class RadioActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("radio", radio)("notes", notes)("seat", seat); }

    Routine Play() override
    {
        auto& rider = *_character->object;
        float side = rider.position.x + seat->position.x > 0 ? -2 * seat->position.x : 0;
        StopTweens(rider);
        MoveInParent(rider, {side / seat->scale.x, 0}, 0.15f);
        BgmusicChange::Instance->PlayFor(*this, AudioControlNewCC::Find("Radio_Dance"));
        co_await Do("Toy_Garden/Po_Hanging_R");             // until the other tune has sunk

        notes->Play();
        Scale(radio, {1.08f, 0.93f}, 0.2273f).By(InOutSine).Swing();
        co_await Do("Toy_Garden/1_Po_Dance_Put_Your_Hands_To_Roll_Over");
    }

    void Reset() override
    {
        BgmusicChange::Instance->EndFor(*this);
        notes->Stop();
        StopTweens(radio);
        Scale(radio, {1, 1}, 0.2f);
    }

    Ref<Object> radio, seat;
    Ref<Particles> notes;
};
REGISTER(RadioActivity)
