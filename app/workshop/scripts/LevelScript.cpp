// Script commands that end a level or zone in the regular way, by its last kill or its timer.
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "save/run/Level.h"

namespace {
void LeaveKills(ScriptWords& words) {
    Live::Level.Kill = ZoneLevels::S()->GetLevel().Mission.Kills - int(words.ReadNumber());
}
const ScriptCommand wanted("wanted NUMBER", "sets the number of kills that the level still needs", LeaveKills);

// Whether the level can end only after this enemy's death.
bool IsInTheWay(const Enemy& enemy, const MissionEntity& mission) {
    if (mission.Type == MissionType::KillBoss) return enemy.Entity->Id == mission.Boss;
    return mission.Type == MissionType::Kill || enemy.Entity->Rarity == MonsterRarity::Elite;
}

// Kills the enemies that the level's mission requires. The kills are credited to nobody, so the hero gains no
// experience and no level-up interrupts.
void FinishLevel() {
    Ref<ZoneLevels> zone = ZoneLevels::S();
    if (!zone) throw ScriptError{"no level is played"};
    const MissionEntity& mission = zone->GetLevel().Mission;
    Live::Level.Kill = std::max(Live::Level.Kill, mission.Kills - 1);
    zone->Get<WaveSpawner>()->ElapsedSeconds = mission.Seconds;
    constexpr int patience = 600;  // tenths of a second until the last enemies have spawned
    for (int i = 0; i < patience && !zone->IsMissionDone(); i++) {
        if (Player::S()->IsDead()) throw ScriptError{"the hero has fallen"};
        for (Enemy* enemy : Factory::S()->GetLivingEnemies())
            if (!zone->IsMissionDone() && enemy->IsFighting() && IsInTheWay(*enemy, mission)) enemy->Die(nullptr);
        Script::RunFor(.1);
        if (!zone) throw ScriptError{"the run has ended"};
    }
}
const ScriptCommand finish("finish", "ends the level as its last kill or its timer would",
                           [](ScriptWords&) { FinishLevel(); });

const ScriptCommand win("win", "wins the run at once", [](ScriptWords&) {
    auto* run = dynamic_cast<MainGameManager*>(&BattleRules::S());
    if (!run) throw ScriptError{"nobody plays the campaign"};
    run->WinRun();
});

void FinishZone(ScriptWords&) {
    constexpr int patience = 1200;  // tenths of a second between two levels
    for (auto wins = On::ShowWinGame.Posts; On::ShowWinGame.Posts == wins;) {
        FinishLevel();
        auto levels = On::RunGame.Posts;
        auto goesOn = [&] { return On::RunGame.Posts > levels || On::ShowWinGame.Posts > wins; };
        for (int i = 0; i < patience && !goesOn(); i++) Script::RunFor(.1);
        if (!goesOn()) throw ScriptError{"the run does not go on"};
    }
}
const ScriptCommand finishZone("finish zone", "ends all remaining levels of the zone; needs the autopilot", FinishZone);
}  // namespace
