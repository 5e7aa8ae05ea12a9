#pragma once
#include "kit/kit.h"

/// A number as large as a hand: plain digits are drawn, others are written.
class DrawnNumber : public Component {
public:
    void Show(int number);

private:
    void Bind(Binder& b) override { b("borders", borders)("digits", digits)("written", written); }

    std::array<Ref<Image>, 2> borders, digits;
    Ref<Text> written;
};
