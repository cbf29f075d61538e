// Spawns the enemies of a round in the boss hunt: a boss, and elite enemies that support it. The health and the damage
// of the elites are a share of those of the boss.
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "framework/Draws.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

void DailyBossGameManager::SpawnBoss(const DailyBossConfigEntity& roundConfig) {
    // The same boss can appear in several rounds.
    const DailyBossEnemyEntity bossType = MathExtension::Random(Base::DailyBossEnemy);
    boss =
        Factory::GetCurrent()->SpawnEnemy(bossType.Id, Owner().WorldPosition(), roundConfig.HpMul, roundConfig.DmgMul);
    const float eliteStrength = Tuning().DailyBoss_RatioDmgHpOfEliteBoss / 100;  // as a fraction of the boss's strength
    const float eliteHealth = boss->MaxHp * eliteStrength;
    const float eliteDamage = boss->Dmg * eliteStrength;
    for (int i = 0; i < roundConfig.Elite; i++)
        Run(SpawnEliteAfterRandomDelay(bossType.Elite, eliteHealth, eliteDamage));
    On::DailyBossNewBossSpawn.Post();
}

Routine DailyBossGameManager::PlayBossIntro() {
    On::SpawnBoss.Post(*boss);
    co_await Until([this] { return !FindLivingBoss() || boss->IsFighting(); });
}

void DailyBossGameManager::ShowBossWarning() { On::WarningEnemy.Post(&boss->Owner()); }

// Spawns an elite enemy after a delay. If the boss is dead by then, waits for the next boss.
Routine DailyBossGameManager::SpawnEliteAfterRandomDelay(int enemyId, float health, float damage) {
    const float delay = MathExtension::Random(Tuning().DailyBoss_TimeDelaySpawnElite);
    co_await Seconds(delay);
    co_await Until([this] { return FindLivingBoss() || IsOver(); });
    if (!IsOver()) SpawnElite(enemyId, health, damage);
}

void DailyBossGameManager::SpawnElite(int enemyId, float health, float damage) {
    const auto distance = Tuning().RadiusSpawnSkill2EnemyWerewolfBoss;  // the same as for the wolves of the wolf boss
    const Point position = GetFreePositionAround(Owner().WorldPosition(), distance);
    Enemy& elite = *Factory::GetCurrent()->SpawnEnemy(enemyId, position);
    elite.MaxHp = health;
    elite.SetHp(health);
    elite.Dmg.Base = damage;
}
