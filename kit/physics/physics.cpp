/*
 * Ties scene objects to one Box2D world: components enlist in Space when enabled, and Step drives
 * them from there. A step first shapes the solids, then carries what code has moved into the
 * bodies, then tunes the joints, and only then lets Box2D run; the results go back to the objects
 * before contacts are told. The order matters, since shaping changes masses and joints are tuned
 * by mass. Between steps, Show places objects part of the way between the last two results.
 */
#include "kit/physics/physics.h"
#include "kit/scene/tell.h"
#include <box2d/box2d.h>
#include <set>

REGISTER(Body)
REGISTER(BoxSolid)
REGISTER(RoundSolid)
REGISTER(EdgeSolid)
REGISTER(WheelJoint)
REGISTER(SpringJoint)

static constexpr float degree = 3.14159265f / 180;
// Box2D has no z, so it is dropped here and comes back from Full as 0; AfterStep has to restore
// it.
static b2Vec2 Flat(Vec3 v) { return {v.x, v.y}; }
static Vec3 Full(b2Vec2 v) { return {v.x, v.y}; }

/// What is no place, or farther than anything can be, would bring down the whole world: it is left out.
static bool IsSomewhere(Vec3 v, float turn = 0) { return v.Length() < 1e6f && std::isfinite(turn); }

// ---- all that is solid

struct Physics::Space : b2ContactListener {
    b2World world{{0, -9.81f}};
    std::vector<Ref<Body>> bodies;
    std::vector<Ref<Solid>> solids;
    std::vector<Ref<Joint>> joints;

    /// Two solids by their numbers, and by how many of their pieces they touch.
    struct Meeting { Ref<Object> one, other; int pieces = 0; };
    using Meetings = std::map<std::pair<long, long>, Meeting>;
    // The first changes within Box2D's callbacks; the second is the copy that TellAll reported
    // last.
    Meetings touching, told;

    Space()
    {
        world.SetContactListener(this);
        world.SetAllowSleeping(false);              // there are few, and who sleeps does not notice what is moved onto him
    }

    static Solid& SolidOf(b2Fixture* fixture) { return *reinterpret_cast<Solid*>(fixture->GetUserData().pointer); }
    // The lower number goes first, so a pair has one key whichever fixture Box2D calls A. A box
    // lying across two pieces of an EdgeSolid counts 2; leaving one piece makes it 1, and the
    // meeting ends only at 0. Destroying a touching fixture also comes through here, so its solid
    // must still exist then.
    void Count(b2Contact* contact, int change)
    {
        Solid *one = &SolidOf(contact->GetFixtureA()), *other = &SolidOf(contact->GetFixtureB());
        if (one->number > other->number) std::swap(one, other);
        auto meeting = touching.try_emplace({one->number, other->number}, Meeting{one->object, other->object}).first;
        if ((meeting->second.pieces += change) <= 0) touching.erase(meeting);
    }
    void BeginContact(b2Contact* contact) override { Count(contact, 1); }
    void EndContact(b2Contact* contact) override { Count(contact, -1); }

    // Each side hears of the other, on the solid's own object and also on the object of the body
    // that carries it, if that is a different one. The other is tested before each call, as an
    // earlier handler may have done away with it.
    static void Tell(const Meeting& meeting, void (HandlesContact::*what)(Object&))
    {
        for (auto [whom, of] : {std::pair(meeting.one, meeting.other), {meeting.other, meeting.one}}) {
            auto body = whom ? whom->Above<Body>() : Ref<Body>();
            for (auto place : {whom, body && body->object.Get() != whom.Get() ? body->object : Ref<Object>()})
                ::Tell<HandlesContact>(place, [&](auto& handler) { if (of) (handler.*what)(*of); });
        }
    }

    /// What is different from before the step. Who was made anew on the spot has neither left nor come.
    void TellAll()
    {
        // Handlers may switch solids off, which changes the meetings at once, so the loops run
        // over copies. A reshaped solid drops from 1 to 0 pieces before the step and is back at 1
        // after it: the pair is in both copies and gets OnStay.
        auto now = touching, before = std::exchange(told, touching);
        for (auto& [pair, meeting] : before)
            if (!now.contains(pair)) Tell(meeting, &HandlesContact::OnPart);
        for (auto& [pair, meeting] : now) Tell(meeting, before.contains(pair) ? &HandlesContact::OnStay : &HandlesContact::OnMeet);
    }

