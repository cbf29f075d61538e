#include "app/workshop/scripts/Steering.h"

#include "battle/campaign/TelePort.h"
#include "battle/enemies/AlertSkill.h"
#include "battle/enemies/TNT.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/MapEdges.h"
#include "battle/map/Pickup.h"
#include "engine/world/World.h"

namespace {
// Returns a penalty for a step that brings the hero close to an enemy.
float GetDanger(const Enemy& enemy, Point from, Vec step) {
    constexpr float weight = 4, margin = 1.1f;
    float safeDistance = margin + (enemy.touch ? enemy.touch->Radius : 0), danger = 0;
    for (float fraction : {.3f, .65f, 1.f})
        danger += std::max(0.f, safeDistance - Distance(from + step * fraction, enemy.Position())) * weight;
    return danger;
}

// Returns a penalty for a step that brings the hero into the area of an attack.
float GetDanger(const Shape& area, Point from, Vec step) {
    constexpr float weight = 3, heroRadius = .45f;
    float danger = 0;
    for (float fraction : {.5f, 1.f})
        if (area.Overlaps(Shape::MakeCircle(from + step * fraction, heroRadius))) danger += weight;
    return danger;
}

// Returns the areas of all current and announced attacks in a boss fight, except for melee attacks.
std::vector<Shape> FindAttackAreas() {
    constexpr float explosionRadius = 1.4f;
    std::vector<Shape> areas;
    if (Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Boss) == 0) return areas;
    for (auto* attack : World::GetScene().FindComponentsInChildren<Overlap>()) {
        auto* enemy = attack->Owner().FindComponentInParents<Enemy>();
        bool isMeleeAttack = enemy && enemy->attack == attack;
        if (attack->IsActive() && attack->Agent == ObjectTag::Enemy && !isMeleeAttack)
            areas.push_back(attack->GetWorldShape());
    }
    for (auto* explosive : World::GetScene().FindComponentsInChildren<TNT>())
        if (explosive->IsActive() && explosive->Agent == ObjectTag::Enemy)
            areas.push_back(MakeWorldShape(explosive->Owner(), explosionRadius));
    for (auto* warning : World::GetScene().FindComponentsInChildren<AlertSkill>())
        if (warning->IsActive()) areas.push_back(warning->GetWorldShape());
    return areas;
}

struct Target {
    Point Position;
    float Distance = 0;  // distance that the hero keeps to the target
};

// Returns the target that the hero should approach, such as the portal, a boss, loot or another hero.
Target ChooseTarget(Point position, const std::vector<Enemy*>& enemies) {
    constexpr float maxDetour = 3;
    auto& pickups = Pickups::GetCurrent()->GetAll();
    auto* portal = enemies.empty() ? World::Find<TelePort>() : nullptr;
    bool isLootNear = std::ranges::any_of(pickups, [&](Pickup* object) {
        return !object->Exp && Distance(object->Owner().WorldPosition(), position) < maxDetour;
    });
    if (portal && portal->IsActive() && !isLootNear) return {portal->Owner().WorldPosition()};
    auto findNearest = [&](auto& objects) {
        return std::ranges::min_element(
            objects, {}, [&](auto* object) { return SquaredDistance(object->Owner().WorldPosition(), position); });
    };
    for (Enemy* enemy : enemies)
        if (enemy->Entity->Rarity != MonsterRarity::Normal) return {enemy->Position(), 3.5f};
    if (!pickups.empty()) return {(*findNearest(pickups))->Owner().WorldPosition()};
    for (Hero* hero : Hero::GetAll())
        if (hero->IsTitan && !hero->IsPlayer) return {hero->Position(), 4.5f};
    if (Hero* rival = Hero::FindNearest(position, enemies.empty() ? 100 : 6, Player::S()))
        return {rival->Position(), 3};
    if (!enemies.empty()) return {(*findNearest(enemies))->Position(), 3};
    return {position};
}
}  // namespace

Direction ChooseMoveDirection(const Player& player, Direction currentDirection) {
    constexpr int angleStep = 20;  // degrees between two candidates
    constexpr float stepLength = 1.5f, edgeDistance = 1;
    constexpr float obstacleDistance = .5f, obstacleRadius = .3f;  // the area in front of the hero that must be free
    constexpr float blockedCost = 1000, edgeWeight = 2, turnWeight = .5f;
    Point position = player.Position();
    std::vector<Enemy*> enemies = Factory::GetCurrent()->GetLivingEnemies();
    Target target = ChooseTarget(position, enemies);
    std::vector<Shape> attackAreas = FindAttackAreas();
    Direction bestDirection;
    float lowestCost = std::numeric_limits<float>::max();
    for (int degrees = 0; degrees < 360; degrees += angleStep) {
        Direction direction = Direction::FromDegrees(float(degrees));
        Vec step = direction * stepLength;
        Point end = position + step;
        float cost =
            std::abs(Distance(end, target.Position) - target.Distance) - turnWeight * Dot(direction, currentDirection);
        cost += edgeWeight * Distance(end, MapEdges::ClampToMap(end, edgeDistance));
        Shape areaAhead = Shape::MakeCircle(position + direction * obstacleDistance, obstacleRadius);
        bool isBlocked = !Physics::FindColliders(areaAhead, Obstacles).empty();
        // Avoids obstacles, because the hero would get stuck in front of them.
        if (isBlocked) cost += blockedCost;
        for (const Enemy* enemy : enemies) cost += GetDanger(*enemy, position, step);
        for (const Shape& area : attackAreas) cost += GetDanger(area, position, step);
        if (cost < lowestCost) {
            lowestCost = cost;
            bestDirection = direction;
        }
    }
    return bestDirection;
}
