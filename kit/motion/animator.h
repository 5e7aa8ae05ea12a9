#pragma once
#include "kit/motion/machine.h"
#include "kit/scene/component.h"
#include <map>

class Animator;
template <class T> class Moved;

/// Told by the machine beside it.
struct HandlesStates {
    virtual void OnEnter(Animator&, const std::string& /*state*/) {}
    virtual void OnLeave(Animator&, const std::string& /*state*/) {}
    virtual ~HandlesStates() = default;
};

/// Moves its object and those below by a machine of states. A machine is a small file beside the templates. This one lets
/// a tile breathe: <Animator machine="Motions/Breathe"/>
///     <machine> <state name="breathe" seconds="0.8" loops="true"> <move what="scale" keys="0 1; 0.4 1.12"/> </state> </machine>
/// And this is all that they can say:
///     <machine>
///       <state name="hang" seconds="2.6" loops="true">              without seconds: as long as its last key
///         <move what="Float at.y" keys="0 0; 1.3 6"/>               flows through its keys; 0.5 -90 out: this one says how it is reached
///         <move what="Float Image.color" keys="0 #ffffff; 1 #ffd95e"/>
///         <set what="Image.sprite" to="balloon_red"/>               anything that templates can set
///         <go to="burst" when="Burst; !asleep; wind above 3"/>      what was fired, switches and numbers: all must hold
///         <go to="swing" when="wind" after="end" mix="0.2"/>        at the end of a round; others: after so many seconds
///       </state>
///       <state name="burst" seconds="0.3">
///         <set what="Float shown" to="false" at="0.1"/> <call what="OnBurst" at="0.2"/>
///         <go to="hang"/>                                           without a condition: when its time is over
///       </state>
///       <any> <go to="asleep" when="Sleep"/> </any>                 from wherever it is
///     </machine>
/// What a state names is its own for that time. What the next one does not name goes back to where it was at first, unless
/// code has moved it. Hidden and shown again, all begins anew.
class Animator : public Component {
public:
    PackedFile machine;
    float speed = 1;

    void Fire(const std::string& trigger) { values[trigger] = {1, true}; }          // waits until a way takes it, or until it is taken back
    void TakeBack(const std::string& trigger) { values.erase(trigger); }
    void Set(const std::string& name, float value) { values[name] = {value}; }      // a switch is 0 or 1
    float Get(const std::string& name) const;

    void Play(const std::string& state, float from = 0, float mix = 0);             // seconds into it
    void Evaluate() { Step(); }                     // now, for who cannot wait until the end of this frame
    std::string State() const;                      // empty without a machine
    float Seconds() const { return float(age); }    // since it came into this state
    float LengthOf(const std::string& state) const; // 0 when there is none

    void Bind(Binder& b) override;

private:
    struct Property;
    struct Wish { size_t state; double from, mix, since; };
    struct Value { float number = 0; bool wasFired = false; };
    friend class Moved<Animator>;
    void WhenEnabled() override;
    void WhenDisabled() override;
    std::shared_ptr<Property> Find(const Machine::Move& move) const;
    void Begin();
    void Enter(Wish wish);
    void Tell(const std::string& state, void (HandlesStates::*what)(Animator&, const std::string&));
    void Write();
    bool Holds(const Machine::Condition& condition) const;
    const Machine::Way* ChooseWay(bool ends);
    bool CallHandlers(double from, double to);
    void Step();

    std::shared_ptr<const Machine> plan;
    std::map<std::string, Value> values;
    std::map<std::string, std::shared_ptr<Property>> properties;    // all that its states move
    std::optional<Wish> wanted;                     // the state that comes next
    size_t state = 0;
    bool hasBegun = false;
    double age = 0, mixed = 0, mix = 0;             // seconds in this state; those in which it comes from the one before
    double last = 0;                                // the clock at the last step
};
