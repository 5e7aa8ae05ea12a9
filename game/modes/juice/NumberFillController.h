#pragma once
#include "kit/draw/order.h"
#include "kit/draw/particles.h"
#include "kit/kit.h"

/// The number, a glass in its shape. Juice rises in it, with waves and bubbles.
class NumberFillController : public Component {
public:
    void Become(int number, Color juice);
    Routine FillWithSequence(float delay, float seconds);
    void ResetState();

private:
    void Bind(Binder& b) override { b("glass", glass)("gloss", gloss)("juice", juice)("crest", crest)("inside", inside)("bubbles", bubbles); }
    void BlowOwnDigits(const std::string& number);
    void SetLevel(float share);
    void SetWaves(float height);
    Motion Fill(float from, float to, float seconds);
    Motion Wave(float from, float to, float seconds);

    Ref<Image> glass, gloss, juice, crest;                  // the crest is a paler wave behind the juice, and a little higher
    Ref<Mask> inside;
    Ref<Particles> bubbles;
};
