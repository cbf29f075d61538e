// Decides whether a hit gets a number of its own. Hits that follow each other quickly are added up, so that a swarm
// does not disappear behind numbers.
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"

void DamageNumber::Show(const ShownHit& hit) {
    if (DamageNumber* recentNumber = FindNumberToIncrease(hit)) {
        recentNumber->AddDamage(hit.Damage);
        return;
    }
    constexpr int maxEnemyNumbers = 5;
    const auto enemyNumberCount =
        std::ranges::count_if(visibleNumbers, [](const DamageNumber* number) { return !number->hit.IsOnPlayer; });
    const bool isLimitReached = !hit.IsOnPlayer && enemyNumberCount >= maxEnemyNumbers;
    const Template* prefab = ResourceManager::LoadTakeDmg();
    if (prefab && !isLimitReached) Pool::Spawn<DamageNumber>(*prefab, World::GetScene())->Appear(hit);
}

DamageNumber* DamageNumber::FindNumberToIncrease(const ShownHit& newHit) {
    if (!newHit.Target) return nullptr;
    auto found =
        std::ranges::find_if(visibleNumbers, [&](const DamageNumber* number) { return number->CanAdd(newHit); });
    return found == visibleNumbers.end() ? nullptr : *found;
}

// Whether a new hit belongs to this number: it has the same target, or is a part of the same attack on a swarm.
bool DamageNumber::CanAdd(const ShownHit& newHit) const {
    constexpr double summingDuration = .45;  // seconds after the first hit
    constexpr float summingDistance = 1.2f;  // units at normal size
    const bool isNew = Time::Now() < startTime + summingDuration;
    const bool isSameKind = IsHeal(hit.Damage) == IsHeal(newHit.Damage) && hit.IsOnPlayer == newHit.IsOnPlayer;
    const bool hasSameTarget = hit.Target == newHit.Target;
    const bool hasSameAttacker = newHit.Damage.Source && hit.Damage.Source == newHit.Damage.Source;
    const bool isClose = Distance(hit.Position, newHit.Position) < summingDistance * GetZoomCompensation();
    return isNew && isSameKind && (hasSameTarget || (hasSameAttacker && isClose));
}

void DamageNumber::AddDamage(const DamageData& damage) {
    DamageData total = damage;
    total.Value += hit.Damage.Value;
    total.IsCrit |= hit.Damage.IsCrit;
    SetDamage(total);
}
