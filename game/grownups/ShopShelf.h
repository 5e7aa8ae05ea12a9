#pragma once
#include "kit/kit.h"

/// Our things that stand on pages elsewhere, a card for each. They are there once their addresses stand in DataFiles/Pages.xml.
class ShopShelf : public Component {
public:
    bool IsEmpty() const;                                   // can be asked before it wakes

private:
    void Bind(Binder& b) override { b("kinds", kinds)("isBehindGate", isBehindGate); }
    void AtCreation() override;
    void AtFirstFrame() override { WhenResized(); }
    void WhenResized() override;

    std::vector<std::string> kinds;                         // "Videos", "Wear": what stands on it
    bool isBehindGate = false;                              // else a grown-up has to answer first
};
