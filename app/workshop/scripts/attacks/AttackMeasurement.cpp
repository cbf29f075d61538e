// Measures whether a person can avoid the attacks of an enemy. A person sees the first sign of an attack, needs some
// time to react, and then has to start walking before it is too late to escape:
//
//     first sign ── reaction ── starts to walk ─────── hit
//                                    └─ escape steps ──┘
//
// The enemy fights against a training dummy in several situations, because it uses some attacks only from a distance,
// when it is wounded, or when it dies. Each attack is judged by the hit that leaves a person the least time.
#include "app/workshop/scripts/attacks/AttackMeasurement.h"

#include <set>

#include "app/workshop/scripts/ComputeInFork.h"
#include "app/workshop/scripts/attacks/EscapeSearch.h"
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

// Simulates a fight against a dummy that stands still. Returns the first hit of each attack that the enemy starts.
std::vector<AttackHit> FindFirstHits(const Situation& situation) {
    std::set<int> attacksThatHit;  // the first attack of the fight has the number 1, and so on
    std::vector<AttackHit> hits;
    SoloFight fight(situation.Fight);
    while (fight.GetStep() < situation.LastStep) {
        const bool isHit = fight.SimulateStep();
        if (!isHit || fight.GetStep() < situation.FirstStep) continue;
        const bool isFirstHit = attacksThatHit.insert(fight.GetAttackCount()).second;
        if (isFirstHit) hits.push_back(fight.DescribeHit());
    }
    return hits;
}

// Enemies repeat their attacks. Keeps only the first two hits of each kind of attack, because measuring a hit takes
// long.
std::vector<AttackHit> RemoveRepetitions(const std::vector<AttackHit>& hits) {
    constexpr int maxHitsPerKind = 2;
    std::map<std::string, int> hitCounts;  // by kind of attack
    std::vector<AttackHit> keptHits;
    for (const AttackHit& hit : hits)
        if (++hitCounts[hit.Attack] <= maxHitsPerKind) keptHits.push_back(hit);
    return keptHits;
}

// Whether the enemy bites the dummy from next to it. Players see such an enemy come, so they need no other sign.
bool IsBite(const AttackHit& hit, const EnemyEntity& enemy) {
    constexpr int unnoticeableSteps = 2;  // some bites also start a blast, which appears right before the hit
    const bool isSkill = hit.Attack != "Attack";
    const bool isMelee = enemy.RangeAttack < 2;
    const bool isAnnounced = hit.HitStep - hit.ObjectStep > unnoticeableSteps;
    return !isSkill && isMelee && !isAnnounced;
}

// Returns how many steps before the hit a person has to start walking. `stepsAfterReaction` is the time between the
// reaction and the hit, which can be negative. If it is too short to escape, the result is larger.
int GetEscapeSteps(const AttackHit& hit, const SoloFightSettings& fight, int stepsAfterReaction) {
    // Each tried step takes much time. So first tries only short escapes, which are enough for most attacks.
    constexpr int shortEscape = stepsPerSecond * 3 / 4, longEscape = stepsPerSecond * 3 / 2;
    const int firstTry = std::min(stepsAfterReaction, shortEscape);
    if (const auto escapeSteps = FindStepsNeededToEscape(hit, fight, firstTry)) return *escapeSteps;
    const int secondTry = std::max(stepsAfterReaction, longEscape);
    return FindStepsNeededToEscape(hit, fight, secondTry).value_or(secondTry + 1);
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
        for (const AttackHit& hit : ComputeInFork([&] { return RemoveRepetitions(FindFirstHits(situation)); })) {
            if (IsBite(hit, enemy)) continue;
            const MeasuredAttack attack = MeasureAttack(hit, situation.Fight);
            const auto [hardest, isNew] = attacks.try_emplace(hit.Attack, attack);
            if (!isNew && attack.GetMargin() < hardest->second.GetMargin()) hardest->second = attack;
        }
    }
    return attacks;
}
