#include "app/workshop/scripts/AttackAreas.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "battle/enemies/WarningStrip.h"
#include "engine/world/World.h"

namespace {
// Whether the attack is a bite or a blow, which the hero avoids by keeping away from the enemy.
bool IsMeleeAttack(const Overlap& attack) {
    const auto* enemy = attack.Owner().FindComponentInParents<Enemy>();
    return enemy && enemy->attack == &attack;
}

bool IsByEnemy(const Strike& strike) { return strike.Agent == ObjectTag::Enemy; }
}  // namespace

std::vector<Shape> FindAttackAreas() {
    constexpr float typicalExplosionRadius = 1.4f;
    const Object& scene = World::GetScene();
    std::vector<Shape> areas;
    for (const auto* attack : scene.FindComponentsInChildren<Overlap>())
        if (attack->IsActive() && IsByEnemy(*attack) && !IsMeleeAttack(*attack))
            areas.push_back(attack->GetWorldShape());
    for (const auto* bomb : scene.FindComponentsInChildren<TNT>())
        if (bomb->IsActive() && IsByEnemy(*bomb))
            areas.push_back(MakeWorldShape(bomb->Owner(), typicalExplosionRadius));
    for (const auto* enemyWarning : scene.FindComponentsInChildren<WarningStrip>())
        if (enemyWarning->IsActive()) areas.push_back(enemyWarning->GetWorldShape());
    return areas;
}