    /// Code may have moved or changed anything since the last step.
    void Follow()
    {
        // The loops in Step call bodies and joints without a test, so empty references have to go
        // first.
        std::erase(bodies, nullptr), std::erase(solids, nullptr), std::erase(joints, nullptr);
        for (auto& solid : solids) Guard(*solid, [&] { solid->Follow(); });
    }
};

Physics::Space& Physics::Get()
{
    static Space space;
    return space;
}

// Initialising this constant hooks both functions into World; its value itself says nothing.
const bool Physics::joined = (World::physics = Physics::Step, World::afterPhysics = Physics::Show, true);

void Physics::Step()
{
    auto& space = Get();
    // Meetings told earlier keep the step going even when the last solid is gone, so that OnPart
    // is still sent.
    if (space.solids.empty() && space.bodies.empty() && space.told.empty()) return;
    space.Follow();
    for (auto& body : space.bodies) body->BeforeStep();
    for (auto& joint : space.joints) Guard(*joint, [&] { joint->Hold(); });        // as strong as its bodies are heavy, and that may have changed
    space.world.Step(float(World::physicsStep), 8, 3);
    // BeforeStep may have switched this off, for this one step only.
    space.world.SetWarmStarting(true);
    for (auto& body : space.bodies) body->AfterStep();
    space.TellAll();
}

/// Frames and steps do not go together. So what a frame shows lies between the last two steps, and moves evenly.
void Physics::Show()
{
    float share = World::Current().SincePhysics() / float(World::physicsStep);
    for (auto& body : Get().bodies)
        if (body) body->Show(std::min(share, 1.0f));
}

// ---- bodies

void Body::Bind(Binder& b)
{
    b("kind", kind)("gravity", gravity)("drag", drag)("spinDrag", spinDrag)("keepsX", keepsX)("keepsY", keepsY)("keepsTurn", keepsTurn);
}

/// Where its object is. It turns on from where it was put last.
Body::Place Body::Read() const
{
    // World rotation comes back within one round, but Box2D's angle runs on. With 725 shown and 10
    // read, the remainder of -715 is 5, so the turn is 730 and not a jump back.
    auto here = object->ToWorld();
    return {here.origin, shown.turn + std::remainder(here.Rotation().z - shown.turn, 360.0f)};
}

void Body::WhenEnabled()
{
    before = now = shown = Read();
    // The body then waits at the origin, and BeforeStep moves it as soon as its object has a
    // usable place.
    if (!IsSomewhere(now.at, now.turn)) before = now = shown = {};
    b2BodyDef plan;
    plan.type = b2_dynamicBody;                     // also what code moves: triggers notice no other kind
    plan.position = Flat(now.at), plan.angle = now.turn * degree;
    body = Physics::Get().world.CreateBody(&plan);
    Physics::Get().bodies.push_back(this);
}

void Body::WhenDisabled()
{
    // Solids must let go before the body is destroyed, because its fixtures vanish with it and
    // their pointers would dangle. Their next Follow looks for a carrier again.
    for (auto& solid : Physics::Get().solids)
        if (solid && solid->owner.Get() == this) solid->Detach();
    // DestroyBody destroys the attached joints too. With the pointer emptied, Joint does not
    // destroy its own a second time, and Hold makes a new one when both bodies exist.
    for (auto* edge = body->GetJointList(); edge; edge = edge->next) reinterpret_cast<Joint*>(edge->joint->GetUserData().pointer)->joint = nullptr;
    Physics::Get().world.DestroyBody(std::exchange(body, nullptr));
    std::erase(Physics::Get().bodies, Ref<Body>(this));
}

