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
// Returns a penalty for a step that leads close to an enemy.
float Danger(const Enemy& enemy, Point from, Vec step) {
    float room = 1.1f + (enemy.touch ? enemy.touch->Radius : 0), danger = 0;
    for (float part : {.3f, .65f, 1.f})
        danger += std::max(0.f, room - Distance(from + step * part, enemy.Position())) * 4;
    return danger;
}

// Returns a penalty for a step that leads into an area under attack.
float Danger(const Shape& place, Point from, Vec step) {
    float danger = 0;
    for (float part : {.5f, 1.f})
        if (place.Overlaps(Shape::Circle(from + step * part, .45f))) danger += 3;
    return danger;
}

// Returns the areas of all current and announced attacks during a boss fight. Melee attacks are excluded.
std::vector<Shape> Warned() {
    std::vector<Shape> all;
    if (Factory::S()->CountLiving(MonsterRarity::Boss) == 0) return all;
    for (auto* strike : World::GetScene().FindAllInChildren<Overlap>()) {
        auto* enemy = strike->Owner().FindInParents<Enemy>();
        bool isBite = enemy && enemy->attack == strike;
        if (strike->IsActive() && strike->Agent == ObjectTag::Enemy && !isBite) all.push_back(strike->GetWorldShape());
    }
    for (auto* charge : World::GetScene().FindAllInChildren<TNT>())
        if (charge->IsActive() && charge->Agent == ObjectTag::Enemy)
            all.push_back(MakeWorldShape(charge->Owner(), 1.4f));
    for (auto* strip : World::GetScene().FindAllInChildren<AlertSkill>())
        if (strip->IsActive()) all.push_back(strip->GetWorldShape());
    return all;
}

struct Goal {
    Point Where;
    float Apart = 0;  // preferred distance
};

// Returns the next target. This is the portal, a boss or elite enemy, loot, or another opponent, in this order.
Goal WhatNext(Point here, const std::vector<Enemy*>& enemies) {
    constexpr float worthADetour = 3;
    auto& lying = Pickups::S()->GetAll();
    auto* portal = enemies.empty() ? World::Find<TelePort>() : nullptr;
    bool isLootNear = std::ranges::any_of(
        lying, [&](Pickup* one) { return !one->Exp && Distance(one->Owner().WorldPosition(), here) < worthADetour; });
    if (portal && portal->IsActive() && !isLootNear) return {portal->Owner().WorldPosition()};
    auto nearest = [&](auto& all) {
        return std::ranges::min_element(all, {},
                                        [&](auto* one) { return SquaredDistance(one->Owner().WorldPosition(), here); });
    };
    for (Enemy* enemy : enemies)
        if (enemy->Entity->Rarity != MonsterRarity::Normal) return {enemy->Position(), 3.5f};
    if (!lying.empty()) return {(*nearest(lying))->Owner().WorldPosition()};
    for (Hero* hero : Hero::GetAll())
        if (hero->IsTitan && !hero->IsPlayer) return {hero->Position(), 4.5f};
    if (Hero* rival = Hero::FindNearest(here, enemies.empty() ? 100 : 6, Player::S())) return {rival->Position(), 3};
    if (!enemies.empty()) return {(*nearest(enemies))->Position(), 3};
    return {here};
}
}  // namespace

Direction GetBestDirection(const Player& player, Direction currentDirection) {
    constexpr float ahead = 1.5f, roomToEdge = 1, blocked = 1000;
    Point here = player.Position();
    std::vector<Enemy*> enemies = Factory::S()->GetLivingEnemies();
    Goal goal = WhatNext(here, enemies);
    std::vector<Shape> warned = Warned();
    Direction best;
    float least = std::numeric_limits<float>::max();
    for (int degrees = 0; degrees < 360; degrees += 20) {
        Direction next = Direction::FromDegrees(float(degrees));
        Vec step = next * ahead;
        Point end = here + step;
        float cost = std::abs(Distance(end, goal.Where) - goal.Apart) - .5f * Dot(next, currentDirection);
        cost += 2 * Distance(end, MapEdges::ClampInside(end, roomToEdge));
        bool isBlocked = !Physics::FindColliders(Shape::Circle(here + next * .5f, .3f), Obstacles).empty();
        if (isBlocked)
            cost += blocked;  // enemies do not enter buildings, but the hero would get stuck in front of them
        for (const Enemy* enemy : enemies) cost += Danger(*enemy, here, step);
        for (const Shape& place : warned) cost += Danger(place, here, step);
        if (cost < least) {
            least = cost;
            best = next;
        }
    }
    return best;
}
