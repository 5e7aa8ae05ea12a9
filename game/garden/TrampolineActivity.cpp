#include "game/garden/GardenStateInfo.h"

/// Up he goes, arms wide, then in a ball, then head over heels; and all of it once more.
class TrampolineActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("mat", mat); }

    Routine Play() override
    {
        Counter = std::exchange(next, 0);                   // after one who was lifted off it begins anew
        co_await Do("Toy_Garden/Po_Hanging_R");
        for (int i = 0; i < 2; ++i) co_await Do("Toy_Garden/Po_Trampoline_3Jump");
        Dip();
        next = Counter;
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        if (event == "Trampoline_Jumping") {
            Dip();
            _character->Sound(event + "_" + std::to_string(1 + TrampolineCounter++ % 2));
        } else if (event == "Trampoline_Jumping_Happy") {
            _character->Sound(event + "_" + std::to_string(1 + Counter++ % 3));
        } else {
            GardenStateInfo::WhenHappens(event);
        }
    }

    /// It goes down with his feet, and trembles when he is off.
    void Dip()
    {
        static constexpr float deep = 16;
        StopTweens(mat);
        Animate(mat, 0, 1, 0.8f, [this](float way) {
            float down = way < 0.33f ? std::sin(way / 0.33f * 3.14159265f) : std::sin((way - 0.33f) * 28) * (1 - way) * -0.3f;
            mat->position.y = flat - deep * down;
            mat->scale = {1 - 0.15f * std::max(0.0f, down), 1 - 0.15f * std::max(0.0f, down), 1};
        }).By(Linear);
    }

    static constexpr float flat = 59;
    Ref<Object> mat;
    int TrampolineCounter = 0, Counter = 0, next = 0;       // which sound is due; and for the next visit
};
REGISTER(TrampolineActivity)
