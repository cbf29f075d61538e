#pragma once
#include "battle/enemies/Enemy.h"
#include "content/bosses/DailyBoss.h"
#include "modes/dailyboss/DailyBossBattleData.h"
#include "modes/shared/SideBattle.h"

// The boss hunt. In each round, the player picks abilities and fights a random boss, which is stronger than the
// previous one. The time limit applies to the whole hunt. The clock stops while the player picks abilities.
class DailyBossGameManager : public SideBattle {
public:
    // Returns nullptr outside of this battle.
    static DailyBossGameManager* GetCurrent();
    static DailyBossGameManager* S() { return GetCurrent(); }

    // Returns the number of rounds in a complete hunt.
    static int GetRoundCount();
    // Returns the current round, counted from 1.
    int CurrentRound() const { return currentRound; }
    // Returns the boss of the current round, or nullptr if it has not spawned yet or is dead.
    Enemy* FindLivingBoss() const { return boss && !boss->IsDead() ? boss.Get() : nullptr; }
    // Returns the current state of the hunt.
    const DailyBossBattleData& BossBattleData() const { return bossBattleData; }

    // Damages all enemies, including bosses.
    void ApplyNuclearExplosion(DamageData damage) override;

private:
    void OnWake() override;
    Routine PlayBattle() override;
    // Offers abilities, then spawns a boss and waits until the boss is dead.
    Routine PlayCurrentRound();
    const DailyBossConfigEntity& GetRoundConfig() const { return Base::DailyBossConfig[currentRound]; }
    Routine OfferAbilitiesForRound(int abilityCount);
    void PrepareNextRound();
    Routine KeepPlayerImmune(float duration);
    void SpawnBoss(const DailyBossConfigEntity& roundConfig);
    Routine PlayBossIntro();
    void ShowBossWarning();
    Routine SpawnEliteAfterRandomDelay(int enemyId, float health, float damage);
    void SpawnElite(int enemyId, float health, float damage);

    void OnClockTick(int secondsLeft) { On::DailyBossUpdateTimer.Post(secondsLeft); }
    void OnEnemyDied(const EnemyDieData& death);
    void OnHeroDied() { EndBattle(HuntEnd::Fallen); }
    void OnTimeUp() { EndBattle(HuntEnd::TimeUp); }
    void EndBattle(HuntEnd reason);
    void SaveKillCount();
    void GrantRewards();

    int currentRound = 1;
    Ref<Enemy> boss;
    DailyBossBattleData bossBattleData;
};
