#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// A number with wings and eyes on its way across the lake.
class LetterBehaviour : public Component, public HandlesPress {
public:
    int number = 0;

    void Init(int number, bool inOwnDigits);
    /// From one side to the other, at such a height. Then it has gone.
    void Fly(bool toTheRight, float height);
    void SetSpeed(float speed);                             // 0 pauses it
    float Way() const;                                      // from 0 to 1
    void Tap();
    Routine Refuse();                                       // it laughs, makes a loop and flies on
    void GoOnto(Object& tongue);
    bool IsCaught() const { return caught; }

private:
    void Bind(Binder& b) override { b("body", body)("picture", picture)("wings", wings)("label", label)("eyes", eyes)("colours", colours); }
    void EachFrame() override;
    void OnPress(Pointer& finger) override;

    Ref<Object> body;
    std::vector<Ref<Object>> wings;
    Ref<Image> picture;                                     // of a plain number; others are written
    Ref<Text> label;
    void PutEyes();
    Ref<Object> eyes;                                       // sit on it
    std::vector<Color> colours;
    Ref<Tween> flight;
    double begun = 0;
    float beat = 0;
    bool caught = false, isTapped = false, hasArrived = false;
};
