// Connects a game object with its member of the Crowd, which simulates collisions. A solid with a Body can be pushed.
// Without a body, it is an obstacle that never moves by itself. For example, game code moves an object from 0 to 5, but
// there is a wall at 3. In each step:
//
//   1. UpdateSimulationFromObject() sees the object at 5 and its member at 0. So the member gets the velocity that
//      leads from 0 to 5 in one step.
//   2. StepSimulation() moves the member, which stops at the wall.
//   3. UpdateObjectFromSimulation() moves the object back to 3.
#include "engine/physics/Solid.h"

#include "engine/physics/Box2DShape.h"
#include "engine/physics/CollisionRules.h"

namespace {
constexpr float TeleportDistance = 1;  // longer moves within a step ignore collisions

// Exists only while it has members, so that each battle starts with the same state.
std::unique_ptr<Crowd> crowd;

Crowd::CrowdMember& AddToCrowd(const Collider& collider, bool isObstacle) {
    if (!crowd) crowd = std::make_unique<Crowd>(CollisionRules::CanCollide);
    return crowd->AddMember(collider.Owner().WorldPosition(), isObstacle);
}

bool IsNearlyEqual(const Shape& a, const Shape& b) {
    constexpr float tolerance = 1e-3f;  // covers rounding errors of moving shapes
    if (a.CornerCount != b.CornerCount || std::abs(a.Radius - b.Radius) > tolerance) return false;
    for (size_t i = 0; i < size_t(a.CornerCount); i++)
        if (SquaredDistance(a.Corners[i], b.Corners[i]) > tolerance * tolerance) return false;
    return true;
}
}  // namespace

Solid::Solid(Collider& collider, Body* body)
    : collider(collider), body(body), member(AddToCrowd(collider, /*isObstacle=*/body == nullptr)) {}

Solid::~Solid() {
    crowd->RemoveMember(member);
    if (crowd->IsEmpty()) crowd.reset();
}

void Solid::UpdateSimulationFromObject(float deltaTime) {
    targetPosition = collider.Owner().WorldPosition();
    UpdateShape(targetPosition);
    if (body) member.SetMass(body->Mass);

    Vec movementByGameCode = targetPosition - member.GetPosition();
    const bool isTeleport = movementByGameCode.SquaredLength() > TeleportDistance * TeleportDistance;
    if (isTeleport) {
        crowd->Teleport(member, targetPosition);
        movementByGameCode = {};
    }
    const Vec ownVelocity = body ? body->Velocity : Vec{};
    member.SetVelocity(movementByGameCode / deltaTime + ownVelocity);
}

// Passes the shape to the simulation if it has changed. The simulation needs it relative to the object's position.
void Solid::UpdateShape(Point position) {
    Shape relativeShape = collider.GetWorldShape();
    for (Point& corner : relativeShape.Corners) corner -= position.ToVec();
    const bool hasChanged = collider.Layer != currentLayer || !IsNearlyEqual(relativeShape, currentShape);
    if (member.HasCollisionShape() && !hasChanged) return;
    currentShape = relativeShape;
    currentLayer = collider.Layer;
    crowd->SetShape(member, CreateBox2DShape(currentShape), currentLayer);
}

void Solid::StepSimulation(float deltaTime) {
    if (crowd) crowd->Step(deltaTime);
}

void Solid::UpdateObjectFromSimulation(float deltaTime) {
    if (!body) return;
    constexpr float squaredTolerance = 1e-8f;
    const Point simulatedPosition = member.GetPosition();
    const bool hasVelocity = body->Velocity != Vec{};
    const bool wasPushed = SquaredDistance(simulatedPosition, targetPosition) > squaredTolerance;
    // An object that did not move keeps the exact position that game code has set.
    if (hasVelocity || wasPushed) collider.Owner().SetWorldPosition(simulatedPosition);
    if (hasVelocity) ReduceVelocityAfterCollision((simulatedPosition - targetPosition) / deltaTime);
}

// Collisions can slow the body down, but never make it faster.
void Solid::ReduceVelocityAfterCollision(Vec velocityAfterCollision) {
    const Direction direction(body->Velocity);
    const float actualSpeed = Dot(velocityAfterCollision, direction);
    body->Velocity = direction * std::clamp(actualSpeed, 0.f, body->Velocity.Length());
}