void Body::BeforeStep()
{
    bool isMoved = kind == Kind::Moved;
    body->SetGravityScale(isMoved ? 0 : gravity);
    body->SetLinearDamping(isMoved ? 0 : drag), body->SetAngularDamping(isMoved ? 0 : spinDrag);
    if (body->IsFixedRotation() != (keepsTurn || isMoved)) {
        body->SetFixedRotation(keepsTurn || isMoved);
        Physics::Get().world.SetWarmStarting(false);        // it weighs something else now: what held it until here would throw it off
    }
    // Box2D works the mass out anew from the shapes when fixtures or the fixed rotation change, so
    // this comes after both and is checked at each step.
    if (constexpr float unmovable = 1e6f; isMoved && body->GetMass() < unmovable) {
        b2MassData mass{unmovable, b2Vec2_zero, 0};
        body->SetMassData(&mass);
    }
    // Speed from the last step's move must not carry on when code has stopped moving it.
    if (isMoved) body->SetLinearVelocity(b2Vec2_zero);
    auto place = Read();
    // Compared with what was shown, not with the last result: a frame leaves the object between
    // two steps, and that is no move by code. After a real move all three places become one, so
    // Show does not glide across the jump.
    if (!IsSomewhere(place.at, place.turn) || (place.at == shown.at && std::abs(place.turn - shown.turn) < 0.01f)) return;
    // Who is moved a little goes there within the step, so that he pushes what is in his way; all others are simply there.
    if (Vec3 way = place.at - now.at; isMoved && way.Length() < 1) body->SetLinearVelocity(Flat(way * float(1 / World::physicsStep)));
    else body->SetTransform(Flat(place.at), place.turn * degree);
    before = now = shown = place;
}

void Body::AfterStep()
{
    // A body that flew off or got a speed that is no number is stopped and set back to its last
    // good place.
    bool isLost = !IsSomewhere(Full(body->GetPosition())) || !IsSomewhere(Full(body->GetLinearVelocity()), body->GetAngularVelocity());
    if (isLost) body->SetLinearVelocity(b2Vec2_zero), body->SetAngularVelocity(0);
    // A moved body also gets its turn here, since the speed given before the step carries only its
    // position.
    if (isLost || kind == Kind::Moved) return body->SetTransform(Flat(now.at), now.turn * degree);
    before = now;
    now = {{body->GetPosition().x, body->GetPosition().y, before.at.z}, body->GetAngle() / degree};
    if (keepsX || keepsY) {
        // The axis is held by undoing the step's movement along it; its speed goes too, or pushes
        // would add up from step to step.
        if (keepsX) now.at.x = before.at.x;
        if (keepsY) now.at.y = before.at.y;
        auto speed = body->GetLinearVelocity();
        body->SetLinearVelocity({keepsX ? 0 : speed.x, keepsY ? 0 : speed.y});
        body->SetTransform(Flat(now.at), body->GetAngle());
    }
    Give(now);                                      // those who hear of its contacts see it there
}

void Body::Show(float share)
{
    if (kind == Kind::Moved) return;
    auto place = Read();
    // The object is left alone here, and the next BeforeStep takes the new place over.
    if (!(place.at == shown.at) || std::abs(place.turn - shown.turn) >= 0.01f) return;       // moved by code since the step
    // With x going from 2 to 6 and a share of 0.25, the object is shown at 3.
    Give({before.at + (now.at - before.at) * share, before.turn + (now.turn - before.turn) * share});
}

void Body::Give(Place place)
{
    // A turn too small to show leaves the shown place as it was, so slow turning adds up until it
    // passes the limit.
    if (place.at == shown.at && std::abs(place.turn - shown.turn) < 1e-3f) return;
    object->SetWorldPosition(place.at);
    bool isMirrored = object->Parent()->ToWorld().Scale().x < 0;
    // Only the difference is added, to the local rotation. Under a parent mirrored in x the sense
    // is reversed: 5 degrees in the world are -5 here.
    object->rotation.z += (place.turn - shown.turn) * (isMirrored ? -1.0f : 1.0f);
    // The position is read back, so that rounding in the parent's transform is not taken for a
    // move by code.
    shown = {object->WorldPosition(), place.turn};
}

Vec3 Body::Speed() const { return body ? Full(body->GetLinearVelocity()) : Vec3(); }
void Body::SetSpeed(Vec3 speed) { if (body) body->SetLinearVelocity(Flat(speed)); }
void Body::SetSpin(float spin) { if (body) body->SetAngularVelocity(spin * degree); }

// ---- shapes

struct Solid::Form {
    Solid& solid;

