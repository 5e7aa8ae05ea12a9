#pragma once
#include "kit/kit.h"

/// One of many balloons that rise, each with a number. A finger pops it when that is the right one.
class BalloonExplosion : public Component, public HandlesPress {
public:
    int BalloonNumber = 0;
    Ref<Text> NumberText;

    void Carry(int number);                                 // in one of 21 looks
    void Rise();                                            // from where it is
    void Pause() { Stop(rise); }

    void Pop();                                             // its number stays
    void Refuse();                                          // wobbles, turns pale and floats on
    void Burst();
    bool IsUntouched() const { return !isTouched; }
    bool IsWhole() const { return skin->object->IsShown(); }

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void OnPress(Pointer& finger) override;
    void OnUnseen();

    Ref<Object> Float;
    Ref<Image> skin;
    Ref<Tween> rise;
    bool isTouched = false;
};
