#pragma once
#include "kit/kit.h"

class b2Body;
class b2Joint;

/// What falls, rolls and is pushed. Its shapes are the solids on its object and below. Places and speeds are those of the
/// world, 10 units a screen. Code may move and turn the object at any time. Switched off it is out of this with all its solids.
class Body : public Component {
public:
    enum class Kind { Falls, Moved };               // moved: by code alone; it pushes others and is not pushed
    Kind kind = Kind::Falls;
    float gravity = 1;                              // times the usual
    float drag = 0, spinDrag = 0.05f;
    bool keepsX = false, keepsY = false, keepsTurn = false;

    Vec3 Speed() const;                             // units a second
    void SetSpeed(Vec3 speed);
    void SetSpin(float spin);

    void Bind(Binder& b) override;

private:
    friend class Physics;
    friend class Solid;
    friend class Joint;
    struct Place { Vec3 at; float turn = 0; };      // degrees, beyond a full turn too
    void WhenEnabled() override;
    void WhenDisabled() override;
    Place Read() const;
    void Give(Place place);
    void BeforeStep();
    void AfterStep();
    void Show(float share);

    b2Body* body = nullptr;
    Place before, now, shown;                       // at the last two steps, and where its object was put
};
constexpr auto Names(Body::Kind) { return std::array{"falls", "moved"}; }

/// A shape that others bump into, or only pass: then it is a trigger. Without a body on its object or above it stands still,
/// until code moves it. One without a size is not there.
class Solid : public Component {
public:
    bool isTrigger = false;
    float friction = 0.4f, bounce = 0, weight = 1;  // weight: of each square unit

    void Bind(Binder& b) override;

protected:
    friend class Body;
    friend class Physics;
    struct Form;
    virtual void Shape(Form& form) = 0;             // in the object's units
    virtual void Measure(std::vector<Vec3>& all) const = 0;         // the numbers that its shape is made of

private:
    void WhenEnabled() override;
    void WhenDisabled() override;
    void Follow();
    void Detach();

    static inline long count = 0;
    const long number = ++count;                    // no two ever have the same
    Ref<Body> owner;
    b2Body* body = nullptr;                         // the owner's, or its own while it stands still
    Transform place;                                // on the body
    std::vector<Vec3> measures;                     // when it was shaped
};

class BoxSolid : public Solid {
public:
    Vec3 offset, extent;                            // no extent: its object's rectangle
    void Bind(Binder& b) override;
private:
    void Shape(Form& form) override;
    void Measure(std::vector<Vec3>& all) const override { all.push_back(offset), all.push_back(extent); }
};

class RoundSolid : public Solid {
public:
    Vec3 offset;
    float radius = 0;                               // 0: half the object's width
    void Bind(Binder& b) override;
private:
    void Shape(Form& form) override;
    void Measure(std::vector<Vec3>& all) const override { all.push_back(offset), all.push_back({radius}); }
};

/// A line to stand on, through all its points.
class EdgeSolid : public Solid {
public:
    std::vector<Vec3> points;
    void Bind(Binder& b) override;
private:
    void Shape(Form& form) override;
    void Measure(std::vector<Vec3>& all) const override { all.insert(all.end(), points.begin(), points.end()); }
};

/// Told after a step, of the other solid's object: to components beside a solid, and beside its body. Who is hidden or
/// moved away has left, too; who is destroyed is simply gone.
struct HandlesContact {
    virtual void OnMeet(Object&) {}
    virtual void OnStay(Object&) {}                 // in each later step
    virtual void OnPart(Object&) {}
    virtual ~HandlesContact() = default;
};

/// Holds its body to another one, for as long as both are there. All its numbers can change while it holds.
class Joint : public Component {
public:
    Ref<Body> other;
    Vec3 at;                                        // on this object

    void Bind(Binder& b) override { b("other", other)("at", at); }

protected:
    friend class Body;
    friend class Physics;
    virtual b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) = 0;
    virtual void Adjust(b2Joint& joint) = 0;

private:
    void WhenEnabled() override;
    void WhenDisabled() override;
    void Hold();

    b2Joint* joint = nullptr;
};

/// On a wheel; the other one is its car. It is sprung up and down, and can be driven.
class WheelJoint : public Joint {
public:
    float softness = 4, damping = 0.7f;             // swings a second
    float drive = 0, strength = 0;                  // degrees a second, - to the right; and how hard it tries: 0 rolls freely

    void Bind(Binder& b) override;
private:
    b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) override;
    void Adjust(b2Joint& joint) override;
};

class SpringJoint : public Joint {
public:
    float softness = 2, damping = 0.3f;
    float length = -1;                              // below 0: as far as they are apart at first

    void Bind(Binder& b) override;
private:
    b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) override;
    void Adjust(b2Joint& joint) override;
};

class Physics {
public:
    struct Hit { Ref<Object> object; Vec3 place; };
    /// The first solid between two places of the world. Triggers let it pass, and so does the one named, with all below it.
    static Hit Ray(Vec3 from, Vec3 to, Ref<Object> except = {});
    /// The objects of all solids at a place, triggers too, the front one first.
    static std::vector<Ref<Object>> At(Vec3 place);

private:
    friend class Body;
    friend class Solid;
    friend class Joint;
    struct Space;
    static Space& Get();
    static void Step();
    static void Show();
    static const bool joined;
};