    // From the object's space to the body's. Follow must therefore set the solid's place before it
    // calls Shape.
    b2Vec2 Place(Vec3 point) const { return Flat(solid.place * point); }
    void Add(const b2Shape& shape) const
    {
        b2FixtureDef plan;
        plan.shape = &shape;
        plan.isSensor = solid.isTrigger;
        // Weight is a density, kept within 0 and 1e6. The 0 stands first on purpose to keep:
        // std::max returns its first argument when the other is not a number.
        plan.friction = solid.friction, plan.restitution = solid.bounce, plan.density = std::min(std::max(0.0f, solid.weight), 1e6f);
        plan.userData.pointer = reinterpret_cast<uintptr_t>(&solid);
        solid.body->CreateFixture(&plan);
    }
};

void Solid::Bind(Binder& b) { b("isTrigger", isTrigger)("friction", friction)("bounce", bounce)("weight", weight); }
void Solid::WhenEnabled() { Physics::Get().solids.push_back(this); }
void Solid::WhenDisabled() { Detach(), std::erase(Physics::Get().solids, Ref<Solid>(this)); }

static bool AreAlike(const Transform& a, const Transform& b)
{
    // For an object 200 units wide with an axis of 0.01, the axis may drift by 1e-6, which is
    // 0.0002 at its far side.
    constexpr float little = 1e-4f;                 // of an axis, which counts once for each unit of the object
    return (a.x - b.x).Length() < little * a.x.Length() && (a.y - b.y).Length() < little * a.y.Length() && (a.origin - b.origin).Length() < 1e-3f;
}

template <class F>
static void EachPiece(b2Body* body, const Solid* solid, F f)
{
    for (auto* fixture = body->GetFixtureList(); fixture;) {
        // Fetched before the call, because f may destroy the fixture. Several solids can share a
        // body, hence the test of the owner's pointer.
        auto* next = fixture->GetNext();
        if (fixture->GetUserData().pointer == reinterpret_cast<uintptr_t>(solid)) f(fixture);
        fixture = next;
    }
}

/// Joins the body above, or stands still by itself; and is shaped anew when any of its numbers has changed, or its place on its body.
void Solid::Follow()
{
    auto here = object->ToWorld();
    if (!IsSomewhere(here.origin) || !IsSomewhere(here.x) || !IsSomewhere(here.y) || !IsSomewhere(object->FullSize())) return Detach();
    // The carrier is chosen only while there is no b2Body, and stays until Detach.
    if (!body) owner = object->Above<Body>();
    if (owner && !owner->body) return;              // switched off, and its solids with it
    auto carrier = owner ? owner->object->ToWorld() : here;
    float turn = carrier.Rotation().z;
    if (!body) {
        static const b2BodyDef still;
        body = owner ? owner->body : Physics::Get().world.CreateBody(&still);
        // The list built below is never empty, so an empty one forces shaping.
        measures.clear();
    }
    // A solid without a carrier has a static body that follows its object, so moving or turning it
    // needs no new shape.
    if (!owner && (!(Full(body->GetPosition()) == Vec3{here.origin.x, here.origin.y}) || std::abs(body->GetAngle() - turn * degree) > 1e-4f))
        body->SetTransform(Flat(here.origin), turn * degree);
    EachPiece(body, this, [&](b2Fixture* piece) { if (piece->IsSensor() != isTrigger) piece->SetSensor(isTrigger); });

    // The carrier's scale is left out of its transform and so ends up in the solid's place, since
    // Box2D bodies have none. On a carrier scaled by 2, a box 1 wide gets corners 2 apart.
    auto onBody = Transform::Of(carrier.origin, {0, 0, turn}, {1, 1, 1}).Inverse() * here;
    static std::vector<Vec3> now;                   // used again and again
    now.assign({object->FullSize(), {friction, bounce, weight}});
    Measure(now);
    if (now == measures && AreAlike(place, onBody)) return;
    EachPiece(body, this, [&](b2Fixture* piece) { body->DestroyFixture(piece); });
    // Both are stored only on shaping, so small drifts add up against the last shape instead of
    // slipping through one by one.
    place = onBody, measures = now;
    Form form{*this};
    Shape(form);
}

void Solid::Detach()
{
    if (!body) return;
    // A carrier is shared and loses only this solid's pieces; a static body of its own goes
    // altogether.
    if (owner) EachPiece(body, this, [&](b2Fixture* piece) { body->DestroyFixture(piece); });
    else Physics::Get().world.DestroyBody(body);
    body = nullptr;
}

