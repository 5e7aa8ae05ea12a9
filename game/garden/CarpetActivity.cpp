#include "game/garden/GardenStateInfo.h"

/// He takes the paper plane and throws it: it loops the loop and is gone.
class CarpetActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("plane", plane); }
    void AtCreation() override { home = plane->object->position; }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Hanging_R");
        co_await Do("Toy_Garden/Po_Throw_Plane2");
        co_await JumpOff(200);
    }

    void WhenHappens(const std::string& event) override
    {
        if (event == "Plane_Taken") plane->skeleton = _character->CharcterSkeleton, plane->Enable();
        if (event == "Paper_plain_Release") Fly();
        GardenStateInfo::WhenHappens(event);
    }

    void Fly()
    {
        static constexpr float before = 240, radius = 80, round = 2 * 3.14159265f * radius, whole = 1500, climb = 0.2f;
        plane->Disable();
        Vec3 start = plane->object->position;
        Animate(plane->object, 0, whole, 2.4f, [this, start](float way) {
            float angle = std::clamp((way - before) / radius, 0.0f, round / radius);
            float straight = way - std::clamp(way - before, 0.0f, round);
            Vec3 place{straight + radius * std::sin(angle), radius * (1 - std::cos(angle))};
            plane->object->position = start + place + Vec3{0, straight * climb};
            plane->object->rotation.z = angle * 180 / 3.14159265f;
        }).By(Linear).Then([this] { plane->object->Hide(); });
    }

    void Reset() override
    {
        plane->Disable();
        StopTweens(plane->object);
        plane->object->rotation = {};
        if (plane->object->position == home) return;        // he has not even taken it
        plane->object->position = home;
        ReSpawnObjects(plane->object);
    }

    Ref<HangsOn> plane;
    Vec3 home;
};
REGISTER(CarpetActivity)
