// Measures whether a person can avoid the attacks of an enemy. A person sees the first sign of an attack, needs some
// time to react, and then has to start walking before it is too late to escape:
//
//     first sign ── reaction ── starts to walk ─────── hit
//                                    └─ escape steps ──┘
//
// The enemy fights against a training dummy in several situations, because it uses some attacks only from a distance,
// when it is wounded, or when it dies. Each attack is judged by the hit that leaves a person the least time.
#include "app/workshop/scripts/AttackMeasurement.h"

#include "app/workshop/scripts/ComputeInFork.h"
#include "app/workshop/scripts/EscapeSearch.h"
#include "content/battle/Enemy.h"
#include "engine/base/Time.h"

namespace {
constexpr int stepsPerSecond = int(Time::StepsPerSecond);

struct Situation {
    SoloFightSettings Fight;
    int FirstStep = 0, LastStep;  // of the hits to measure
};

std::vector<Situation> GetSituations(const EnemyEntity& enemy) {
    const bool isBoss = enemy.Rarity == MonsterRarity::Boss;
    const int lastStep = (isBoss ? 30 : 16) * stepsPerSecond;  // enough to use all skills; bosses have more of them
    constexpr int deathStep = SoloFightSettings::DeathStep;
    const Situation distant{.Fight = {.EnemyId = enemy.Id, .Distance = 5}, .LastStep = lastStep};
    const Situation near{.Fight = {.EnemyId = enemy.Id, .Distance = 2.5f}, .LastStep = lastStep};
    const Situation wounded{.Fight = {.EnemyId = enemy.Id, .Distance = 3, .MaxHealthShare = .4f}, .LastStep = lastStep};
    const Situation dying{.Fight = {.EnemyId = enemy.Id, .Distance = 2, .DiesDuringFight = true},
                          .FirstStep = deathStep,
                          .LastStep = deathStep + 4 * stepsPerSecond};
    return {distant, near, isBoss ? wounded : dying};
}

// Simulates a fight against a dummy that stands still. The enemy can repeat an attack, and each time can hit several
// times. Returns only the first hit of the first two times, because the others would give the same result.
std::vector<AttackHit> FindHits(const Situation& situation) {
    constexpr int maxHitsPerAttack = 2;
    std::map<std::string, int> hitCounts;  // by attack
    std::vector<AttackHit> hits;
    int attackOfLastHit = -1;  // a number that the enemy has not reached
    SoloFight fight(situation.Fight);
    while (fight.GetStep() < situation.LastStep) {
        const bool isHit = fight.SimulateStep();
        if (!isHit || fight.GetStep() < situation.FirstStep) continue;
        const bool isFirstHit = fight.GetAttackCount() != attackOfLastHit;
        attackOfLastHit = fight.GetAttackCount();
        if (!isFirstHit) continue;
        const AttackHit hit = fight.DescribeHit();
        hitCounts[hit.Attack]++;
        if (hitCounts[hit.Attack] <= maxHitsPerAttack) hits.push_back(hit);
    }
    return hits;
}

// Whether the enemy bites the dummy from next to it. Players see such an enemy come, so they need no other sign.
bool IsBite(const AttackHit& hit, const EnemyEntity& enemy) {
    constexpr int unnoticeableSteps = 2;  // some bites also start a blast, which appears right before the hit
    const bool isSkill = hit.Attack != "Attack";
    const bool isMelee = enemy.RangeAttack < 2;
    const bool isAnnounced = hit.HitStep - hit.ObjectStep > unnoticeableSteps;
    return !isSkill && isMelee && !isAnnounced;
}

// Returns how many steps before the hit a person has to start walking. If nobody can escape, returns more steps than
// `availableSteps`.
int GetEscapeSteps(const AttackHit& hit, const SoloFightSettings& fight, int availableSteps) {
    // Most escapes take less than .75 seconds. First tries only these, because each tried step takes much time.
    const int shortSearch = std::min(availableSteps, stepsPerSecond * 3 / 4);
    if (const auto escapeSteps = FindStepsNeededToEscape(hit, fight, shortSearch)) return *escapeSteps;
    const int longSearch = std::max(availableSteps, stepsPerSecond * 3 / 2);
    return FindStepsNeededToEscape(hit, fight, longSearch).value_or(longSearch + 1);
}

MeasuredAttack MeasureAttack(const AttackHit& hit, const SoloFightSettings& fight) {
    constexpr int reactionSteps = stepsPerSecond / 4;
    const int availableSteps = hit.HitStep - hit.GetFirstSignStep();
    const int escapeSteps = GetEscapeSteps(hit, fight, availableSteps - reactionSteps);
    return {.Hit = hit, .AvailableSteps = availableSteps, .NeededSteps = reactionSteps + escapeSteps};
}
}  // namespace

AttacksByName MeasureAttacks(const EnemyEntity& enemy) {
    AttacksByName attacks;
    for (const Situation& situation : GetSituations(enemy)) {
        for (const AttackHit& hit : ComputeInFork([&] { return FindHits(situation); })) {
            if (IsBite(hit, enemy)) continue;
            const MeasuredAttack attack = MeasureAttack(hit, situation.Fight);
            const auto [hardest, isNew] = attacks.try_emplace(hit.Attack, attack);
            if (!isNew && attack.GetMargin() < hardest->second.GetMargin()) hardest->second = attack;
        }
    }
    return attacks;
}