static constexpr float tiny = 0.01f;                // units of the world; nothing smaller is solid
// Also turns down what is not a number, as the comparison then fails.
static bool IsSolid(b2Vec2 side) { return side.Length() >= tiny && IsSomewhere(Full(side)); }

void BoxSolid::Bind(Binder& b) { Solid::Bind(b), b("offset", offset)("extent", extent, {1, 1}); }

void BoxSolid::Shape(Form& form)
{
    bool isOwn = !(extent == Vec3());
    // Without an extent of its own the box covers the object, whatever its pivot: size 4 by 2 with
    // pivot 0, 0 has its middle at 2, 1 from the offset.
    Vec3 full = isOwn ? extent : object->FullSize(), middle = isOwn ? offset : offset + full * (Vec3{0.5f, 0.5f} - object->pivot);
    b2Vec2 corners[4];
    for (int i = 0; i < 4; ++i) corners[i] = form.Place(middle + full * Vec3{i == 0 || i == 3 ? -0.5f : 0.5f, i < 2 ? -0.5f : 0.5f});
    auto side = corners[1] - corners[0], up = corners[3] - corners[0];
    // Box2D cannot make a polygon without area, which a skewed transform can give even when both
    // sides are long enough.
    if (!IsSolid(side) || !IsSolid(up) || std::abs(b2Cross(side, up)) < tiny * tiny) return;
    b2PolygonShape shape;
    shape.Set(corners, 4);
    form.Add(shape);
}

void RoundSolid::Bind(Binder& b) { Solid::Bind(b), b("offset", offset)("radius", radius); }

void RoundSolid::Shape(Form& form)
{
    float reach = radius ? radius : object->FullSize().x / 2;
    b2CircleShape shape;
    shape.m_p = form.Place(offset);
    // Box2D knows only true circles, so the reach is measured along x: radius 2 under a scale of 3
    // by 1 becomes 6.
    auto side = form.Place(offset + Vec3{reach}) - shape.m_p;
    shape.m_radius = side.Length();
    if (IsSolid(side)) form.Add(shape);
}

void EdgeSolid::Bind(Binder& b) { Solid::Bind(b), b("points", points); }

void EdgeSolid::Shape(Form& form)
{
    std::vector<b2Vec2> line;
    // Measured from the last point kept, so short steps add up: of 0, 0.004 and 0.012 the middle
    // one is dropped. Fewer than two points left give no pieces.
    for (auto& point : points)
        if (auto next = form.Place(point); line.empty() || IsSolid(next - line.back())) line.push_back(next);
    for (size_t i = 1; i < line.size(); ++i) {
        b2EdgeShape shape;
        shape.SetTwoSided(line[i - 1], line[i]);
        form.Add(shape);
    }
}

// ---- joints

void Joint::WhenEnabled() { Physics::Get().joints.push_back(this); }

void Joint::WhenDisabled()
{
    if (joint) Physics::Get().world.DestroyJoint(std::exchange(joint, nullptr));
    std::erase(Physics::Get().joints, Ref<Joint>(this));
}

// Tried at each step until both bodies exist and differ, so the order in which they are enabled
// does not matter. The anchor is taken from where the object is at that moment.
void Joint::Hold()
{
    if (!joint) {
        auto mine = object->Above<Body>();
        if (!mine || !mine->body || !other || !other->body || mine == other) return;
        joint = Make(*mine->body, *other->body, object->ToWorld() * at);
        joint->GetUserData().pointer = reinterpret_cast<uintptr_t>(this);
    }
    Adjust(*joint);
}

template <class Kind>
static Kind& Soften(b2Joint& joint, float softness, float damping)
{
    // The cast relies on Make having created this very kind of joint.
    auto& soft = static_cast<Kind&>(joint);
    float stiffness = 0, resistance = 0;
    // Softness goes in as a frequency in hertz, so a higher value is stiffer: twice as much gives
    // four times the stiffness. Both masses count as well.
    b2LinearStiffness(stiffness, resistance, softness, damping, joint.GetBodyA(), joint.GetBodyB());
    soft.SetStiffness(stiffness), soft.SetDamping(resistance);
    return soft;
}

