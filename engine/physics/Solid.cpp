#include "engine/physics/Solid.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

namespace {
constexpr float TeleportDistance = 1;  // longer moves within a step ignore collisions

std::array<uint32_t, 32> collidingLayers;  // for each layer index, the bits of the layers that it collides with
uint32_t obstacleLayers = 0;               // the bits of all layers that collide with any other

bool CanCollide(Layers a, Layers b) {
    if (!a || !b) return true;
    for (size_t i = 0; i < collidingLayers.size(); i++)
        if (a.GetBits() >> i & 1 && b.GetBits() & collidingLayers[i]) return true;
    return false;
}

// Exists only while it has members, so that each battle starts with the same state.
std::unique_ptr<Crowd> crowd;

Crowd::Member& AddToCrowd(const Collider& collider, bool isObstacle) {
    if (!crowd) crowd = std::make_unique<Crowd>(CanCollide);
    return crowd->AddMember(collider.Owner().WorldPosition(), isObstacle);
}

// Returns nullptr for a rectangle that is too thin for Box2D.
std::unique_ptr<b2Shape> CreateBox2DShape(const Shape& shape) {
    b2Vec2 corners[4];
    for (size_t i = 0; i < size_t(shape.Count); i++) corners[i] = {shape.Corners[i].X, shape.Corners[i].Y};
    if (shape.Count == 1) {
        auto circle = std::make_unique<b2CircleShape>();
        circle->m_radius = shape.Radius;
        return circle;
    }
    if (shape.Count == 2) {
        auto line = std::make_unique<b2EdgeShape>();
        line->SetTwoSided(corners[0], corners[1]);
        line->m_radius = shape.Radius;
        return line;
    }
    constexpr float MinLength = .01f;
    if (Distance(shape.Corners[0], shape.Corners[1]) < MinLength) return nullptr;
    if (Distance(shape.Corners[1], shape.Corners[2]) < MinLength) return nullptr;
    auto polygon = std::make_unique<b2PolygonShape>();
    polygon->Set(corners, shape.Count);
    return polygon;
}

bool IsNearlyEqual(const Shape& a, const Shape& b) {
    constexpr float Tolerance = 1e-3f;  // covers rounding errors of moving shapes
    if (a.Count != b.Count || std::abs(a.Radius - b.Radius) > Tolerance) return false;
    for (size_t i = 0; i < size_t(a.Count); i++)
        if (SquaredDistance(a.Corners[i], b.Corners[i]) > Tolerance * Tolerance) return false;
    return true;
}
}  // namespace

bool Physics::DefineCollisionLayers(const EnumNames& layerNames, const EnumNames& tagNames,
                                    const std::vector<CollisionRule>& collisionRules) {
    Layers::Names = &layerNames;
    Tags::Names = &tagNames;
    for (auto& rule : collisionRules) {
        uint32_t first = rule.First.GetBits(), second = rule.Second.GetBits();
        obstacleLayers |= first | second;
        for (size_t i = 0; i < collidingLayers.size(); i++) {
            if (first >> i & 1) collidingLayers[i] |= second;
            if (second >> i & 1) collidingLayers[i] |= first;
        }
    }
    return true;
}

bool Solid::IsObstacleLayer(Layers layer) { return layer.GetBits() & obstacleLayers; }

Solid::Solid(Collider& collider, Body* body)
    : collider(collider), body(body), member(AddToCrowd(collider, body == nullptr)) {}

Solid::~Solid() {
    crowd->RemoveMember(member);
    if (crowd->IsEmpty()) crowd.reset();
}

void Solid::SyncFromObject(float deltaTime) {
    targetPosition = collider.Owner().WorldPosition();
    Shape shape = collider.GetWorldShape();
    for (Point& corner : shape.Corners) corner -= targetPosition.ToVec();
    if (!member.HasShape() || collider.Layer != currentLayer || !IsNearlyEqual(shape, currentShape)) {
        currentShape = shape;
        currentLayer = collider.Layer;
        crowd->SetShape(member, CreateBox2DShape(shape), currentLayer);
    }
    if (body) member.SetMass(body->Mass);

    Vec movement = targetPosition - member.GetPosition();
    if (movement.SquaredLength() > TeleportDistance * TeleportDistance) {
        crowd->Teleport(member, targetPosition);
        movement = {};
    }
    member.SetVelocity(movement / deltaTime + (body ? body->Velocity : Vec{}));
}

void Solid::StepSimulation(float deltaTime) {
    if (crowd) crowd->Step(deltaTime);
}

void Solid::SyncToObject(float deltaTime) {
    if (!body) return;
    constexpr float squaredTolerance = 1e-8f;
    Point position = member.GetPosition();
    Vec& velocity = body->Velocity;
    // Keep the exact position that game code has set if the simulation has not changed it.
    if (velocity != Vec{} || SquaredDistance(position, targetPosition) > squaredTolerance)
        collider.Owner().SetWorldPosition(position);
    if (velocity == Vec{}) return;
    // Collisions can slow the body down, but never make it faster.
    Direction direction(velocity);
    Vec actualVelocity = (position - targetPosition) / deltaTime;
    velocity = direction * std::clamp(Dot(actualVelocity, direction), 0.f, velocity.Length());
}
