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

COMPONENT(DailyBossGameManager, SideBattle)

namespace {
constexpr float pauseBetweenRounds = 3, pauseAfterLastRound = 1;  // seconds

int BattleTime() { return Base::DailyBossConfig[1].BattleTime; }

// Returns a random boss. The same boss can appear several times.
const DailyBossEnemyEntity& RandomDailyBoss() {
    std::vector<const DailyBossEnemyEntity*> rows;
    for (auto& row : Base::DailyBossEnemy) rows.push_back(&row);
    return *MathExtension::Random(rows);
}
}  // namespace

DailyBossGameManager* DailyBossGameManager::S() {
    return dynamic_cast<DailyBossGameManager*>(SideBattle::GetCurrent());
}

int DailyBossGameManager::GetRoundCount() { return int(Base::DailyBossConfig.size()); }

void DailyBossGameManager::OnWake() {
    Init(GameMode::DailyBoss, Base::AbilityDailyBoss);
    OffersMergedAbilitiesAgain = false;
    ShowsNames = ShowsLearntAbilities = true;
    GetClock().OnTick.Connect(*this, &DailyBossGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &DailyBossGameManager::OnTimeUp);
    Listen(On::DieEnemy, &DailyBossGameManager::OnEnemyDied);
    Listen(On::DieHero, &DailyBossGameManager::OnHeroDied);
}

void DailyBossGameManager::ApplyNuclearExplosion(DamageData damage) {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) enemy->Hit(damage);
}

Routine DailyBossGameManager::PlayBattle() {
    SpawnPlayer(GetStartPosition(0));
    AddBonusAbilityLevels();
    GetClock().SetSecondsLeft(BattleTime());
    MissionManager::AddPlayDailyBossMission();
    On::RunGame.Post();
    co_await PlayRound(Base::DailyBossConfig[currentRound]);
    while (currentRound < GetRoundCount()) {
        co_await MakePlayerImmune(pauseBetweenRounds);
        currentRound++;
        On::DailyBossEnterNewRoundBattle.Post();
        co_await PlayRound(Base::DailyBossConfig[currentRound]);
    }
    co_await MakePlayerImmune(pauseAfterLastRound);
    EndHunt(HuntEnd::AllBeaten);
}

// Offers abilities, then spawns a boss and waits until it is dead.
Routine DailyBossGameManager::PlayRound(DailyBossConfigEntity round) {
    bool isFirst = round.Time == 1;
    On::DailyBossShowAbilityBattle.Post(round.Abilities);
    co_await OfferAbilityCards(round.Abilities);
    On::DailyBossEndChooseAbilityBattle.Post();

    SpawnBoss(round);
    if (isFirst) co_await PlayBossIntro();
    else On::WarningEnemy.Post(&boss->Owner());

    On::DailyBossStartBattle.Post();
    On::DailyBossShowTextRound.Post(currentRound);
    if (isFirst) GetClock().Start(BattleTime());
    co_await Until([this] { return !FindLivingBoss(); });
}

// Makes the player immune for `duration` seconds, which also blocks attacks that a dead boss has left behind.
Routine DailyBossGameManager::MakePlayerImmune(float duration) {
    Hold immunity = Player::S()->Immune.SetTemporarily();
    co_await Seconds(duration);
}

void DailyBossGameManager::SpawnBoss(const DailyBossConfigEntity& round) {
    const DailyBossEnemyEntity& bossRow = RandomDailyBoss();
    boss = Factory::GetCurrent()->SpawnEnemy(bossRow.Id, Owner().WorldPosition(), round.HpMul, round.DmgMul);
    float eliteStrength = Tuning().DailyBoss_RatioDmgHpOfEliteBoss / 100;  // as a share of the boss's strength
    for (int i = 0; i < round.Elite; i++)
        Run(SpawnEliteAfterDelay(bossRow.Elite, boss->MaxHp * eliteStrength, boss->Dmg * eliteStrength));
    On::DailyBossNewBossSpawn.Post();
}

Routine DailyBossGameManager::PlayBossIntro() {
    On::SpawnBoss.Post(*boss);
    co_await Until([this] { return !FindLivingBoss() || boss->IsFighting(); });
}

// Spawns an elite enemy after a delay. If the boss is dead by then, waits for the next boss.
Routine DailyBossGameManager::SpawnEliteAfterDelay(int enemyId, float hp, float damage) {
    Vec delay = Tuning().DailyBoss_TimeDelaySpawnElite;
    co_await Seconds(MathExtension::Random(delay.X, delay.Y));
    co_await Until([this] { return FindLivingBoss() || IsOver(); });
    if (IsOver()) co_return;
    Point position = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusSpawnSkill2EnemyWerewolfBoss);
    Enemy& elite = *Factory::GetCurrent()->SpawnEnemy(enemyId, position);
    elite.MaxHp = hp;
    elite.SetHp(hp);
    elite.Dmg.Base = damage;
}

// If the boss has died, counts the kill and removes all other enemies.
void DailyBossGameManager::OnEnemyDied(const EnemyDieData& death) {
    if (IsOver() || death.Victim != boss.Get()) return;
    bossBattleData.ListBossKilled.push_back(death.Id);
    // Prevents the player from leaving after the last boss, because the hunt is already won.
    CanPause = bossBattleData.BossKilled() < GetRoundCount();
    On::DailyBossUpdateBossHUD.Post();
    Factory::GetCurrent()->Clear();
}

void DailyBossGameManager::EndHunt(HuntEnd reason) {
    bool isWon = bossBattleData.BossKilled() == GetRoundCount();
    if (!TryEndBattle()) return;
    PausePermanently();
    bossBattleData.EndReason = isWon ? HuntEnd::AllBeaten : reason;
    GrantRewards();
    On::DailyBossEndGame.Post();
}

// Grants the rewards before the end screen appears, so that they are not lost if the game closes.
void DailyBossGameManager::GrantRewards() {
    int killed = bossBattleData.BossKilled();
    bossBattleData.PreviousKillCount = Save::DailyBoss.NumberBossKilled;
    Save::DailyBoss.AddBossKilled(killed);
    Save::MarkRecordsChanged();

    int row = std::min(killed, int(Base::DailyBossBattleReward.size()) - 1);
    bossBattleData.Rewards = Utils::MergeLootIntoOne(Base::DailyBossBattleReward[row].Reward);
    Utils::Loot(bossBattleData.Rewards, "");
}
