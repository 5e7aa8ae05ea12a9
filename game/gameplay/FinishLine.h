#pragma once
#include "kit/kit.h"

/// The ribbon across a finish.
class FinishRibbon : public Component {
public:
    void Tear();
    void Mend();                                            // also whenever it shows

private:
    void WhenEnabled() override { Mend(); }
};

/// All turns white for a moment, and behind that something else may be put in place.
class WhiteFlash : public Component {
public:
    void Flash(float coming, float staying);
};
