#include "kit/physics/physics.h"
#include <box2d/box2d.h>
#include <set>

REGISTER(Body)
REGISTER(BoxSolid)
REGISTER(RoundSolid)
REGISTER(EdgeSolid)
REGISTER(WheelJoint)
REGISTER(SpringJoint)

static constexpr float degree = 3.14159265f / 180;
static b2Vec2 Flat(Vec3 v) { return {v.x, v.y}; }
static Vec3 Full(b2Vec2 v) { return {v.x, v.y}; }

// ---- who touches whom

/// Contacts are noted while the step runs and told after it.
struct Physics::Space : b2ContactListener {
    b2World world{{0, -9.81f}};
    std::vector<Ref<Body>> bodies;
    std::map<std::pair<Solid*, Solid*>, int> touching;              // by how many of their pieces
    struct News { Ref<Solid> one, other; Ref<Object> oneObject, otherObject; bool meet; };
    std::vector<News> news;

    Space() { world.SetContactListener(this); }

    void Count(b2Contact* contact, int change)
    {
        auto* one = reinterpret_cast<Solid*>(contact->GetFixtureA()->GetUserData().pointer);
        auto* other = reinterpret_cast<Solid*>(contact->GetFixtureB()->GetUserData().pointer);
        if (one > other) std::swap(one, other);
        int& pieces = touching[{one, other}];
        pieces += change;
        if (pieces == (change > 0)) news.push_back({one, other, one->object, other->object, change > 0});
        if (!pieces) touching.erase({one, other});
    }
    void BeginContact(b2Contact* contact) override { Count(contact, 1); }
    void EndContact(b2Contact* contact) override { Count(contact, -1); }

    static void Tell(const Ref<Object>& whom, const Ref<Object>& of, void (HandlesContact::*what)(Object&))
    {
        if (!whom || !of) return;
        std::vector<Object*> places{whom.Get()};
        if (auto body = whom->Above<Body>(); body && body->object.Get() != whom.Get()) places.push_back(body->object.Get());
        for (auto* place : places)
            for (auto component : std::vector<std::shared_ptr<Component>>(place->Components()))
                if (auto* handler = dynamic_cast<HandlesContact*>(component.get()); handler && component->IsActive())
                    Guard(*component, [&] { (handler->*what)(*of); });
    }

    void TellAll()
    {
        std::vector<std::pair<Ref<Object>, Ref<Object>>> staying;
        for (auto& [pair, pieces] : touching) staying.push_back({pair.first->object, pair.second->object});
        auto now = std::exchange(news, {});
        for (auto& [one, other, oneObject, otherObject, meet] : now) {
            auto what = meet ? &HandlesContact::OnMeet : &HandlesContact::OnPart;
            Tell(oneObject, otherObject, what);
            Tell(otherObject, oneObject, what);
        }
        for (auto& [one, other] : staying) {
            Tell(one, other, &HandlesContact::OnStay);
            Tell(other, one, &HandlesContact::OnStay);
        }
    }
};

Physics::Space& Physics::Get()
{
    static Space space;
    return space;
}

const bool Physics::joined = (World::physics = Physics::Step, true);

void Physics::Step()
{
    auto& space = Get();
    if (!space.world.GetBodyCount() && space.news.empty()) return;
    std::erase_if(space.bodies, [](auto& body) { return !body; });
    for (auto& body : space.bodies)
        if (body->body) body->TakePlace();
    space.world.Step(0.02f, 8, 3);
    for (auto& body : space.bodies)
        if (body->body) body->GivePlace();
    space.TellAll();
}

// ---- bodies

void Body::Bind(Binder& b)
{
    b("kind", kind)("gravity", gravity)("drag", drag)("spinDrag", spinDrag)("keepsX", keepsX)("keepsY", keepsY)("keepsTurn", keepsTurn);
}

void Body::WhenEnabled()
{
    b2BodyDef plan;
    plan.type = b2_dynamicBody;                     // also what code moves: others only touch such a one
    auto now = object->ToWorld();
    place = now.origin, turn = now.Rotation().z;
    plan.position = Flat(place);
    plan.angle = turn * degree;
    body = Physics::Get().world.CreateBody(&plan);
    Physics::Get().bodies.push_back(this);
    for (auto& solid : object->FindAll<Solid>(Among::Active))
        if (solid->IsActive()) solid->Disable(), solid->Enable();   // they stood on the ground until now
}

