// Script commands that end a level or zone as in a real battle, by its last kill or its timer.
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "save/run/Level.h"

namespace {
constexpr double CheckInterval = .1;  // seconds between two checks of the battle

void SetRemainingKills(ScriptWords& words) {
    const int remainingKills = int(words.ReadNextNumber());
    Live::Level.Kill = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Kills - remainingKills;
}
const ScriptCommand wanted("wanted NUMBER", "sets the number of kills that the level still needs", SetRemainingKills);

// Whether the level's mission requires the death of this enemy.
bool IsRequiredForMission(const Enemy& enemy, const MissionEntity& mission) {
    if (mission.Type == MissionType::KillBoss) return enemy.Entity->Id == mission.Boss;
    return mission.Type == MissionType::Kill || enemy.Entity->Rarity == MonsterRarity::Elite;
}

// Kills living enemies until the mission is complete. The hero gets no experience for these kills, so no level-up
// interrupts the command.
void KillRequiredEnemies(const ZoneLevels& zone, const MissionEntity& mission) {
    Human* const noKiller = nullptr;
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) {
        const bool isRequired = enemy->IsFighting() && IsRequiredForMission(*enemy, mission);
        if (isRequired && !zone.IsMissionComplete()) enemy->Die(noKiller);
    }
}

// Changes the number of kills and the time, so that the mission needs only one more kill or the end of its timer.
void SkipToLastKill(const MissionEntity& mission) {
    const int killsBeforeLastOne = mission.Kills - 1;
    Live::Level.Kill = std::max(Live::Level.Kill, killsBeforeLastOne);
    Live::Level.CurrentSecond = std::max(Live::Level.CurrentSecond, mission.Seconds);
}

// Simulates the game until the next check. Throws a ScriptError if the battle is destroyed in this time.
void ContinueBattle(const Ref<ZoneLevels>& zone) {
    Script::SimulateGame(CheckInterval);
    const bool isBattleDestroyed = !zone;
    if (isBattleDestroyed) throw ScriptError{"the run has ended"};
}

// Kills the required enemies as soon as they appear, until the mission is complete or a minute has passed. After a
// minute without success, the script notices that the next level does not start.
void KillRequiredEnemiesForMinute(const Ref<ZoneLevels>& zone, const MissionEntity& mission) {
    constexpr double minute = 60;
    for (double time = 0; time < minute && !zone->IsMissionComplete(); time += CheckInterval) {
        if (GetPlayer()->IsDead()) throw ScriptError{"the hero is dead"};
        KillRequiredEnemies(*zone, mission);
        ContinueBattle(zone);
    }
}

void FinishLevel() {
    const Ref<ZoneLevels> zone = ZoneLevels::GetCurrent();
    if (!zone) throw ScriptError{"there is no level"};
    const MissionEntity& mission = zone->GetCurrentLevel().Mission;
    SkipToLastKill(mission);
    KillRequiredEnemiesForMinute(zone, mission);
}
const ScriptCommand finish("finish", "ends the level as its last kill or its timer would",
                           [](ScriptWords&) { FinishLevel(); });

void WinRun(ScriptWords&) {
    auto* campaignBattle = dynamic_cast<MainGameManager*>(&BattleRules::GetCurrent());
    if (!campaignBattle) throw ScriptError{"there is no campaign battle"};
    campaignBattle->WinRun();
}
const ScriptCommand win("win", "wins the run at once", WinRun);

void WaitForNextLevel(const std::function<bool()>& hasNextLevel) {
    constexpr double maxSeconds = 120;
    for (double time = 0; time < maxSeconds && !hasNextLevel(); time += CheckInterval)
        Script::SimulateGame(CheckInterval);
    if (!hasNextLevel()) throw ScriptError{"the next level does not start"};
}

void FinishZone(ScriptWords&) {
    const long winsBefore = On::ShowWinGame.PostCount;
    auto hasWon = [&] { return On::ShowWinGame.PostCount > winsBefore; };
    while (!hasWon()) {
        FinishLevel();
        const long levelsBefore = On::RunGame.PostCount;
        WaitForNextLevel([&] { return hasWon() || On::RunGame.PostCount > levelsBefore; });
    }
}
const ScriptCommand finishZone("finish zone", "ends all remaining levels of the zone; needs the autopilot", FinishZone);
}  // namespace
