#include "game/garden/GardenStateInfo.h"

/// From side to side on a board, higher each time.
class SkateRampActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("board", board)("seat", seat); }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Hanging_R");
        board->Hide();                                      // his clips bring it along
        co_await Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right_Start");
        for (float way : {0.55f, 0.75f}) {
            float seconds = _character->Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right");
            co_await Animate(_character->object, 0, 6.2832f, seconds, [this, way](float angle) { StandAt(way * std::sin(angle)); }).By(Linear);
        }
        co_await Do("Toy_Garden/Po_Skateboard_Slide_Left_To_Right_End");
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
        float up = std::abs(place), down = 1 - up, side = place < 0 ? -1.0f : 1.0f;
        Vec3 onRamp = Vec3{0, 18} * (down * down * down) + Vec3{150, 18} * (3 * down * down * up)
            + Vec3{235, 30} * (3 * down * up * up) + Vec3{250, 115} * (up * up * up);
        Vec3 ahead = (Vec3{150, 0} * (down * down) + Vec3{85, 12} * (2 * down * up) + Vec3{15, 85} * (up * up));
        auto& rider = *_character->object;
        rider.position = Vec3{side * onRamp.x, onRamp.y - 18} * (1 / seat->scale.x);
        rider.rotation.z = side * std::atan2(ahead.y, ahead.x) * 57.3f;
    }

    /// It rolls back to where it stood.
    void Reset() override
    {
        if (board->IsShown()) return;
        float home = board->position.x;
        board->position.x = -160;
        board->Show();
        Move(board, {home, Same}, 0.9f).By(InOutSine);
    }

    Ref<Object> board, seat;
};
REGISTER(SkateRampActivity)
