/*
 * Runs two row-by-row checks on the loaded boss tables and passes each result to Fit, which
 * records only the failures.
 */
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/check/Fit.h"

void FitBosses(Fit& fit) {
    for (auto& boss : Base::DailyBossEnemy)
        fit.Need(boss.Id != boss.Elite, "DailyBossEnemy", std::to_string(boss.Id) + " cannot be its own companion");

    // The enum's number must equal the row's Id.
    for (auto& mission : Base::TitanMission)
        fit.Need(mission.Id == int(mission.Type), "TitanMission",
                 NameOf(mission.Type) + " is counted under the Id " + std::to_string(int(mission.Type)));
}
