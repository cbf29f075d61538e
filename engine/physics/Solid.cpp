#include "engine/physics/Solid.h"

#include <box2d/b2_body.h>
#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_fixture.h>
#include <box2d/b2_polygon_shape.h>
#include <box2d/b2_world.h>
#include <box2d/b2_world_callbacks.h>

namespace {
constexpr float Leap = 1;  // who is put farther away than this was not walking

std::array<uint32_t, 32> pushing;  // by the number of a layer: all layers that it meets
uint32_t obstacles = 0;            // all layers that meet any

bool Push(Layers a, Layers b) {
    if (!a || !b) return true;
    for (size_t i = 0; i < pushing.size(); i++)
        if (a.Bits() >> i & 1 && b.Bits() & pushing[i]) return true;
    return false;
}

struct Filter : b2ContactFilter {
    static Layers Of(b2Fixture* f) { return reinterpret_cast<Collider*>(f->GetBody()->GetUserData().pointer)->Layer; }
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override { return Push(Of(a), Of(b)); }
};

// A new one when the last thing has left, so that each battle begins alike.
std::unique_ptr<b2World> world;

b2Body* Enter(Collider& what, bool moves) {
    static Filter filter;
    if (!world) {
        world = std::make_unique<b2World>(b2Vec2{0, 0});
        world->SetContactFilter(&filter);
        world->SetContinuousPhysics(false);
    }
    Point at = what.Owner().WorldPosition();
    b2BodyDef def;
    def.type = moves ? b2_dynamicBody : b2_kinematicBody;
    def.fixedRotation = true;
    def.position = {at.X, at.Y};
    def.userData.pointer = reinterpret_cast<uintptr_t>(&what);
    return world->CreateBody(&def);
}

bool Alike(const Shape& a, const Shape& b) {
    constexpr float Slack = 1e-3f;  // a shape that moves is never quite the same
    if (a.Count != b.Count || std::abs(a.Radius - b.Radius) > Slack) return false;
    for (size_t i = 0; i < size_t(a.Count); i++)
        if (SqrDistance(a.Corners[i], b.Corners[i]) > Slack * Slack) return false;
    return true;
}
}  // namespace

bool Physics::Name(const EnumNames& layers, const EnumNames& tags, const std::vector<Contact>& contacts) {
    Layers::Names = &layers;
    Tags::Names = &tags;
    for (auto& c : contacts) {
        obstacles |= c.These.Bits() | c.Those.Bits();
        for (size_t i = 0; i < pushing.size(); i++) {
            if (c.These.Bits() >> i & 1) pushing[i] |= c.Those.Bits();
            if (c.Those.Bits() >> i & 1) pushing[i] |= c.These.Bits();
        }
    }
    return true;
}

bool Solid::IsObstacle(Layers layer) { return layer.Bits() & obstacles; }

Solid::Solid(Collider& what, Body* moving) : what(what), moving(moving), in(Enter(what, moving)) {}

Solid::~Solid() {
    world->DestroyBody(in);
    if (world->GetBodyCount() == 0) world.reset();
}

void Solid::Build(const Shape& around) {
    built = around;
    layer = what.Layer;
    if (in->GetFixtureList()) in->DestroyFixture(in->GetFixtureList());

    b2Vec2 corners[4];
    for (size_t i = 0; i < size_t(around.Count); i++) corners[i] = {around.Corners[i].X, around.Corners[i].Y};
    b2CircleShape circle;
    b2EdgeShape line;
    b2PolygonShape polygon;
    b2FixtureDef def;
    def.friction = 0;
    if (around.Count == 1) {
        circle.m_p = corners[0];
        circle.m_radius = around.Radius;
        def.shape = &circle;
    } else if (around.Count == 2) {
        line.SetTwoSided(corners[0], corners[1]);
        line.m_radius = around.Radius;
        def.shape = &line;
    } else {
        constexpr float Least = .01f;  // Box2D knows no flatter ones; a crate may grow out of nothing
        if (Distance(around.Corners[0], around.Corners[1]) < Least) return;
        if (Distance(around.Corners[1], around.Corners[2]) < Least) return;
        polygon.Set(corners, around.Count);
        def.shape = &polygon;
    }
    in->CreateFixture(&def);
    mass = 0;  // forgotten with the old fixture
}

void Solid::Aim(float seconds) {
    aim = what.Owner().WorldPosition();
    Shape around = what.Outline();
    for (Point& corner : around.Corners) corner -= aim.FromOrigin();
    if (!in->GetFixtureList() || what.Layer != layer || !Alike(around, built)) Build(around);
    if (moving && moving->Mass != mass) {
        mass = moving->Mass;
        b2MassData data{mass, {0, 0}, 0};
        in->SetMassData(&data);
    }

    Vec way = aim - Point{in->GetPosition().x, in->GetPosition().y};
    if (way.SqrLength() > Leap * Leap) {
        in->SetTransform({aim.X, aim.Y}, 0);
        way = {};
    }
    Vec speed = way / seconds + (moving ? moving->Velocity : Vec{});
    in->SetLinearVelocity({speed.X, speed.Y});
}

void Solid::Step(float seconds) {
    if (world) world->Step(seconds, 3, 4);
}

void Solid::Arrive(float seconds) {
    if (!moving) return;
    Point got{in->GetPosition().x, in->GetPosition().y};
    Vec& own = moving->Velocity;
    // What code wrote stays exact as long as nothing was in the way.
    if (own != Vec{} || SqrDistance(got, aim) > 1e-8f) what.Owner().SetWorldPosition(got);
    if (own == Vec{}) return;
    // Obstacles take its own motion away; a push by others does not add to it.
    Direction ahead(own);
    Vec gone = (got - aim) / seconds;
    own = ahead * std::clamp(Dot(gone, ahead), 0.f, own.Length());
}
