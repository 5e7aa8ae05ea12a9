#pragma once
#include "game/seasons/EventThemeController.h"
#include "kit/motion/skeleton.h"

/// When school begins Pombo carries his bag, as far as there is such a motion: "Bag/wave_Bag" for "wave".
struct PomboBagAnimations {
    static std::string Resolve(const std::string& regularName)
    {
        auto bag = "Bag/" + regularName + "_Bag";
        return EventThemeController::IsThemeActive(Themes::BackToSchool) && Skeleton::Has(bag) ? bag : regularName;
    }
};
