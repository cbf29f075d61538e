// How abilities find and rate their targets.
#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Hero.h"
#include "framework/Draws.h"

float AbstractAbility::SelectDamageFactor(const Collider& target, float eliteAndBossFactor, float heroFactor) {
    auto* enemy = target.Owner().FindComponentInParents<Enemy>();
    if (!enemy) return heroFactor;
    return enemy->Entity->Rarity == MonsterRarity::Normal ? 1 : eliteAndBossFactor;
}

Point AbstractAbility::GetProjectileOrigin() const {
    return (host->posWisp ? host->posWisp : &hero->Owner())->WorldPosition();
}

std::vector<Ref<Collider>> AbstractAbility::FindTargetsInRadius(float radius) const {
    auto found = FindHostileFighters(Shape::MakeCircle(hero->Position(), radius), hero);
    return {found.begin(), found.end()};
}

std::vector<Ref<Collider>> AbstractAbility::FindTargetsInRandomOrder(float radius) const {
    auto found = FindTargetsInRadius(radius);
    MathExtension::Shuffle(found);
    return found;
}

Human* AbstractAbility::FindNearestFighter(Point position, float radius,
                                           const std::function<bool(const Human&)>& filter) const {
    Human* nearestFighter = nullptr;
    float nearestDistance = radius;
    for (Collider* collider : FindHostileFighters(Shape::MakeCircle(position, radius), hero)) {
        auto* fighter = collider->Owner().FindComponentInParents<Human>();
        bool isTarget = fighter && !fighter->IsDead() && collider->IsActive() && (!filter || filter(*fighter));
        if (!isTarget) continue;
        float distance = Distance(fighter->Position(), position);
        if (distance <= nearestDistance) {
            nearestFighter = fighter;
            nearestDistance = distance;
        }
    }
    return nearestFighter;
}
