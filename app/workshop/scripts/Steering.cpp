// Steers the hero when the autopilot plays: compares steps in all directions and chooses the best one.
#include "app/workshop/scripts/Steering.h"

#include "app/workshop/scripts/AttackAreas.h"
#include "app/workshop/scripts/WalkTarget.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/MapEdges.h"

namespace {
// The cost of a step is the distance to the target in world units, plus these penalties. The best step has the lowest
// cost.
namespace Penalty {
constexpr float NearEnemy = 4;   // for each unit that the hero is too close to an enemy, at three points of the step
constexpr float InAttack = 3;    // at each of two points of the step
constexpr float BesideMap = 2;   // for each unit beyond the inner part of the map
constexpr float Turning = .5f;   // for turning by 90 degrees
constexpr float Blocked = 1000;  // more than all other penalties together
}  // namespace Penalty

// Returns a penalty for a step that brings the hero close to an enemy.
float GetEnemyPenalty(const Enemy& enemy, Point heroPosition, Vec step) {
    constexpr float heroRadiusWithMargin = 1.1f;
    constexpr float checkedStepFractions[] = {.3f, .65f, 1};
    const Area* contactArea = enemy.touch;
    const float contactRadius = contactArea ? contactArea->Radius : 0;
    const float safeDistance = heroRadiusWithMargin + contactRadius;
    float penalty = 0;
    for (float stepFraction : checkedStepFractions) {
        const float distance = Distance(heroPosition + step * stepFraction, enemy.Position());
        penalty += std::max(0.f, safeDistance - distance) * Penalty::NearEnemy;
    }
    return penalty;
}

// Returns a penalty for a step that brings the hero into the area of an attack.
float GetAttackPenalty(const Shape& attackArea, Point heroPosition, Vec step) {
    constexpr float heroRadius = .45f;
    float penalty = 0;
    for (float stepFraction : {.5f, 1.f}) {
        const Shape heroBody = Shape::MakeCircle(heroPosition + step * stepFraction, heroRadius);
        if (attackArea.Overlaps(heroBody)) penalty += Penalty::InAttack;
    }
    return penalty;
}

// Everything that influences the hero's next step.
struct Surroundings {
    Point HeroPosition;
    std::vector<Enemy*> Enemies;
    std::vector<Shape> AttackAreas;
    WalkTarget Target;
};

Surroundings ObserveSurroundings(const Player& player) {
    Factory& factory = *Factory::GetCurrent();
    Surroundings surroundings{.HeroPosition = player.Position(), .Enemies = factory.GetLivingEnemies()};
    surroundings.Target = ChooseWalkTarget(surroundings.HeroPosition, surroundings.Enemies);
    const bool isBossFight = factory.CountLivingEnemies(MonsterRarity::Boss) > 0;
    if (isBossFight) surroundings.AttackAreas = FindAttackAreas();
    return surroundings;
}

// Whether an obstacle is directly in front of the hero, who would get stuck there.
bool IsBlocked(Point heroPosition, Direction direction) {
    constexpr float distance = .5f, radius = .3f;
    const Shape areaAhead = Shape::MakeCircle(heroPosition + direction * distance, radius);
    return !Physics::FindColliders(areaAhead, Obstacles).empty();
}

// Returns how far the position is from the inner part of the map.
float GetDistanceToInnerMap(Point position) {
    constexpr float edgeWidth = 1;
    return Distance(position, MapEdges::ClampToMap(position, edgeWidth));
}

// Returns the cost of a step in this direction. A lower cost means a better step.
float GetStepCost(const Surroundings& surroundings, Direction direction, Direction currentDirection) {
    constexpr float stepLength = 1.5f;
    const auto& [heroPosition, enemies, attackAreas, target] = surroundings;
    const Vec step = direction * stepLength;
    const Point end = heroPosition + step;
    const float distanceError = std::abs(Distance(end, target.Position) - target.PreferredDistance);
    const float straightness = Dot(direction, currentDirection);  // 1 = the hero does not turn
    float cost = distanceError - Penalty::Turning * straightness;
    cost += Penalty::BesideMap * GetDistanceToInnerMap(end);
    if (IsBlocked(heroPosition, direction)) cost += Penalty::Blocked;
    for (const Enemy* enemy : enemies) cost += GetEnemyPenalty(*enemy, heroPosition, step);
    for (const Shape& attackArea : attackAreas) cost += GetAttackPenalty(attackArea, heroPosition, step);
    return cost;
}
}  // namespace

Direction ChooseMoveDirection(const Player& player, Direction currentDirection) {
    constexpr int angleStep = 20;  // degrees between two possible directions
    const Surroundings surroundings = ObserveSurroundings(player);
    Direction bestDirection;
    float lowestCost = std::numeric_limits<float>::max();
    for (int angle = 0; angle < 360; angle += angleStep) {
        const Direction direction = Direction::FromDegrees(float(angle));
        const float cost = GetStepCost(surroundings, direction, currentDirection);
        if (cost < lowestCost) {
            lowestCost = cost;
            bestDirection = direction;
        }
    }
    return bestDirection;
}
