#pragma once
#include "kit/kit.h"

/// Looks around four times a second for plain texts that show words of the current language, and has them fitted, too.
class TextFitSweeper : public Component {
    void AtFirstFrame() override { Run(LookAround()); }
    Routine LookAround();
    void Sweep();
    void Rebuild(const std::string& code);

    std::string locale;                                     // whose words these are
    std::map<std::string, std::string> idOf;
};
