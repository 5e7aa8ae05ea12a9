#pragma once
#include "kit/scene/component.h"
#include <map>

/// Moves its object and those below by a machine of states. A machine is a file beside the templates:
///     <machine>
///       <state name="hang" seconds="2.6" loops="true">
///         <move what="Float at.y" keys="0 0; 1.3 6; 2.6 0"/>          any number of an object or component, along a smooth curve
///         <go to="burst" when="Burst; !asleep; wind &lt; 3"/>         a trigger, switches and numbers; all must hold
///       </state>
///       <state name="burst" seconds="0.3">
///         <set what="Float Image.sprite" to="rags" at="0.1"/> <call what="OnBurst" at="0.2"/>
///         <go to="hang"/>                                             without a condition: when the clip is over
///       </state>
///       <any> <go to="asleep" when="Sleep"/> </any>                   from wherever it is
///     </machine>
/// It has the last word on what it moves. Hidden and shown again it begins anew.
class Animator : public Component {
public:
    std::string machine;
    float speed = 1;
    Event<std::string> Entered, Left;               // the state

    void Fire(const std::string& trigger);          // waits until a state listens, or until it is taken back
    void TakeBack(const std::string& trigger) { Set(trigger, 0); }
    void Set(const std::string& name, float value) { values[name] = value; }        // a switch is 0 or 1
    float Get(const std::string& name) const;

    void Play(const std::string& state, float from = 0);
    void Evaluate() { Step(0); }                    // at once, for who wants to read the result
    std::string State() const;
    float Seconds() const { return seconds; }       // in this state
    float LengthOf(const std::string& state) const;

    void Bind(Binder& b) override;

private:
    struct Machine;
    friend struct Animators;
    static std::shared_ptr<const Machine> Read(const std::string& name);
    void AtCreation() override;
    void WhenEnabled() override;
    void Step(float passed);
    void Enter(int state, float from = 0);
    bool Holds(const std::string& condition);
    void Happen(float from, float to);

    std::shared_ptr<const Machine> plan;
    std::map<std::string, float, std::less<>> values;
    int state = -1;
    float seconds = 0;
    std::vector<float*> numbers;                    // what the state moves
    std::vector<Ref<Tracked>> owners;               // and whose they are
};
