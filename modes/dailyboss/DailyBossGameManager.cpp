// The rules of the boss hunt. The player fights one random boss after the other until all rounds are won, the time
// is over or the hero dies. PlayBattle() shows the whole course. The screens in the folder `screens` react to the
// events that this file posts.
#include "modes/dailyboss/DailyBossGameManager.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "framework/Draws.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/Tuning.h"
#include "save/events/DailyBoss.h"

COMPONENT(DailyBossGameManager, SideBattle);

namespace {
constexpr int FirstRound = 1;

// Returns the time limit of the whole hunt in seconds.
int GetTimeLimit() { return Base::DailyBossConfig[FirstRound].BattleTime; }

// Returns a random boss. The same boss can appear in several rounds.
DailyBossEnemyEntity PickRandomBoss() { return MathExtension::Random(Base::DailyBossEnemy); }
}  // namespace

DailyBossGameManager* DailyBossGameManager::S() {
    return dynamic_cast<DailyBossGameManager*>(SideBattle::GetCurrent());
}

int DailyBossGameManager::GetRoundCount() { return int(Base::DailyBossConfig.size()); }

void DailyBossGameManager::OnWake() {
    InitBattle(GameMode::DailyBoss, Base::AbilityDailyBoss);
    OffersAbilitiesOfUltimates = false;
    ShowsLearntAbilities = true;
    GetClock().OnTick.Connect(*this, &DailyBossGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &DailyBossGameManager::OnTimeUp);
    Listen(On::DieEnemy, &DailyBossGameManager::OnEnemyDied);
    Listen(On::DieHero, &DailyBossGameManager::OnHeroDied);
}

void DailyBossGameManager::ApplyNuclearExplosion(DamageData damage) {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) enemy->Hit(damage);
}

Routine DailyBossGameManager::PlayBattle() {
    constexpr float pauseBetweenRounds = 3, pauseAfterLastRound = 1;  // seconds
    SpawnPlayer(GetStartPosition(0));
    GetClock().SetSecondsLeft(GetTimeLimit());
    MissionManager::AddPlayDailyBossMission();
    On::RunGame.Post();
    co_await PlayCurrentRound();
    while (currentRound < GetRoundCount()) {
        co_await KeepPlayerImmune(pauseBetweenRounds);
        PrepareNextRound();
        co_await PlayCurrentRound();
    }
    co_await KeepPlayerImmune(pauseAfterLastRound);
    EndBattle(HuntEnd::AllBeaten);
}

void DailyBossGameManager::PrepareNextRound() {
    currentRound++;
    On::DailyBossEnterNewRoundBattle.Post();
}

Routine DailyBossGameManager::PlayCurrentRound() {
    const bool isFirstRound = currentRound == FirstRound;
    co_await OfferAbilitiesForRound(GetRoundConfig().Abilities);
    SpawnBoss(GetRoundConfig());
    if (isFirstRound) co_await PlayBossIntro();
    else ShowBossWarning();
    On::DailyBossStartBattle.Post();
    On::DailyBossShowTextRound.Post(currentRound);
    if (isFirstRound) GetClock().Start(GetTimeLimit());  // does not run during the introduction of the first boss
    co_await Until([this] { return !FindLivingBoss(); });
}

Routine DailyBossGameManager::OfferAbilitiesForRound(int abilityCount) {
    On::DailyBossShowAbilityBattle.Post(abilityCount);
    co_await OfferAbilityCards(abilityCount);
    On::DailyBossEndChooseAbilityBattle.Post();
}

// Waits for `duration` seconds. Meanwhile, attacks that a dead boss has left behind cannot hurt the player.
Routine DailyBossGameManager::KeepPlayerImmune(float duration) {
    const ScopedHold immunity = GetPlayer()->Immune.SetTemporarily();
    co_await Seconds(duration);
}

void DailyBossGameManager::SpawnBoss(const DailyBossConfigEntity& roundConfig) {
    const DailyBossEnemyEntity bossType = PickRandomBoss();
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
    const auto distance = Tuning().RadiusSpawnSkill2EnemyWerewolfBoss;  // shared with a boss that summons wolves
    const Point position = GetFreePositionAround(Owner().WorldPosition(), distance);
    Enemy& elite = *Factory::GetCurrent()->SpawnEnemy(enemyId, position);
    elite.MaxHp = health;
    elite.SetHp(health);
    elite.Dmg.Base = damage;
}

// If the boss has died, counts the kill and removes all other enemies.
void DailyBossGameManager::OnEnemyDied(const EnemyDieData& death) {
    const bool isBoss = death.Victim == boss.Get();
    if (IsOver() || !isBoss) return;
    bossBattleData.ListBossKilled.push_back(death.Id);
    const bool areBossesLeft = bossBattleData.BossKilled() < GetRoundCount();
    CanPause = areBossesLeft;  // the player cannot leave after the last boss, because the hunt is already won
    On::DailyBossUpdateBossHUD.Post();
    Factory::GetCurrent()->Clear();
}

void DailyBossGameManager::EndBattle(HuntEnd reason) {
    if (IsOver()) return;
    const bool areAllBossesDead = bossBattleData.BossKilled() == GetRoundCount();
    bossBattleData.EndReason = areAllBossesDead ? HuntEnd::AllBeaten : reason;
    StopFight();
    StopGameTimeAtBattleEnd();
    // Saves the result before the end screen appears, so that nothing is lost if the game closes.
    SaveKillCount();
    GrantRewards();
    On::DailyBossEndGame.Post();
}

void DailyBossGameManager::SaveKillCount() {
    const int killCount = bossBattleData.BossKilled();
    bossBattleData.PreviousKillCount = Save::DailyBoss.NumberBossKilled;
    Save::DailyBoss.AddBossKilled(killCount);
    Save::MarkRecordsChanged();
}

void DailyBossGameManager::GrantRewards() {
    const int killCount = bossBattleData.BossKilled();
    const int maxRewardedKillCount = int(Base::DailyBossBattleReward.size()) - 1;
    const int rewardedKillCount = std::min(killCount, maxRewardedKillCount);
    const std::vector<LootData>& tableRewards = Base::DailyBossBattleReward[rewardedKillCount].Reward;
    const std::vector<LootData> mergedRewards = Utils::MergeLootIntoOne(tableRewards);
    bossBattleData.Rewards = mergedRewards;
    Utils::Loot(mergedRewards);
}
