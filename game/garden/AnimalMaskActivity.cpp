/*
 * An activity in which the figure takes a mask from its hook and introduces itself as that animal.
 * Play picks the animal and notes its mask; the event Mask_Taken carries the mask to the figure,
 * and Mask_On fastens it there. Reset hangs it back and needs the mask that Play has set.
 */
#include "game/garden/GardenStateInfo.h"

/// He puts on a mask, and is a cow, a pig or a duck.
class AnimalMaskActivity : public GardenStateInfo {
    struct Animal { const char *mask, *comes, *calls; };
    static inline const std::vector<Animal> all = {{"Cow", "1Mooo I am a cow", "2Mooo_Mooo"},
        {"Pig", "1oinky oinky here comes pig", "2oinky oinky"}, {"Ducky", "1Quack Quack here comes", "2Quack Quack"}};

    Routine Play() override
    {
        // A full list means a new round, which begins with the first entry, the cow; otherwise one
        // of the remaining animals is drawn.
        auto picked = left.begin() + (left.size() == all.size() ? 0 : Random(int(left.size())));
        // A copy, because the erase makes the iterator invalid while the names are needed until
        // the end.
        Animal animal = *picked;
        left.erase(picked);
        if (left.empty()) left = all;

        mask = object->FindNamed(animal.mask)->Get<HangsOn>();
        co_await Do("Animal/Po_" + std::string(animal.comes));
        co_await Do("Animal/Po_" + std::string(animal.calls));
    }

    void WhenHappens(const std::string& event) override
    {
        auto figure = _character->CharcterSkeleton;
        if (event == "Mask_Taken") {
            StopTweens(mask->object);
            MoveInWorld(mask->object, figure->object->ToWorld() * figure->On(mask->part, mask->place), 0.33f);
            Scale(mask->object, {worn, worn, 1}, 0.33f);
        } else if (event == "Mask_On") {
            mask->skeleton = figure;
            mask->Enable();
        } else {
            GardenStateInfo::WhenHappens(event);
        }
    }

    /// Back onto its hook.
    void Reset() override
    {
        mask->Disable();
        StopTweens(mask->object);
        Move(mask->object, {0, 0}, 0.4f);
        Scale(mask->object, {1, 1, 1}, 0.4f);
        Rotate(mask->object, {0, 0, 0}, 0.4f);
    }

    static constexpr float worn = 1.2f;                     // times its size on the hook
    std::vector<Animal> left = all;                         // the cow comes first, the others in any order
    Ref<HangsOn> mask;
};
REGISTER(AnimalMaskActivity)
