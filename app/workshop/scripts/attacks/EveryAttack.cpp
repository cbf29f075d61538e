// Adds the script command `every attack`, which checks that a person can avoid the attacks of enemies. It prints a line
// for each attack, and fails if there is not enough time between the first sign of an attack and its hit.
#include <fmt/format.h>

#include "app/workshop/scripts/attacks/AttackMeasurement.h"
#include "content/battle/Enemy.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
// Reads the IDs of the enemies to check. Without any ID, returns those of all enemies.
std::vector<int> ReadEnemyIds(ScriptWords& words) {
    std::vector<int> ids;
    while (words.HasMoreWords()) ids.push_back(int(words.ReadNextNumber()));
    if (ids.empty())
        for (const EnemyEntity& enemy : Base::Enemy) ids.push_back(enemy.Id);
    return ids;
}

std::string Describe(int enemyId, const std::string& attackName, const MeasuredAttack& attack) {
    const double availableSeconds = double(attack.AvailableSteps) / Time::StepsPerSecond;
    const double neededSeconds = double(attack.NeededSteps) / Time::StepsPerSecond;
    return fmt::format("{:3} {:22} {:18} {:14} sign {:4.2f} s before the hit, needed {:4.2f} s", enemyId,
                       attack.Hit.EnemyName, attackName, attack.Hit.Object, availableSeconds, neededSeconds);
}

void CheckEveryAttack(ScriptWords& words) {
    std::string errors;
    for (int enemyId : ReadEnemyIds(words)) {
        for (const auto& [name, attack] : MeasureAttacks(Base::Enemy[enemyId])) {
            const std::string line = Describe(enemyId, name, attack);
            fmt::print("{}\n", line);
            std::fflush(stdout);  // the next enemy can take a minute
            if (!attack.IsAvoidable()) errors += "\n" + line;
        }
    }
    if (!errors.empty()) throw ScriptError{"nobody can avoid these attacks:" + errors};
}
const ScriptCommand everyAttack("every attack [ID...]",
                                "prints how long before a hit the attacks of all or some enemies can be seen, and "
                                "checks that a person can avoid them",
                                CheckEveryAttack);
}  // namespace
