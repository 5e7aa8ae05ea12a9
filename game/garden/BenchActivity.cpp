#include "game/garden/GardenStateInfo.h"

/// He sits down and falls asleep, until a feather tickles his nose.
class BenchActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("feather", feather)("dreams", dreams); }

    Routine Play() override
    {
        for (auto clip : {"Seat_Idle", "Seat_Idle_EB", "Seat_Sleep"}) co_await Do("Toy_Garden/Po_" + std::string(clip));
        Tickle();
        for (auto clip : {"Seat_Sleep_Feather", "Seat_Sleep_Feather_Sneez", "Seat_Wondering"}) co_await Do("Toy_Garden/Po_" + std::string(clip));
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        if (event == "Pombo_Zzz") dreams->Show();
        else if (event == "Feather_Blown") Blow();
        else GardenStateInfo::WhenHappens(event);
    }

    /// It sails down to his nose, in wide swings, and plays about there.
    void Tickle()
    {
        static constexpr float way = 1.2f, longest = 6;
        feather->skeleton = _character->CharcterSkeleton;
        feather->object->Show();
        Animate(feather->object, 0, longest, longest, [this](float time) {
            float left = std::max(0.0f, 1 - time / way);
            bool isThere = left == 0;
            feather->place = nose + Vec3{isThere ? 16 * std::sin(time * 21) : 330 * left * std::cos(left * 8), 620 * left};
            feather->object->rotation.z = isThere ? 12 * std::sin(time * 21) : 40 * std::sin(left * 8);
            if (isThere) dreams->Hide();
        }).By(Linear);
    }

    void Blow()
    {
        StopTweens(feather->object);
        Vec3 from = feather->place;
        Animate(feather->object, 1.1f, [this, from](float way) {
            feather->place = from + Vec3{-620 * way, 900 * way - 420 * way * way};
            feather->object->rotation.z = 700 * way;
        }).Then([this] { feather->object->Hide(); });
    }

    void Reset() override
    {
        StopTweens(feather->object);
        feather->object->Hide();
        dreams->Hide();
    }

    static constexpr Vec3 nose{0, 480};
    Ref<HangsOn> feather;
    Ref<Object> dreams;
};
REGISTER(BenchActivity)
