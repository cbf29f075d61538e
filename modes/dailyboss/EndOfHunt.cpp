// The end of a boss hunt. It saves the number of killed bosses, which missions count, and grants a reward that depends
// on this number.
#include "modes/dailyboss/DailyBossGameManager.h"
#include "save/Loot.h"
#include "save/RunLoot.h"
#include "save/events/DailyBoss.h"

void DailyBossGameManager::EndBattle(HuntEnd reason) {
    if (IsOver()) return;
    // If the time is up or the hero falls after the last boss has died, the hunt is still won.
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
