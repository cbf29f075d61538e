// Script commands that end a level or zone as in a real battle, by its last kill or its timer.
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "save/run/Level.h"

namespace {
void SetRemainingKills(ScriptWords& words) {
    Live::Level.Kill = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Kills - int(words.ReadNumber());
}
const ScriptCommand wanted("wanted NUMBER", "sets the number of kills that the level still needs", SetRemainingKills);

// Whether the level's mission requires the death of this enemy.
bool IsRequiredForMission(const Enemy& enemy, const MissionEntity& mission) {
    if (mission.Type == MissionType::KillBoss) return enemy.Entity->Id == mission.Boss;
    return mission.Type == MissionType::Kill || enemy.Entity->Rarity == MonsterRarity::Elite;
}

// Kills the enemies that the level's mission requires. The hero gets no experience for these kills, so no level-up
// interrupts the command.
void FinishLevel() {
    Ref<ZoneLevels> zone = ZoneLevels::GetCurrent();
    if (!zone) throw ScriptError{"there is no level"};
    const MissionEntity& mission = zone->GetCurrentLevel().Mission;
    Live::Level.Kill = std::max(Live::Level.Kill, mission.Kills - 1);
    zone->GetComponent<WaveSpawner>()->ElapsedSeconds = mission.Seconds;
    constexpr int maxWait = 600;  // timeout for the last enemies to spawn, in tenths of a second
    for (int i = 0; i < maxWait && !zone->IsMissionComplete(); i++) {
        if (Player::S()->IsDead()) throw ScriptError{"the hero is dead"};
        for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
            if (!zone->IsMissionComplete() && enemy->IsFighting() && IsRequiredForMission(*enemy, mission))
                enemy->Die(nullptr);
        Script::SimulateGame(.1);
        if (!zone) throw ScriptError{"the run has ended"};
    }
}
const ScriptCommand finish("finish", "ends the level as its last kill or its timer would",
                           [](ScriptWords&) { FinishLevel(); });

const ScriptCommand win("win", "wins the run at once", [](ScriptWords&) {
    auto* run = dynamic_cast<MainGameManager*>(&BattleRules::GetCurrent());
    if (!run) throw ScriptError{"there is no campaign battle"};
    run->WinRun();
});

void FinishZone(ScriptWords&) {
    constexpr int maxWait = 1200;  // timeout for the next level to start, in tenths of a second
    const auto winsBefore = On::ShowWinGame.PostCount;
    while (On::ShowWinGame.PostCount == winsBefore) {
        FinishLevel();
        auto levelsBefore = On::RunGame.PostCount;
        auto hasNextLevel = [&] {
            return On::RunGame.PostCount > levelsBefore || On::ShowWinGame.PostCount > winsBefore;
        };
        for (int i = 0; i < maxWait && !hasNextLevel(); i++) Script::SimulateGame(.1);
        if (!hasNextLevel()) throw ScriptError{"the next level does not start"};
    }
}
const ScriptCommand finishZone("finish zone", "ends all remaining levels of the zone; needs the autopilot", FinishZone);
}  // namespace
