// Script commands that end levels:
//
//     wanted 3      lets the level end after three more kills
//     finish        kills the remaining enemies of the level, so that it ends as in a real battle
//     finish zone   does the same for all remaining levels of the zone
//     win           skips the remaining levels and shows the victory
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "save/run/Level.h"

namespace {
constexpr double CheckInterval = .1;  // seconds between two checks of the battle

// Throws a ScriptError outside of the campaign.
ZoneLevels& GetZone() {
    if (ZoneLevels* zone = ZoneLevels::GetCurrent()) return *zone;
    throw ScriptError{"there is no level"};
}

void SetRemainingKills(ScriptWords& words) {
    const int remainingKills = int(words.ReadNextNumber());
    Live::Level.Kill = GetZone().GetCurrentLevel().Mission.Kills - remainingKills;
}
const ScriptCommand wanted("wanted NUMBER", "sets the number of kills that the level still needs", SetRemainingKills);

// Whether the level's mission requires the death of this enemy.
bool IsRequiredForMission(const Enemy& enemy, const MissionEntity& mission) {
    if (mission.Type == MissionType::Kill) return true;
    if (mission.Type == MissionType::KillBoss) return enemy.Entity->Id == mission.Boss;
    return enemy.Entity->Rarity == MonsterRarity::Elite;  // a level with a timer waits until no elite is alive
}

// Kills living enemies until the mission is complete. The hero gets no experience for these kills, so no level-up
// interrupts the command.
void KillRequiredEnemies(const ZoneLevels& zone, const MissionEntity& mission) {
    Human* const noKiller = nullptr;
    // GetLivingEnemies() returns a new list, so enemies can die during the loop.
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) {
        const bool isRequired = enemy->IsFighting() && IsRequiredForMission(*enemy, mission);
        if (isRequired && !zone.IsMissionComplete()) enemy->Die(noKiller);
    }
}

// Changes the number of kills and the time, so that the mission needs only one more kill or the end of its timer.
void SkipToEndOfMission(const MissionEntity& mission) {
    const int killsBeforeLastOne = mission.Kills - 1;
    Live::Level.Kill = std::max(Live::Level.Kill, killsBeforeLastOne);
    Live::Level.CurrentSecond = std::max(Live::Level.CurrentSecond, mission.Seconds);
}

// Brings the mission to its last kill, and then kills the required enemies as soon as they appear. Gives up after a
// minute, for example if the player has to choose a card first. The next kill in the battle then ends the level.
void TryFinishLevel() {
    constexpr double maxDuration = 60;
    const Ref<ZoneLevels> zone = &GetZone();  // becomes null if the run ends
    const MissionEntity& mission = zone->GetCurrentLevel().Mission;
    SkipToEndOfMission(mission);
    for (double time = 0; time < maxDuration && !zone->IsMissionComplete(); time += CheckInterval) {
        if (GetPlayer()->IsDead()) throw ScriptError{"the hero is dead"};
        KillRequiredEnemies(*zone, mission);
        Script::SimulateGame(CheckInterval);
        if (!zone) throw ScriptError{"the run has ended"};
    }
}
const ScriptCommand finish("finish", "ends the level as its last kill or its timer would",
                           [](ScriptWords&) { TryFinishLevel(); });

// Throws a ScriptError with this message if the condition is not met within two minutes.
void SimulateUntil(const std::function<bool()>& condition, const std::string& errorMessage) {
    constexpr double timeout = 120;
    for (double time = 0; !condition(); time += CheckInterval) {
        if (time >= timeout) throw ScriptError{errorMessage};
        Script::SimulateGame(CheckInterval);
    }
}

// The autopilot chooses the cards and rewards between the levels.
void FinishZone(ScriptWords&) {
    const long victoriesBefore = On::ShowWinGame.PostCount;
    auto isZoneWon = [&] { return On::ShowWinGame.PostCount > victoriesBefore; };
    while (!isZoneWon()) {
        const long levelsBefore = On::RunGame.PostCount;
        auto hasNextLevelStarted = [&] { return On::RunGame.PostCount > levelsBefore; };
        TryFinishLevel();
        SimulateUntil([&] { return hasNextLevelStarted() || isZoneWon(); }, "the next level does not start");
    }
}
const ScriptCommand finishZone("finish zone", "ends all remaining levels of the zone; needs the autopilot", FinishZone);

void WinRun(ScriptWords&) {
    auto* campaignBattle = dynamic_cast<MainGameManager*>(&BattleRules::GetCurrent());
    if (!campaignBattle) throw ScriptError{"there is no campaign battle"};
    campaignBattle->WinRun();
}
const ScriptCommand win("win", "wins the run at once", WinRun);
}  // namespace
