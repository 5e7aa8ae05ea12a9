#pragma once
#include "kit/kit.h"

/// Shows once a run, without words, what the keys do. Any key closes it.
class KeyBoardIntialHelp : public Component {
public:
    static inline Event<> Closed;                           // the first start goes on

private:
    void AtFirstFrame() override;
    void EachFrame() override;
    void WhenDisabled() override { Closed.Raise(); }
};
