// Measures whether a person can avoid the attacks of an enemy. A person sees the first sign of an attack, needs some
// time to react, and then has to start walking before it is too late to escape:
//
//     first sign ── reaction ── starts to walk ─────── hit
//                                    └─ escape steps ──┘
#include "app/workshop/scripts/AttackMeasurement.h"

#include <set>

#include "app/workshop/scripts/ComputeInFork.h"
#include "app/workshop/scripts/EscapeSearch.h"
#include "content/battle/Enemy.h"
#include "engine/base/Time.h"

namespace {
constexpr int stepsPerSecond = int(Time::StepsPerSecond);

// Whether the enemy bites the dummy from next to it. Players see such an enemy come, so they need no other sign.
bool IsBite(const AttackHit& hit, const EnemyEntity& enemy) {
    constexpr const char* usualAnimation = "Attack";  // skills have animations of their own
    constexpr float maxRange = 2;
    constexpr int maxObjectSteps = 2;  // some bites also start a blast, which hits later
    const bool hasVisibleObject = hit.HitStep - hit.ObjectStep > maxObjectSteps;
    return hit.Attack == usualAnimation && !hasVisibleObject && enemy.RangeAttack < maxRange;
}

// Simulates a fight against a dummy that stands still. Returns the first hit of the first two uses of each attack.
std::vector<AttackHit> SimulateHits(const SoloFightSettings& settings, int duration) {
    constexpr size_t maxUsesPerAttack = 2;
    const bool diesNextToDummy = settings.HealthShare <= 0;
    const int firstMeasuredStep = diesNextToDummy ? settings.DeathStep : 0;
    std::vector<AttackHit> hits;
    std::map<std::string, std::set<int>> usesByAttack;  // the enemy numbers its attacks; a use is such a number
    SoloFight fight(settings);
    while (fight.GetStep() < duration) {
        const bool isHit = fight.SimulateStep();
        if (!isHit || fight.GetStep() < firstMeasuredStep) continue;
        const AttackHit hit = fight.DescribeHit();
        std::set<int>& uses = usesByAttack[hit.Attack];
        const bool isFirstHitOfUse = uses.insert(fight.GetAttackCount()).second;
        if (isFirstHitOfUse && uses.size() <= maxUsesPerAttack) hits.push_back(hit);
    }
    return hits;
}

// Returns how many steps before the hit a person has to start walking. `stepsAfterReaction` are the steps that are left
// for this. If nobody can escape, returns a larger number.
int GetEscapeSteps(const AttackHit& hit, const SoloFightSettings& settings, int stepsAfterReaction) {
    constexpr int usualSteps = stepsPerSecond * 3 / 4;  // enough for most attacks, and much faster to search
    const int allSteps = std::max(stepsPerSecond * 3 / 2, stepsAfterReaction);
    for (int searchedSteps : {std::min(stepsAfterReaction, usualSteps), allSteps})
        if (const auto escapeSteps = FindStepsNeededToEscape(hit, settings, searchedSteps)) return *escapeSteps;
    return allSteps + 1;
}

MeasuredAttack MeasureAttack(const AttackHit& hit, const SoloFightSettings& settings) {
    constexpr int reactionSteps = stepsPerSecond / 4;
    const int availableSteps = hit.HitStep - hit.GetFirstSignStep();
    const int escapeSteps = GetEscapeSteps(hit, settings, availableSteps - reactionSteps);
    return {.Hit = hit, .AvailableSteps = availableSteps, .NeededSteps = reactionSteps + escapeSteps};
}

// Measures the attacks in one situation. Replaces attacks that had a larger margin before.
void MeasureSituation(const SoloFightSettings& settings, int duration, AttacksByName& attacks) {
    const std::vector<AttackHit> hits = ComputeInFork([&] { return SimulateHits(settings, duration); });
    for (const AttackHit& hit : hits) {
        if (IsBite(hit, Base::Enemy[settings.EnemyId])) continue;
        const MeasuredAttack measured = MeasureAttack(hit, settings);
        const auto [attack, isNew] = attacks.try_emplace(hit.Attack, measured);
        if (!isNew && measured.GetMargin() < attack->second.GetMargin()) attack->second = measured;
    }
}
}  // namespace

AttacksByName MeasureAttacks(const EnemyEntity& enemy) {
    // Long enough for an enemy to use all its skills. Bosses have more of them.
    constexpr int usualDuration = 16 * stepsPerSecond, bossDuration = 30 * stepsPerSecond;
    constexpr int deathDuration = SoloFightSettings::DeathStep + 4 * stepsPerSecond;
    const SoloFightSettings distantEnemy{.EnemyId = enemy.Id, .Distance = 5};
    const SoloFightSettings nearEnemy{.EnemyId = enemy.Id, .Distance = 2.5f};
    const SoloFightSettings woundedBoss{.EnemyId = enemy.Id, .Distance = 3, .HealthShare = .4f};
    const SoloFightSettings dyingEnemy{.EnemyId = enemy.Id, .Distance = 2, .HealthShare = 0};

    const bool isBoss = enemy.Rarity == MonsterRarity::Boss;
    const int duration = isBoss ? bossDuration : usualDuration;
    AttacksByName attacks;
    MeasureSituation(distantEnemy, duration, attacks);
    MeasureSituation(nearEnemy, duration, attacks);
    if (isBoss) MeasureSituation(woundedBoss, duration, attacks);
    else MeasureSituation(dyingEnemy, deathDuration, attacks);
    return attacks;
}