void Body::WhenDisabled()
{
    for (auto& solid : object->FindAll<Solid>(Among::All)) solid->fixtures.clear();
    for (auto* edge = body->GetJointList(); edge; edge = edge->next)            // they go with it
        reinterpret_cast<Joint*>(edge->joint->GetUserData().pointer)->joint = nullptr;
    Physics::Get().world.DestroyBody(std::exchange(body, nullptr));
}

void Body::TakePlace()
{
    body->SetGravityScale(kind == Kind::Falls ? gravity : 0);
    body->SetLinearDamping(drag);
    body->SetAngularDamping(spinDrag);
    body->SetFixedRotation(keepsTurn || kind == Kind::Moved);
    auto now = object->ToWorld();
    float nowTurn = now.Rotation().z;
    if (now.origin == place && std::abs(nowTurn - turn) < 1e-3f) return;
    if (kind == Kind::Moved) body->SetLinearVelocity(Flat((now.origin - place) * 50));           // so that it pushes what is in its way
    place = now.origin, turn = nowTurn;
    body->SetTransform(Flat(place), turn * degree);
    body->SetAwake(true);
}

void Body::GivePlace()
{
    if (kind == Kind::Moved) {
        body->SetLinearVelocity({});
        return body->SetTransform(Flat(place), turn * degree);
    }
    Vec3 to = Full(body->GetPosition());
    if (keepsX) to.x = place.x;
    if (keepsY) to.y = place.y;
    if (keepsX || keepsY) {
        auto speed = body->GetLinearVelocity();
        body->SetLinearVelocity({keepsX ? 0 : speed.x, keepsY ? 0 : speed.y});
        body->SetTransform(Flat(to), body->GetAngle());
    }
    float by = body->GetAngle() / degree - turn;
    if (to == place && std::abs(by) < 1e-4f) return;
    object->SetWorldPosition({to.x, to.y, place.z});
    object->rotation.z += by;
    auto now = object->ToWorld();
    place = now.origin, turn = now.Rotation().z;
    if (std::abs(turn - body->GetAngle() / degree) > 180) body->SetTransform(body->GetPosition(), turn * degree);      // one round further
}

Vec3 Body::Speed() const { return body ? Full(body->GetLinearVelocity()) : Vec3(); }
void Body::SetSpeed(Vec3 speed) { if (body) body->SetAwake(true), body->SetLinearVelocity(Flat(speed)); }
float Body::Spin() const { return body ? body->GetAngularVelocity() / degree : 0; }
void Body::SetSpin(float spin) { if (body) body->SetAwake(true), body->SetAngularVelocity(spin * degree); }
void Body::Push(Vec3 impulse) { if (body) body->ApplyLinearImpulseToCenter(Flat(impulse), true); }

// ---- shapes

struct Solid::Form {
    Solid& solid;
    b2Body& body;
    Transform toBody;                               // from the object's units to the body's place

    void Add(const b2Shape& shape)
    {
        b2FixtureDef plan;
        plan.shape = &shape;
        plan.isSensor = solid.isTrigger;
        plan.friction = solid.friction, plan.restitution = solid.bounce, plan.density = solid.weight;
        plan.userData.pointer = reinterpret_cast<uintptr_t>(&solid);
        solid.fixtures.push_back(body.CreateFixture(&plan));
    }
};

void Solid::Bind(Binder& b) { b("isTrigger", isTrigger)("friction", friction)("bounce", bounce)("weight", weight); }

void Solid::WhenEnabled()
{
    auto owner = object->Above<Body>();
    b2Body* body = owner ? owner->body : nullptr;
    auto here = object->ToWorld();
    if (!body) {
        b2BodyDef plan;
        plan.position = Flat(here.origin);
        body = ground = Physics::Get().world.CreateBody(&plan);
    }
    place = here.origin, size = object->FullSize(), wasTrigger = isTrigger;
    auto bodyPlace = Transform::Of(Full(body->GetPosition()), {0, 0, body->GetAngle() / degree}, {1, 1, 1});
    Form form{*this, *body, bodyPlace.Inverse() * here};
    Shape(form);
}

void Solid::WhenDisabled()
{
    if (ground) Physics::Get().world.DestroyBody(std::exchange(ground, nullptr));
    else for (auto* fixture : fixtures) fixture->GetBody()->DestroyFixture(fixture);
    fixtures.clear();
}

