#pragma once
#include <string>
#include <vector>

/// A number over time. It flows through its keys and stands still at turning points only, unless a key says how it is
/// reached. Before the first key it comes from rest, after the last one it holds; in a loop time wraps round.
class Keys {
public:
    enum class Ease { Flows, Line, In, Out, Hold, Back, Spring };
    static Ease EaseNamed(const std::string& name); // "line", "in" ...; throws when there is none

    Keys() = default;
    explicit Keys(double always) : keys{{0, always, Ease::Flows}}, isConstant(true) {}
    void Add(double time, double value, Ease ease = Ease::Flows) { keys.push_back({time, value, ease}); }
    bool IsEmpty() const { return keys.empty(); }
    double End() const { return keys.back().time; }

    /// The same way, towards the other side.
    Keys operator-() const;

    double At(double time, double rest, double length, bool loops) const;

private:
    struct Key { double time, value; Ease ease; };
    std::vector<Key> keys;
    bool isConstant = false;
};

/// From 0 to 1, slow at both ends.
double SmoothStep(double u);
