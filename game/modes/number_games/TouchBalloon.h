#pragma once
#include "kit/kit.h"

/// A balloon with a number on it. Its holder gives it its place; it hangs there and sways.
class TouchBalloon : public Component {
public:
    Ref<Text> NumberText;
    int number = 0;

    enum class Colour { Blue, Purple, Red, Green };
    void Wear(Colour colour);
    void Carry(int number);

    void ComeBack();                                        // whole again
    void GiveWay();                                         // under the finger
    void ShakeHead();
    void Swell();
    void Burst();

private:
    void Bind(Binder& b) override { b("NumberText", NumberText); }

    Colour colour = Colour::Blue;
};

/// Four balloons, each in a colour of its own. One of them carries the answer.
class FourBalloons : public Component {
public:
    std::array<Ref<TouchBalloon>, 4> all;                   // in the order of their places

    /// The answer and three others of its kind, from the smallest: all up to 9, or all from 10.
    static std::array<int, 4> Choices(int answer);
    void MixColours();
    Ref<TouchBalloon> With(int number) const;
    /// One after another, a second later.
    Routine BurstAllBut(Ref<TouchBalloon> right);

private:
    void Bind(Binder& b) override { b("all", all)("bursts", bursts); }

    std::array<Clip, 4> bursts;
};
