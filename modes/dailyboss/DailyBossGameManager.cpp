#include "modes/dailyboss/DailyBossGameManager.h"

#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "framework/Draws.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/Tuning.h"
#include "save/events/DailyBoss.h"

COMPONENT(DailyBossGameManager, SideBattle)

namespace {
constexpr float betweenRounds = 3, afterLastRound = 1;  // seconds

int BattleTime() { return Base::DailyBossConfig[1].BattleTime; }

// The same one may come again.
const DailyBossEnemyEntity& RandomDailyBoss() {
    std::vector<const DailyBossEnemyEntity*> all;
    for (auto& row : Base::DailyBossEnemy) all.push_back(&row);
    return *MathExtension::Random(all);
}
}  // namespace

DailyBossGameManager* DailyBossGameManager::S() { return dynamic_cast<DailyBossGameManager*>(SideBattle::S()); }

int DailyBossGameManager::Rounds() { return int(Base::DailyBossConfig.size()); }

void DailyBossGameManager::OnWake() {
    Wake(GameMode::DailyBoss, Base::AbilityDailyBoss);
    DealsMergedAgain = false;
    ShowsNames = ShowsLearnt = true;
    Clock().Ticked.Connect(*this, &DailyBossGameManager::OnTick);
    Clock().Ended.Connect(*this, &DailyBossGameManager::OnTimeOut);
    Listen(On::DieEnemy, &DailyBossGameManager::OnDieEnemy);
    Listen(On::DieHero, &DailyBossGameManager::OnDieHero);
}

void DailyBossGameManager::HitByNuclear(DamageData damage) {
    for (Enemy* enemy : Factory::S()->Living()) enemy->Hit(damage);
}

Routine DailyBossGameManager::Course() {
    SpawnPlayer(PlaceOf(0));
    GiveHeadStart();
    Clock().Set(BattleTime());
    MissionManager::AddPlayDailyBossMission();
    On::RunGame.Post();
    co_await Round(Base::DailyBossConfig[currentRound]);
    while (currentRound < Rounds()) {
        co_await KeepSafe(betweenRounds);
        currentRound++;
        On::DailyBossEnterNewRoundBattle.Post();
        co_await Round(Base::DailyBossConfig[currentRound]);
    }
    co_await KeepSafe(afterLastRound);
    End(HuntEnd::AllBeaten);
}

// From the picks to the fall of its boss.
Routine DailyBossGameManager::Round(DailyBossConfigEntity round) {
    bool isFirst = round.Time == 1;
    On::DailyBossShowAbilityBattle.Post(round.Abilities);
    co_await Pick(round.Abilities);
    On::DailyBossEndChooseAbilityBattle.Post();

    SpawnBoss(round);
    if (isFirst) co_await Introduce();
    else On::WarningEnemy.Post(&boss->Owner());

    On::DailyBossStartBattle.Post();
    On::DailyBossShowTextRound.Post(currentRound);
    if (isFirst) Clock().Start(BattleTime());
    co_await Until([this] { return !LivingBoss(); });
}

// What a beaten boss has left behind hurts nobody any more.
Routine DailyBossGameManager::KeepSafe(float seconds) {
    Hold safe = Player::S()->Immune.Acquire();
    co_await Seconds(seconds);
}

void DailyBossGameManager::SpawnBoss(const DailyBossConfigEntity& round) {
    const DailyBossEnemyEntity& drawn = RandomDailyBoss();
    boss = Factory::S()->SpawnEnemy(drawn.Id, Owner().WorldPosition(), round.HpMul, round.DmgMul);
    float share = Tuning().DailyBoss_RatioDmgHpOfEliteBoss / 100;
    for (int i = 0; i < round.Elite; i++) Run(CallElite(drawn.Elite, boss->MaxHp * share, boss->Dmg * share));
    On::DailyBossNewBossSpawn.Post();
}

Routine DailyBossGameManager::Introduce() {
    On::SpawnBoss.Post(*boss);
    co_await Until([this] { return !LivingBoss() || boss->IsFighting(); });
}

// He comes though his boss has fallen meanwhile, and then waits for the next one.
Routine DailyBossGameManager::CallElite(int id, float hp, float dmg) {
    Vec delay = Tuning().DailyBoss_TimeDelaySpawnElite;
    co_await Seconds(MathExtension::Random(delay.X, delay.Y));
    co_await Until([this] { return LivingBoss() || IsOver(); });
    if (IsOver()) co_return;
    Point where = FreePlaceAround(Owner().WorldPosition(), Tuning().RadiusSpawnSkill2EnemyWerewolfBoss);
    Enemy& elite = *Factory::S()->SpawnEnemy(id, where);
    elite.MaxHp = hp;
    elite.SetHp(hp);
    elite.Dmg.Base = dmg;
}

// With a boss go all who fought beside him.
void DailyBossGameManager::OnDieEnemy(const EnemyDieData& death) {
    if (IsOver() || death.Who != boss.Get()) return;
    bossBattleData.ListBossKilled.push_back(death.Id);
    CanPause = bossBattleData.BossKilled() < Rounds();  // nobody gives them up by mistake once all are beaten
    On::DailyBossUpdateBossHUD.Post();
    Factory::S()->Clear();
}

void DailyBossGameManager::End(HuntEnd how) {
    bool isWon = bossBattleData.BossKilled() == Rounds();
    if (!Decide()) return;
    StandStill();
    bossBattleData.End = isWon ? HuntEnd::AllBeaten : how;
    Pay();
    On::DailyBossEndGame.Post();
}

// Before anything is shown: whatever becomes of the app over the end screen, he has the bosses and their reward.
void DailyBossGameManager::Pay() {
    int killed = bossBattleData.BossKilled();
    bossBattleData.KilledBefore = Save::DailyBoss.NumberBossKilled;
    Save::DailyBoss.AddBossKilled(killed);
    Save::MarkChanged();

    int row = std::min(killed, int(Base::DailyBossBattleReward.size()) - 1);
    bossBattleData.Rewards = Utils::MergeLootIntoOne(Base::DailyBossBattleReward[row].Reward);
    Utils::Loot(bossBattleData.Rewards, "");
}
