// How bots find free positions and walk to them.
#include "battle/fighters/Bot.h"

#include "battle/fight/Directions.h"
#include "battle/fight/Layers.h"
#include "battle/map/MapEdges.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
constexpr float mapEdgeMargin = 1;  // units; minimum distance between a random position and the edge of the map
}  // namespace

void Bot::WalkAwayFrom(Point position) {
    constexpr float distanceFactor = 3;   // multiple of the current distance
    constexpr float preferredOffset = 2;  // units; makes the way less predictable
    const Point oppositePosition = Position() + (Position() - position) * distanceFactor;
    WalkToOrTurnBack(GetWalkablePositionAround(oppositePosition, preferredOffset));
}

Routine Bot::WalkToRandomPosition() {
    constexpr float timeout = 1;  // seconds
    const Vec randomOffset = GetGameplayRandomStream().NextPointInUnitCircle() * Tuning().RatioRandomPosMove;
    const Point randomPosition = MapEdges::ClampToMap(Position() + randomOffset, mapEdgeMargin);
    WalkToOrTurnBack(GetTactics().FindNextRoamPosition(*this).value_or(randomPosition));
    co_await WaitForArrival(timeout);
}

Routine Bot::WaitForArrival(float timeout) {
    co_await NextStep();
    for (float elapsedTime = 0; elapsedTime < timeout && agent->IsWalking(); elapsedTime += Time::Delta())
        co_await NextStep();
}

bool Bot::IsNearWall() const {
    constexpr float maxDistance = 3;
    Shape surroundings = Shape::MakeCircle(Position(), maxDistance);
    return std::ranges::any_of(Physics::FindColliders(surroundings, {LayerInt::Bound, LayerInt::Bounce}),
                               [](const Collider* collider) { return collider->Tag.Intersects(ObjectTag::Bounce); });
}

Point Bot::GetWalkablePositionAround(Point position, float preferredDistance) const {
    constexpr int attemptsPerDistance = 24;
    constexpr float distanceStep = 1;
    const Point center = MapEdges::ClampToMap(position, mapEdgeMargin);
    for (float distance = preferredDistance; distance > 0; distance -= distanceStep) {
        for (int attempt = 0; attempt < attemptsPerDistance; attempt++) {
            const Point candidate = center + GetRandomDirection() * distance;
            if (agent->CanStandAt(candidate)) return candidate;
        }
    }
    return center;
}

// Does not check the opposite position, because the bot chooses another goal soon. The agent walks as close to the goal
// as it can.
void Bot::WalkToOrTurnBack(Point goal) {
    const float edgeMargin = 2 * agent->Radius;
    const Point goalOnMap = MapEdges::ClampToMap(goal, edgeMargin);
    const Point oppositePosition = Position() - (goalOnMap - Position());
    const bool isBlocked = !agent->CanStandAt(goalOnMap);
    agent->WalkTo(isBlocked ? MapEdges::ClampToMap(oppositePosition, edgeMargin) : goalOnMap);
}

void Bot::Update() {
    Hero::Update();
    if (IsDead()) agent->StopWalking();
    const bool isWalking = CanAct() && !Rooted && agent->IsWalking();
    agent->Speed = isWalking ? float(SpeedMove) : 0;
    SetStatus(isWalking ? HumanStatus::Move : HumanStatus::Idle);
    const Direction movedDirection(Position() - lastPosition);
    lastPosition = Position();
    if (isWalking && movedDirection) TurnTowards(movedDirection);
}

void Bot::TurnTowards(Direction direction) {
    // Keeps the facing direction while walking almost vertically, because the bot would otherwise flicker.
    constexpr float minSidewaysShare = .1f;
    Heading = direction;
    if (std::abs(direction.X()) > minSidewaysShare) FaceTowards(direction.X());
}
