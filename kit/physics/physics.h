#pragma once
#include "kit/kit.h"

class b2Body;
class b2Fixture;
class b2Joint;

/// What falls, rolls and is pushed. Its shapes are the solids on its object. Places and speeds are those of the world,
/// 10 units a screen. Code may move it at any time.
class Body : public Component {
public:
    enum class Kind { Falls, Moved };               // moved: by code alone; it pushes others and is not pushed
    Kind kind = Kind::Falls;
    float gravity = 1;                              // times the usual
    float drag = 0, spinDrag = 0.05f;
    bool keepsX = false, keepsY = false, keepsTurn = false;

    Vec3 Speed() const;                             // units a second
    void SetSpeed(Vec3 speed);
    float Spin() const;                             // degrees a second
    void SetSpin(float spin);
    void Push(Vec3 impulse);

    void Bind(Binder& b) override;

private:
    friend class Physics;
    friend class Solid;
    friend class Joint;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void TakePlace();
    void GivePlace();

    b2Body* body = nullptr;
    Vec3 place;                                     // as it was given or taken last
    float turn = 0;
};
constexpr auto Names(Body::Kind) { return std::array{"falls", "moved"}; }

/// A shape that others bump into, or only pass: then it is a trigger. Without a body on its object or above, it stands still.
class Solid : public Component {
public:
    bool isTrigger = false;
    float friction = 0.4f, bounce = 0, weight = 1;  // weight: of each square unit

    void Bind(Binder& b) override;

protected:
    friend class Body;
    friend class Physics;
    struct Form;
    virtual void Shape(Form& form) = 0;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void BeforeDrawing() override;

    std::vector<b2Fixture*> fixtures;
    b2Body* ground = nullptr;                       // its own, when it stands still
    Vec3 place, size;
    bool wasTrigger = false;
};

class BoxSolid : public Solid {
public:
    Vec3 offset, extent;                            // in the object's units; no extent: its rectangle
    void Bind(Binder& b) override { Solid::Bind(b), b("offset", offset)("extent", extent, {1, 1}); }
private:
    void Shape(Form& form) override;
};

class RoundSolid : public Solid {
public:
    Vec3 offset;
    float radius = 0;                               // 0: half the object's width
    void Bind(Binder& b) override { Solid::Bind(b), b("offset", offset)("radius", radius); }
private:
    void Shape(Form& form) override;
};

/// A line to stand on, through all its points.
class EdgeSolid : public Solid {
public:
    std::vector<Vec3> points;
    void Bind(Binder& b) override { Solid::Bind(b), b("points", points); }
private:
    void Shape(Form& form) override;
};

/// Told after each step, of the solid's object: to components beside it, and beside its body. Who is hidden, destroyed or
/// moved away has left, too.
struct HandlesContact {
    virtual void OnMeet(Object&) {}
    virtual void OnStay(Object&) {}
    virtual void OnPart(Object&) {}
    virtual ~HandlesContact() = default;
};

/// Holds a body to another one.
class Joint : public Component {
public:
    Ref<Body> other;
    Vec3 at;                                        // on this object, in its units

protected:
    friend class Body;
    virtual b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) = 0;
    void AtFirstFrame() override { Connect(); }
    void WhenEnabled() override { if (wasMade) Connect(); }
    void WhenDisabled() override;
    void Connect();

    b2Joint* joint = nullptr;
    Ref<Body> mine;
    bool wasMade = false;
};

/// A wheel under a car, which is the other one: sprung upwards, and driven.
class WheelJoint : public Joint {
public:
    float softness = 4, damping = 0.7f;             // swings a second
    float drive = 0, strength = 0;                  // degrees a second, and how hard it tries

    void SetDrive(float speed);
    void Bind(Binder& b) override;
private:
    b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) override;
};

class SpringJoint : public Joint {
public:
    float softness = 2, damping = 0.3f, length = 0; // 0: as far as they are apart now
    void Bind(Binder& b) override;
private:
    b2Joint* Make(b2Body& mine, b2Body& its, Vec3 anchor) override;
};

class Physics {
public:
    struct Hit { Ref<Object> object; Vec3 place; };
    /// The first thing between two places of the world; triggers let it pass.
    static Hit Ray(Vec3 from, Vec3 to);
    static std::vector<Ref<Object>> At(Vec3 place);

private:
    friend class Body;
    friend class Solid;
    friend class Joint;
    friend class WheelJoint;
    friend class SpringJoint;
    struct Space;
    static Space& Get();
    static void Step();
    static const bool joined;
};
