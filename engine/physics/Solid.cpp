#include "engine/physics/Solid.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

namespace {
constexpr float Leap = 1;  // who is put farther away than this was not walking

std::array<uint32_t, 32> pushing;  // by the number of a layer: all layers that it meets
uint32_t obstacles = 0;            // all layers that meet any

bool Push(Layers a, Layers b) {
    if (!a || !b) return true;
    for (size_t i = 0; i < pushing.size(); i++)
        if (a.GetBits() >> i & 1 && b.GetBits() & pushing[i]) return true;
    return false;
}

// A new one when the last thing has left, so that each battle begins alike.
std::unique_ptr<Crowd> crowd;

Crowd::Member& Enter(const Collider& what, bool moves) {
    if (!crowd) crowd = std::make_unique<Crowd>(Push);
    return crowd->Add(what.Owner().WorldPosition(), !moves);
}

// Nothing for what has grown out of nothing just now.
std::unique_ptr<b2Shape> MakeShape(const Shape& around) {
    b2Vec2 corners[4];
    for (size_t i = 0; i < size_t(around.Count); i++) corners[i] = {around.Corners[i].X, around.Corners[i].Y};
    if (around.Count == 1) {
        auto circle = std::make_unique<b2CircleShape>();
        circle->m_radius = around.Radius;
        return circle;
    }
    if (around.Count == 2) {
        auto line = std::make_unique<b2EdgeShape>();
        line->SetTwoSided(corners[0], corners[1]);
        line->m_radius = around.Radius;
        return line;
    }
    constexpr float Least = .01f;  // Box2D knows no flatter ones
    if (Distance(around.Corners[0], around.Corners[1]) < Least) return nullptr;
    if (Distance(around.Corners[1], around.Corners[2]) < Least) return nullptr;
    auto polygon = std::make_unique<b2PolygonShape>();
    polygon->Set(corners, around.Count);
    return polygon;
}

bool Alike(const Shape& a, const Shape& b) {
    constexpr float Slack = 1e-3f;  // a shape that moves is never quite the same
    if (a.Count != b.Count || std::abs(a.Radius - b.Radius) > Slack) return false;
    for (size_t i = 0; i < size_t(a.Count); i++)
        if (SquaredDistance(a.Corners[i], b.Corners[i]) > Slack * Slack) return false;
    return true;
}
}  // namespace

bool Physics::DefineLayers(const EnumNames& layers, const EnumNames& tags, const std::vector<CollisionRule>& contacts) {
    Layers::Names = &layers;
    Tags::Names = &tags;
    for (auto& c : contacts) {
        obstacles |= c.First.GetBits() | c.Second.GetBits();
        for (size_t i = 0; i < pushing.size(); i++) {
            if (c.First.GetBits() >> i & 1) pushing[i] |= c.Second.GetBits();
            if (c.Second.GetBits() >> i & 1) pushing[i] |= c.First.GetBits();
        }
    }
    return true;
}

bool Solid::IsObstacleLayer(Layers layer) { return layer.GetBits() & obstacles; }

Solid::Solid(Collider& what, Body* moving) : what(what), moving(moving), in(Enter(what, moving)) {}

Solid::~Solid() {
    crowd->Remove(in);
    if (crowd->IsEmpty()) crowd.reset();
}

void Solid::ReadObjectPosition(float seconds) {
    aim = what.Owner().WorldPosition();
    Shape around = what.GetWorldShape();
    for (Point& corner : around.Corners) corner -= aim.ToVec();
    if (!in.HasShape() || what.Layer != layer || !Alike(around, built)) {
        built = around;
        layer = what.Layer;
        crowd->SetShape(in, MakeShape(around), layer);
    }
    if (moving) in.SetMass(moving->Mass);

    Vec way = aim - in.GetPosition();
    if (way.SquaredLength() > Leap * Leap) {
        crowd->Teleport(in, aim);
        way = {};
    }
    in.SetVelocity(way / seconds + (moving ? moving->Velocity : Vec{}));
}

void Solid::Step(float seconds) {
    if (crowd) crowd->Step(seconds);
}

void Solid::WriteObjectPosition(float seconds) {
    if (!moving) return;
    Point got = in.GetPosition();
    Vec& own = moving->Velocity;
    // What code wrote stays exact as long as nothing was in the way.
    if (own != Vec{} || SquaredDistance(got, aim) > 1e-8f) what.Owner().SetWorldPosition(got);
    if (own == Vec{}) return;
    // Obstacles take its own motion away; a push by others does not add to it.
    Direction ahead(own);
    Vec gone = (got - aim) / seconds;
    own = ahead * std::clamp(Dot(gone, ahead), 0.f, own.Length());
}
