#pragma once
#include "kit/kit.h"

/// A balloon with a number on it. Its holder gives it its place; it hangs there and sways.
class TouchBalloon : public Component {
public:
    Ref<Text> NumberText;
    int number = 0;

    enum class Colour { Blue, Purple, Red, Green };
    void Wear(Colour colour);

    void ComeBack();                                        // whole again
    void GiveWay();                                         // under the finger
    void ShakeHead();
    void Swell();
    void Burst();

private:
    void Bind(Binder& b) override { b("NumberText", NumberText); }

    Colour colour = Colour::Blue;
};
