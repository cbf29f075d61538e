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

DailyBossGameManager* DailyBossGameManager::S() { return dynamic_cast<DailyBossGameManager*>(SideBattle::S()); }

int DailyBossGameManager::GetRoundCount() { return int(Base::DailyBossConfig.size()); }

void DailyBossGameManager::OnWake() {
    Init(GameMode::DailyBoss, Base::AbilityDailyBoss);
    OffersMergedAgain = false;
    ShowsNames = ShowsLearntAbilities = true;
    GetClock().OnTick.Connect(*this, &DailyBossGameManager::OnTick);
    GetClock().OnEnd.Connect(*this, &DailyBossGameManager::OnTimeOut);
    Listen(On::DieEnemy, &DailyBossGameManager::OnDieEnemy);
    Listen(On::DieHero, &DailyBossGameManager::OnDieHero);
}

void DailyBossGameManager::ApplyNuclearHit(DamageData damage) {
    for (Enemy* enemy : Factory::S()->GetLivingEnemies()) enemy->Hit(damage);
}

Routine DailyBossGameManager::PlayBattle() {
    SpawnPlayer(GetStartPosition(0));
    AddHeadStart();
    GetClock().Set(BattleTime());
    MissionManager::AddPlayDailyBossMission();
    On::RunGame.Post();
    co_await PlayRound(Base::DailyBossConfig[currentRound]);
    while (currentRound < GetRoundCount()) {
        co_await ProtectPlayer(pauseBetweenRounds);
        currentRound++;
        On::DailyBossEnterNewRoundBattle.Post();
        co_await PlayRound(Base::DailyBossConfig[currentRound]);
    }
    co_await ProtectPlayer(pauseAfterLastRound);
    EndHunt(HuntEnd::AllBeaten);
}

// Offers abilities, then spawns a boss and waits until it is dead.
Routine DailyBossGameManager::PlayRound(DailyBossConfigEntity round) {
    bool isFirst = round.Time == 1;
    On::DailyBossShowAbilityBattle.Post(round.Abilities);
    co_await OfferCards(round.Abilities);
    On::DailyBossEndChooseAbilityBattle.Post();

    SpawnBoss(round);
    if (isFirst) co_await IntroduceBoss();
    else On::WarningEnemy.Post(&boss->Owner());

    On::DailyBossStartBattle.Post();
    On::DailyBossShowTextRound.Post(currentRound);
    if (isFirst) GetClock().Start(BattleTime());
    co_await Until([this] { return !FindLivingBoss(); });
}

// Makes the player immune for `duration` seconds, which also blocks attacks that a dead boss has left behind.
Routine DailyBossGameManager::ProtectPlayer(float duration) {
    Hold immunity = Player::S()->Immune.Acquire();
    co_await Seconds(duration);
}

void DailyBossGameManager::SpawnBoss(const DailyBossConfigEntity& round) {
    const DailyBossEnemyEntity& bossRow = RandomDailyBoss();
    boss = Factory::S()->SpawnEnemy(bossRow.Id, Owner().WorldPosition(), round.HpMul, round.DmgMul);
    float eliteStrength = Tuning().DailyBoss_RatioDmgHpOfEliteBoss / 100;  // as a share of the boss's strength
    for (int i = 0; i < round.Elite; i++)
        Run(SpawnEliteLater(bossRow.Elite, boss->MaxHp * eliteStrength, boss->Dmg * eliteStrength));
    On::DailyBossNewBossSpawn.Post();
}

Routine DailyBossGameManager::IntroduceBoss() {
    On::SpawnBoss.Post(*boss);
    co_await Until([this] { return !FindLivingBoss() || boss->IsFighting(); });
}

// Spawns an elite enemy after a delay. If the boss is dead by then, waits for the next boss.
Routine DailyBossGameManager::SpawnEliteLater(int enemyId, float hp, float dmg) {
    Vec delay = Tuning().DailyBoss_TimeDelaySpawnElite;
    co_await Seconds(MathExtension::Random(delay.X, delay.Y));
    co_await Until([this] { return FindLivingBoss() || IsOver(); });
    if (IsOver()) co_return;
    Point position = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusSpawnSkill2EnemyWerewolfBoss);
    Enemy& elite = *Factory::S()->SpawnEnemy(enemyId, position);
    elite.MaxHp = hp;
    elite.SetHp(hp);
    elite.Dmg.Base = dmg;
}

// If the boss has died, counts the kill and removes all other enemies.
void DailyBossGameManager::OnDieEnemy(const EnemyDieData& death) {
    if (IsOver() || death.Victim != boss.Get()) return;
    bossBattleData.ListBossKilled.push_back(death.Id);
    // Prevents the player from leaving after the last boss, because the hunt is already won.
    CanPause = bossBattleData.BossKilled() < GetRoundCount();
    On::DailyBossUpdateBossHUD.Post();
    Factory::S()->Clear();
}

void DailyBossGameManager::EndHunt(HuntEnd reason) {
    bool isWon = bossBattleData.BossKilled() == GetRoundCount();
    if (!TryEndBattle()) return;
    PauseForGood();
    bossBattleData.End = isWon ? HuntEnd::AllBeaten : reason;
    GrantRewards();
    On::DailyBossEndGame.Post();
}

// Grants the rewards before the end screen appears, so that they are not lost if the game closes.
void DailyBossGameManager::GrantRewards() {
    int killed = bossBattleData.BossKilled();
    bossBattleData.KilledBefore = Save::DailyBoss.NumberBossKilled;
    Save::DailyBoss.AddBossKilled(killed);
    Save::MarkChanged();

    int row = std::min(killed, int(Base::DailyBossBattleReward.size()) - 1);
    bossBattleData.Rewards = Utils::MergeLootIntoOne(Base::DailyBossBattleReward[row].Reward);
    Utils::Loot(bossBattleData.Rewards, "");
}
