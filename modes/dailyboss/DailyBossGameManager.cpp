// The rules of the boss hunt. The player fights one random boss after the other until all rounds are won, the time is
// over or the hero dies. PlayBattle() shows the whole course, and EndBattle() stops it at any time. SpawningBosses.cpp
// creates the enemies, and EndOfHunt.cpp grants the rewards. The screens in the folder `screens` react to the events
// that this class posts.
#include "modes/dailyboss/DailyBossGameManager.h"

#include "battle/fight/Factory.h"
#include "save/MissionManager.h"

COMPONENT(DailyBossGameManager, SideBattle);

namespace {
constexpr int FirstRound = 1;

// Returns the time limit of the whole hunt in seconds.
int GetTimeLimit() { return Base::DailyBossConfig[FirstRound].BattleTime; }
}  // namespace

DailyBossGameManager* DailyBossGameManager::GetCurrent() {
    return dynamic_cast<DailyBossGameManager*>(SideBattle::GetCurrent());
}

int DailyBossGameManager::GetRoundCount() { return int(Base::DailyBossConfig.size()); }

void DailyBossGameManager::OnWake() {
    InitBattle(GameMode::DailyBoss, Base::AbilityDailyBoss);
    OffersAbilitiesOfUltimates = false;
    ShowsLearntAbilities = true;
    ShowsNames = true;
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
    while (true) {
        co_await PlayCurrentRound();
        const bool isLastRound = currentRound >= GetRoundCount();
        co_await KeepPlayerImmune(isLastRound ? pauseAfterLastRound : pauseBetweenRounds);
        if (isLastRound) break;
        PrepareNextRound();
    }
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
