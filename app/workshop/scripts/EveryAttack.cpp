// Adds the script command `every attack`, which checks that a person can avoid the attacks of enemies.
// Each enemy fights alone against a training dummy that stands still. After a hit, the command repeats the same fight
// in forked processes, where the dummy walks away at different moments and in all directions. This finds the last
// moment at which walking still helps, for attacks of any kind and shape. A person sees the first sign of the attack,
// needs some time to react, and has to start before this moment.
#include <fmt/format.h>

#include "app/workshop/scripts/SoloFight.h"
#include "content/battle/Enemy.h"
#include "engine/base/Time.h"
#include "engine/script/Copy.h"
#include "engine/script/Script.h"

namespace {
constexpr int stepsPerSecond = int(Time::StepsPerSecond);
constexpr int reactionSteps = stepsPerSecond / 4;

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

std::vector<AttackHit> FindHits(const SoloFightSettings& settings, int duration) {
    const std::string json = Script::RunInFork([&] { return ToJson(MakeValue(SimulateHits(settings, duration))); });
    std::vector<AttackHit> hits;
    std::string error;
    ReadValue(ParseJson(json, error), hits);
    if (!error.empty()) throw ScriptError{"the fight has returned invalid data: " + error};
    return hits;
}

// Whether no attack hits the dummy until `endStep` if it walks in this direction from now on.
bool IsSafeDirection(SoloFight& fight, Direction direction, int endStep) {
    const std::string result = Script::RunInFork([&] {
        fight.Dummy.WalkDirection = direction;
        bool isHit = false;
        while (fight.GetStep() < endStep && !isHit) isHit = fight.SimulateStep();
        return std::string(isHit ? "hit" : "safe");
    });
    return result == "safe";
}

// Whether the dummy avoids the hit if it starts to walk now.
bool CanEscapeNow(SoloFight& fight, int hitStep) {
    constexpr int angles[] = {90, -90, 180, 0, 135, -135, 45, -45};  // degrees; most attacks come from the right
    constexpr int marginAfterHit = 6;                                // steps
    return std::ranges::any_of(angles, [&](int angle) {
        return IsSafeDirection(fight, Direction::FromDegrees(float(angle)), hitStep + marginAfterHit);
    });
}

// Returns the time between the last possible start of an escape and the hit. Only checks starts within `maxDuration`
// steps before the hit. Returns nullopt if none of them helps.
std::optional<int> FindEscapeDuration(const AttackHit& hit, const SoloFightSettings& settings, int maxDuration) {
    const std::string result = Script::RunInFork([&] {
        SoloFight fight(settings);
        while (fight.GetStep() < hit.HitStep - maxDuration) fight.SimulateStep();
        std::string duration;
        while (fight.GetStep() < hit.HitStep) {
            const bool canEscape = CanEscapeNow(fight, hit.HitStep);
            const bool isTooLate = !canEscape && !duration.empty();
            if (isTooLate) break;
            if (canEscape) duration = std::to_string(hit.HitStep - fight.GetStep());
            fight.SimulateStep();
        }
        return duration;
    });
    return result.empty() ? std::nullopt : std::optional(std::stoi(result));
}

// First only checks escapes that a person has time for, and short ones. This is much faster, and nearly always enough.
MeasuredAttack MeasureAttack(const AttackHit& hit, const SoloFightSettings& settings) {
    constexpr int usualMaxDuration = stepsPerSecond * 3 / 4, maxDuration = stepsPerSecond * 3 / 2;
    const int availableSteps = hit.HitStep - hit.GetFirstSignStep();
    const int durationAfterReaction = availableSteps - reactionSteps;
    std::optional<int> duration = FindEscapeDuration(hit, settings, std::min(durationAfterReaction, usualMaxDuration));
    if (!duration) duration = FindEscapeDuration(hit, settings, maxDuration);
    return {
        .Hit = hit, .AvailableSteps = availableSteps, .NeededSteps = reactionSteps + duration.value_or(maxDuration)};
}

// The attack with the smallest margin for each name of an attack.
using AttacksByName = std::map<std::string, MeasuredAttack>;

void MeasureAttacks(const SoloFightSettings& settings, int duration, AttacksByName& attacks) {
    for (const AttackHit& hit : FindHits(settings, duration)) {
        if (IsBite(hit, Base::Enemy[settings.EnemyId])) continue;
        const MeasuredAttack measured = MeasureAttack(hit, settings);
        const auto [attack, isNew] = attacks.try_emplace(hit.Attack, measured);
        if (!isNew && measured.GetMargin() < attack->second.GetMargin()) attack->second = measured;
    }
}

// Measures the attacks of an enemy from far and near, and those of a wounded boss or a dying enemy.
AttacksByName MeasureAttacksOf(const EnemyEntity& enemy) {
    constexpr float far = 5, near = 2.5f, boss = 3, beside = 2;
    const bool isBoss = enemy.Rarity == MonsterRarity::Boss;
    const int duration = (isBoss ? 30 : 16) * stepsPerSecond;  // long enough for all skills
    constexpr int deathDuration = SoloFightSettings::DeathStep + 4 * stepsPerSecond;
    AttacksByName attacks;
    for (float distance : {far, near}) MeasureAttacks({.EnemyId = enemy.Id, .Distance = distance}, duration, attacks);
    if (isBoss) MeasureAttacks({.EnemyId = enemy.Id, .Distance = boss, .HealthShare = .4f}, duration, attacks);
    else MeasureAttacks({.EnemyId = enemy.Id, .Distance = beside, .HealthShare = 0}, deathDuration, attacks);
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
