// Adds the script command `every attack`, which checks that a person can avoid the attacks of enemies. Each enemy
// fights alone against a training dummy. A person sees the first sign of an attack, needs some time to react, and then
// has to start walking before it is too late to escape.
#include <fmt/format.h>

#include "app/workshop/scripts/ComputeInFork.h"
#include "app/workshop/scripts/EscapeSearch.h"
#include "content/battle/Enemy.h"
#include "engine/base/Time.h"

namespace {
constexpr int stepsPerSecond = int(Time::StepsPerSecond);

double ToSeconds(int steps) { return double(steps) / stepsPerSecond; }

// An attack and the time that a person has and needs to avoid it.
struct MeasuredAttack {
    AttackHit Hit;
    int AvailableSteps = 0;  // from the first sign to the hit
    int NeededSteps = 0;     // to react and to walk out of the attack
    int GetMargin() const { return AvailableSteps - NeededSteps; }
};

// Whether the enemy bites the dummy from next to it. Players see such an enemy come, so they need no other sign.
bool IsBite(const AttackHit& hit, const EnemyEntity& enemy) {
    constexpr float maxRange = 2;
    constexpr int maxObjectSteps = 2;  // some bites also start a blast, which hits later
    const bool hasVisibleObject = hit.HitStep - hit.ObjectStep > maxObjectSteps;
    return hit.Attack == "Attack" && !hasVisibleObject && enemy.RangeAttack < maxRange;
}

// Simulates a fight against a dummy that stands still. Returns the first hit of the first two uses of each attack.
std::vector<AttackHit> SimulateHits(const SoloFightSettings& settings, int duration) {
    constexpr size_t maxUsesPerAttack = 2;
    const bool diesNextToDummy = settings.HealthShare <= 0;
    const int firstMeasuredStep = diesNextToDummy ? settings.DeathStep : 0;
    std::vector<AttackHit> hits;
    std::map<std::string, std::set<int>> usesByAttack;  // a use is the enemy's attack count at that time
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

// Most attacks need less than `usualSteps` to escape, so this much faster search is nearly always enough.
MeasuredAttack MeasureAttack(const AttackHit& hit, const SoloFightSettings& settings) {
    constexpr int reactionSteps = stepsPerSecond / 4, usualSteps = stepsPerSecond * 3 / 4;
    const int availableSteps = hit.HitStep - hit.GetFirstSignStep();
    const int stepsAfterReaction = availableSteps - reactionSteps;
    const int maxSteps = std::max(stepsPerSecond * 3 / 2, stepsAfterReaction);
    std::optional<int> escapeSteps = FindStepsNeededToEscape(hit, settings, std::min(stepsAfterReaction, usualSteps));
    if (!escapeSteps) escapeSteps = FindStepsNeededToEscape(hit, settings, maxSteps);
    return {.Hit = hit,
            .AvailableSteps = availableSteps,
            .NeededSteps = reactionSteps + escapeSteps.value_or(maxSteps + 1)};
}

// The attack with the smallest margin for each name of an attack.
using AttacksByName = std::map<std::string, MeasuredAttack>;

void MeasureAttacks(const SoloFightSettings& settings, int duration, AttacksByName& attacks) {
    const std::vector<AttackHit> hits = ComputeInFork([&] { return SimulateHits(settings, duration); });
    for (const AttackHit& hit : hits) {
        if (IsBite(hit, Base::Enemy[settings.EnemyId])) continue;
        const MeasuredAttack measured = MeasureAttack(hit, settings);
        const auto [attack, isNew] = attacks.try_emplace(hit.Attack, measured);
        if (!isNew && measured.GetMargin() < attack->second.GetMargin()) attack->second = measured;
    }
}

// Measures the attacks of an enemy from two distances, and those of a wounded boss or a dying enemy.
AttacksByName MeasureAttacksOf(const EnemyEntity& enemy) {
    const bool isBoss = enemy.Rarity == MonsterRarity::Boss;
    const int duration = (isBoss ? 30 : 16) * stepsPerSecond;  // long enough for all skills
    constexpr int deathDuration = SoloFightSettings::DeathStep + 4 * stepsPerSecond;
    AttacksByName attacks;
    MeasureAttacks({.EnemyId = enemy.Id, .Distance = 5}, duration, attacks);
    MeasureAttacks({.EnemyId = enemy.Id, .Distance = 2.5f}, duration, attacks);
    if (isBoss) MeasureAttacks({.EnemyId = enemy.Id, .Distance = 3, .HealthShare = .4f}, duration, attacks);
    else MeasureAttacks({.EnemyId = enemy.Id, .Distance = 2, .HealthShare = 0}, deathDuration, attacks);
    return attacks;
}

std::vector<int> ReadEnemyIds(ScriptWords& words) {
    std::vector<int> ids;
    while (words.HasMoreWords()) ids.push_back(int(words.ReadNextNumber()));
    if (ids.empty())
        for (const EnemyEntity& enemy : Base::Enemy) ids.push_back(enemy.Id);
    return ids;
}

void CheckEveryAttack(ScriptWords& words) {
    std::string errors;
    for (int id : ReadEnemyIds(words)) {
        for (const auto& [name, attack] : MeasureAttacksOf(Base::Enemy[id])) {
            const std::string line = fmt::format(
                "{:3} {:22} {:18} {:14} sign {:4.2f} s before the hit, needed {:4.2f} s", id, attack.Hit.EnemyName,
                name, attack.Hit.Object, ToSeconds(attack.AvailableSteps), ToSeconds(attack.NeededSteps));
            fmt::print("{}\n", line);
            std::fflush(stdout);
            if (attack.GetMargin() < 0) errors += "\n" + line;
        }
    }
    if (!errors.empty()) throw ScriptError{"nobody can avoid these attacks:" + errors};
}
const ScriptCommand everyAttack("every attack [ID...]",
                                "prints how long before a hit the attacks of all or some enemies can be seen, and "
                                "checks that a person can avoid them",
                                CheckEveryAttack);
}  // namespace
