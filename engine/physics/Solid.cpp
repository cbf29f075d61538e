#include "engine/physics/Solid.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

namespace {
constexpr float TeleportDistance = 1;  // longer moves within a step ignore collisions

std::array<uint32_t, 32> collidingLayers;  // for each layer index, the bits of the layers that it collides with
uint32_t obstacleLayers = 0;               // the bits of all layers that collide with any other

bool IsBitSet(uint32_t bits, size_t index) { return bits >> index & 1; }

bool CanCollide(Layers a, Layers b) {
    if (!a || !b) return true;
    for (size_t i = 0; i < collidingLayers.size(); i++) {
        bool collidesWithB = b.GetBits() & collidingLayers[i];
        if (IsBitSet(a.GetBits(), i) && collidesWithB) return true;
    }
    return false;
}

// Exists only while it has members, so that each battle starts with the same state.
std::unique_ptr<Crowd> crowd;

Crowd::Member& AddToCrowd(const Collider& collider, bool isObstacle) {
    if (!crowd) crowd = std::make_unique<Crowd>(CanCollide);
    return crowd->AddMember(collider.Owner().WorldPosition(), isObstacle);
}

std::unique_ptr<b2Shape> CreateBox2DCircle(float radius) {
    auto circle = std::make_unique<b2CircleShape>();
    circle->m_radius = radius;
    return circle;
}

std::unique_ptr<b2Shape> CreateBox2DLine(b2Vec2 start, b2Vec2 end, float radius) {
    auto line = std::make_unique<b2EdgeShape>();
    line->SetTwoSided(start, end);
    line->m_radius = radius;
    return line;
}

// Returns nullptr for a rectangle that is too thin for Box2D.
std::unique_ptr<b2Shape> CreateBox2DShape(const Shape& shape) {
    b2Vec2 corners[4];
    for (size_t i = 0; i < size_t(shape.CornerCount); i++) corners[i] = {shape.Corners[i].X, shape.Corners[i].Y};
    if (shape.CornerCount == 1) return CreateBox2DCircle(shape.Radius);
    if (shape.CornerCount == 2) return CreateBox2DLine(corners[0], corners[1], shape.Radius);

    constexpr float minSideLength = .01f;
    bool isTooThin = Distance(shape.Corners[0], shape.Corners[1]) < minSideLength ||
                     Distance(shape.Corners[1], shape.Corners[2]) < minSideLength;
    if (isTooThin) return nullptr;
    auto rectangle = std::make_unique<b2PolygonShape>();
    rectangle->Set(corners, shape.CornerCount);
    return rectangle;
}

bool IsNearlyEqual(const Shape& a, const Shape& b) {
    constexpr float tolerance = 1e-3f;  // covers rounding errors of moving shapes
    if (a.CornerCount != b.CornerCount || std::abs(a.Radius - b.Radius) > tolerance) return false;
    for (size_t i = 0; i < size_t(a.CornerCount); i++)
        if (SquaredDistance(a.Corners[i], b.Corners[i]) > tolerance * tolerance) return false;
    return true;
}
}  // namespace

Physics::CollisionLayers::CollisionLayers(const EnumNames& layerNames, const EnumNames& tagNames,
                                          const std::vector<CollisionRule>& rules) {
    Layers::Names = &layerNames;
    Tags::Names = &tagNames;
    for (auto& rule : rules) {
        uint32_t first = rule.First.GetBits(), second = rule.Second.GetBits();
        obstacleLayers |= first | second;
        for (size_t i = 0; i < collidingLayers.size(); i++) {
            if (IsBitSet(first, i)) collidingLayers[i] |= second;
            if (IsBitSet(second, i)) collidingLayers[i] |= first;
        }
    }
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
    UpdateShape();
    if (body) member.SetMass(body->Mass);

    Vec movement = targetPosition - member.GetPosition();
    bool isTeleport = movement.SquaredLength() > TeleportDistance * TeleportDistance;
    if (isTeleport) {
        crowd->Teleport(member, targetPosition);
        movement = {};
    }
    Vec ownVelocity = body ? body->Velocity : Vec{};
    member.SetVelocity(movement / deltaTime + ownVelocity);
}

void Solid::UpdateShape() {
    Shape shape = collider.GetWorldShape();
    for (Point& corner : shape.Corners) corner -= targetPosition.ToVec();
    bool hasChanged = collider.Layer != currentLayer || !IsNearlyEqual(shape, currentShape);
    if (member.HasShape() && !hasChanged) return;
    currentShape = shape;
    currentLayer = collider.Layer;
    crowd->SetShape(member, CreateBox2DShape(shape), currentLayer);
}

void Solid::StepSimulation(float deltaTime) {
    if (crowd) crowd->Step(deltaTime);
}

void Solid::SyncToObject(float deltaTime) {
    if (!body) return;
    constexpr float squaredTolerance = 1e-8f;
    Point position = member.GetPosition();
    bool hasVelocity = body->Velocity != Vec{};
    bool wasPushed = SquaredDistance(position, targetPosition) > squaredTolerance;
    // Otherwise, keep the exact position that game code has set.
    if (hasVelocity || wasPushed) collider.Owner().SetWorldPosition(position);
    if (!hasVelocity) return;

    // Collisions can slow the body down, but never make it faster.
    Direction direction(body->Velocity);
    Vec actualVelocity = (position - targetPosition) / deltaTime;
    float actualSpeed = Dot(actualVelocity, direction);
    body->Velocity = direction * std::clamp(actualSpeed, 0.f, body->Velocity.Length());
}
