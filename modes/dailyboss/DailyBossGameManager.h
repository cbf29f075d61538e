#pragma once
#include "battle/enemies/Enemy.h"
#include "content/bosses/DailyBoss.h"
#include "modes/dailyboss/DailyBossBattleData.h"
#include "modes/shared/SideBattle.h"

// The boss hunt: round after round the player picks abilities and fights a boss who is drawn by chance, each stronger
// than the last and with more elites at his side. One clock runs for all of them; it stands while the player picks.
class DailyBossGameManager : public SideBattle {
public:
    // The one of this battle; nothing in others.
    static DailyBossGameManager* S();

    // How many a hunt has at most.
    static int GetRoundCount();
    // The round that is on or being picked for, from 1.
    int CurrentRound() const { return currentRound; }
    // The boss of this round; nothing before he has come and after he has fallen.
    Enemy* FindLivingBoss() const { return boss && !boss->IsDead() ? boss.Get() : nullptr; }
    // What has come of it so far.
    const DailyBossBattleData& BossBattleData() const { return bossBattleData; }

    // Spares nobody.
    void ApplyNuclearHit(DamageData damage) override;

private:
    void OnWake() override;
    Routine PlayBattle() override;
    Routine PlayRound(DailyBossConfigEntity round);
    Routine ProtectPlayer(float duration);
    void SpawnBoss(const DailyBossConfigEntity& round);
    Routine IntroduceBoss();
    Routine SpawnEliteLater(int enemyId, float hp, float dmg);

    void OnTick(int secondsLeft) { On::DailyBossUpdateTimer.Post(secondsLeft); }
    void OnDieEnemy(const EnemyDieData& death);
    void OnDieHero() { EndHunt(HuntEnd::Fallen); }
    void OnTimeOut() { EndHunt(HuntEnd::TimeUp); }
    void EndHunt(HuntEnd reason);
    void GrantRewards();

    int currentRound = 1;
    Ref<Enemy> boss;
    DailyBossBattleData bossBattleData;
};
