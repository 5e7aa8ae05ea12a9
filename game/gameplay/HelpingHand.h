#pragma once
#include "kit/kit.h"

/// The hand that shows how. It does what it was told last, again and again, until it is stopped, until what it shows has gone,
/// or until the child takes something itself:
///     hand->Carry(apple, mouth);
///     co_await hand->Tap(box, 3);
/// A game has one at the end of its template: <object name="Hand" template="UIPrefeb/Mode/hand_click_Parent"/>
class HelpingHand : public Component {
public:
    Ref<Running> Tap(Ref<Object> thing, int times = Endless);
    Ref<Running> Press(Ref<Object> thing, int times = Endless);                     // and stays on it for a while
    Ref<Running> Pull(Ref<Object> thing, Ref<Object> goal, int times = Endless);
    Ref<Running> Carry(Ref<Object> thing, Ref<Object> goal, int times = Endless);   // takes its picture along
    Ref<Running> Trace(std::vector<Vec3> points, int times = Endless);              // of the world
    void Stop() { object->Hide(); }

    Ref<Object> from, to;                           // what it shows; one and the same is pressed, none is a line

private:
    void Bind(Binder& b) override;
    void BeforeDrawing() override;
    void WhenDisabled() override;

    Ref<Running> Begin(Ref<Object> thing, Ref<Object> goal, Routine show);
    Routine Tapping(float hold, int times);
    Routine Pulling(bool carries, int times);
    Routine Tracing(std::vector<Vec3> points, int times);
    Routine ComeDown();
    void Rise();
    void TakePicture();

    Ref<Object> hand, held;
    Ref<Running> showing;
    Sprite lifted, pressing;
    float seconds = 1.4f, pause = 0.6f;             // for the way; until the next time

    bool follows = false;                           // them; else it traces points
    float way = 0;                                  // from 0 to 1
    Vec3 grip;                                      // where its finger is on the thing
    float side = 1;                                 // -1 is a left hand
};