/// What stands still may be moved or changed by code, too.
void Solid::BeforeDrawing()
{
    if (isTrigger != wasTrigger)
        for (auto* fixture : fixtures) fixture->SetSensor(isTrigger);
    wasTrigger = isTrigger;
    if (!(size == object->FullSize()) || (ground && !(place == object->WorldPosition()))) WhenDisabled(), WhenEnabled();
}

void BoxSolid::Shape(Form& form)
{
    Vec3 full = extent == Vec3() ? object->FullSize() : extent;
    Vec3 middle = offset + (extent == Vec3() ? full * (Vec3{0.5f, 0.5f} - object->pivot) : Vec3());
    b2Vec2 corners[4];
    int i = 0;
    for (Vec3 corner : {Vec3{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}}) corners[i++] = Flat(form.toBody * (middle + full * corner));
    b2PolygonShape shape;
    shape.Set(corners, 4);
    form.Add(shape);
}

void RoundSolid::Shape(Form& form)
{
    b2CircleShape shape;
    shape.m_p = Flat(form.toBody * offset);
    shape.m_radius = (radius ? radius : object->FullSize().x / 2) * std::abs(form.toBody.Scale().x);
    form.Add(shape);
}

void EdgeSolid::Shape(Form& form)
{
    for (size_t i = 1; i < points.size(); ++i) {
        b2EdgeShape shape;
        shape.SetTwoSided(Flat(form.toBody * points[i - 1]), Flat(form.toBody * points[i]));
        form.Add(shape);
    }
}

// ---- joints

void Joint::Connect()
{
    wasMade = true;
    mine = object->Above<Body>();
    if (!joint && mine && other && mine->body && other->body) joint = Make(*mine->body, *other->body, object->ToWorld() * at);
    if (joint) joint->GetUserData().pointer = reinterpret_cast<uintptr_t>(this);
}

void Joint::WhenDisabled()
{
    if (joint) Physics::Get().world.DestroyJoint(std::exchange(joint, nullptr));
}

void WheelJoint::Bind(Binder& b) { b("other", other)("at", at)("softness", softness)("damping", damping)("drive", drive)("strength", strength); }

b2Joint* WheelJoint::Make(b2Body& wheel, b2Body& car, Vec3 anchor)
{
    b2WheelJointDef plan;
    plan.Initialize(&car, &wheel, Flat(anchor), {0, 1});
    b2LinearStiffness(plan.stiffness, plan.damping, softness, damping, &car, &wheel);
    plan.enableMotor = strength > 0;
    plan.motorSpeed = drive * degree, plan.maxMotorTorque = strength;
    return Physics::Get().world.CreateJoint(&plan);
}

void WheelJoint::SetDrive(float speed)
{
    drive = speed;
    if (joint) static_cast<b2WheelJoint*>(joint)->SetMotorSpeed(speed * degree);
}

void SpringJoint::Bind(Binder& b) { b("other", other)("at", at)("softness", softness)("damping", damping)("length", length); }

b2Joint* SpringJoint::Make(b2Body& mine, b2Body& its, Vec3 anchor)
{
    b2DistanceJointDef plan;
    plan.Initialize(&mine, &its, Flat(anchor), its.GetPosition());
    if (length > 0) plan.length = length;
    plan.minLength = 0, plan.maxLength = 1e6f;
    b2LinearStiffness(plan.stiffness, plan.damping, softness, damping, &mine, &its);
    return Physics::Get().world.CreateJoint(&plan);
}

// ---- looking

Physics::Hit Physics::Ray(Vec3 from, Vec3 to)
{
    struct Nearest : b2RayCastCallback {
        Hit hit;
        float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2&, float fraction) override
        {
            if (fixture->IsSensor()) return -1;
            hit = {reinterpret_cast<Solid*>(fixture->GetUserData().pointer)->object, Full(point)};
            return fraction;
        }
    } nearest;
    if (!(from == to)) Get().world.RayCast(&nearest, Flat(from), Flat(to));
    return nearest.hit;
}

std::vector<Ref<Object>> Physics::At(Vec3 place)
{
    struct Found : b2QueryCallback {
        b2Vec2 point;
        std::vector<Ref<Object>> objects;
        bool ReportFixture(b2Fixture* fixture) override
        {
            if (fixture->TestPoint(point)) objects.push_back(reinterpret_cast<Solid*>(fixture->GetUserData().pointer)->object);
            return true;
        }
    } found;
    found.point = Flat(place);
    Get().world.QueryAABB(&found, {found.point, found.point});
    return found.objects;
}
