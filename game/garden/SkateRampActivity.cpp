#include "game/garden/GardenStateInfo.h"

/// From side to side on a board, higher each time.
class SkateRampActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("board", board); }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Hanging_R");
        board->Hide();                                      // his clips bring it along
        co_await Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right_Start");
        for (float way : {0.7f, 1.0f}) {
            float seconds = _character->Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right");
            co_await Animate(this, seconds, [this, way](float t) { StandAt(way * std::sin(t * 6.2832f)); }).By(Linear);
        }
        co_await Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right_End");
        board->Show();
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        if (event == "Play_Audio") _character->SoundAnyOf("WooHoo");
        else GardenStateInfo::WhenHappens(event);
    }

    /// From -1 to 1: the left and the right edge of the ramp, which is round like a bowl.
    void StandAt(float place)
    {
        float steep = std::abs(place) * std::abs(place) * std::abs(place);
        _character->object->position = {place * 215, steep * 80};
        _character->object->rotation.z = place * std::abs(place) * 50;
    }

    void Reset() override { board->Show(); }

    Ref<Object> board;
};
REGISTER(SkateRampActivity)