void WheelJoint::Bind(Binder& b) { Joint::Bind(b), b("softness", softness)("damping", damping)("drive", drive)("strength", strength); }

b2Joint* WheelJoint::Make(b2Body& wheel, b2Body& car, Vec3 anchor)
{
    b2WheelJointDef plan;
    // The joint sits on the wheel, and the other body is the car. The axis is the car's up
    // direction, which then turns with the car.
    plan.Initialize(&car, &wheel, Flat(anchor), car.GetWorldVector({0, 1}));
    return plan.bodyA->GetWorld()->CreateJoint(&plan);
}

void WheelJoint::Adjust(b2Joint& joint)
{
    auto& wheel = Soften<b2WheelJoint>(joint, softness, damping);
    // Drive is in degrees a second and strength the greatest torque; at 0 the wheel rolls freely.
    wheel.EnableMotor(strength > 0), wheel.SetMotorSpeed(drive * degree), wheel.SetMaxMotorTorque(strength);
}

void SpringJoint::Bind(Binder& b) { Joint::Bind(b), b("softness", softness)("damping", damping)("length", length); }

b2Joint* SpringJoint::Make(b2Body& mine, b2Body& its, Vec3 anchor)
{
    b2DistanceJointDef plan;
    plan.Initialize(&mine, &its, Flat(anchor), its.GetPosition());
    // Initialize sets both limits to the present distance, which would make a stiff rod of the
    // spring.
    plan.minLength = 0, plan.maxLength = 1e6f;
    return plan.bodyA->GetWorld()->CreateJoint(&plan);
}

void SpringJoint::Adjust(b2Joint& joint)
{
    auto& spring = Soften<b2DistanceJoint>(joint, softness, damping);
    // A negative length keeps the distance the two had when the joint was made.
    if (length >= 0) spring.SetLength(length);
}

// ---- looking

Physics::Hit Physics::Ray(Vec3 from, Vec3 to, Ref<Object> except)
{
    struct Nearest : b2RayCastCallback {
        Ref<Object> except;
        Hit hit;
        float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2&, float fraction) override
        {
            // -1 tells Box2D to pass over this fixture and go on.
            if (fixture->IsSensor()) return -1;
            auto object = Space::SolidOf(fixture).object;
            for (auto* o = object.Get(); o && except; o = o->Parent())
                if (o == except.Get()) return -1;
            hit = {object, Full(point)};
            // Cuts the ray off at this hit, so later reports can only be nearer and the last one
            // stored is the nearest.
            return fraction;
        }
    } nearest;
    nearest.except = except;
    // Takes in solids made or changed since the last step; places of bodies are taken over only in
    // Step.
    Get().Follow();
    // Box2D needs a ray of some length; a shorter one gives an empty hit.
    if ((to - from).Length() >= tiny) Get().world.RayCast(&nearest, Flat(from), Flat(to));
    return nearest.hit;
}

/// The way from the root down, by the order among brothers: later ones are in front.
static std::vector<int> PlaceInTree(const Object* object)
{
    std::vector<int> way;
    for (; object->Parent(); object = object->Parent()) way.insert(way.begin(), object->Order());
    return way;
}

std::vector<Ref<Object>> Physics::At(Vec3 place)
{
    struct Found : b2QueryCallback {
        b2Vec2 point;
        std::vector<Ref<Object>> objects;
        bool ReportFixture(b2Fixture* fixture) override
        {
            auto object = Space::SolidOf(fixture).object;
            // The query finds fixtures by their bounding boxes, so the point is tested exactly.
            // Triggers count here, unlike in Ray; edges have no inside and are not found. An
            // object of several pieces is listed once.
            if (fixture->TestPoint(point) && std::find(objects.begin(), objects.end(), object) == objects.end()) objects.push_back(object);
            return true;
        }
    } found;
    found.point = Flat(place);
    Get().Follow();
    Get().world.QueryAABB(&found, {found.point, found.point});
    // Front first. Ways compare number by number, and a parent's is the start of its child's: {2}
    // comes before {1, 0}, and that before {1}.
    std::sort(found.objects.begin(), found.objects.end(), [](auto& a, auto& b) { return PlaceInTree(a.Get()) > PlaceInTree(b.Get()); });
    return found.objects;
}
