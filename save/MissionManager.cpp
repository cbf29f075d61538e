#include "save/MissionManager.h"

#include "save/events/Turns.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"

namespace {
int& Today(DailyQuestType quest) { return Save::QuestDaily.DicQuestDailyValue[quest]; }
}  // namespace

void MissionManager::ConsumeCurrencyMission(CurrencyType type, uint64_t amount) {
    auto count = [&](Deed deed, RookieMissionType rookie) {
        Turns::Count(deed, int64_t(amount));
        Save::Rookie.Tracking(rookie, int64_t(amount));
    };
    if (type == CurrencyType::Diamond) count(Deed::SpendDiamonds, RookieMissionType::ConsumeDiamond);
    if (type == CurrencyType::Coin) count(Deed::SpendCoins, RookieMissionType::ConsumeCoin);
    Save::Changed();
}

void MissionManager::AddOpenChestMission(int count) {
    Today(DailyQuestType::OpenChest) += count;
    Turns::Count(Deed::OpenChest, count);
}

void MissionManager::AddMissionOpenSChest() { Turns::Count(Deed::OpenBanner); }

void MissionManager::AddUpgradeEquipmentMission() {
    Save::Quest.DicQuestValue[QuestType::UpgradeEquipment]++;
    Today(DailyQuestType::UpgradeEquipment)++;
    Save::Achievement.Add(AchievementType::UpgradeEquipment);
    Turns::Count(Deed::UpgradeEquipment);
}

void MissionManager::AddPlayBattleMission() {
    Today(DailyQuestType::PlayBattle)++;
    Turns::Count(Deed::PlayBattle);
}

void MissionManager::AddPlayPvpMission() {
    Today(DailyQuestType::PlayPvp)++;
    Turns::Count(Deed::PlayPvp);
}

void MissionManager::AddPlayDailyBossMission() { Turns::Count(Deed::PlayDailyBoss); }

void MissionManager::StackEnemyKilled() {
    Today(DailyQuestType::DefeatEnemy)++;
    Save::Rookie.Tracking(RookieMissionType::KillEnemy, 1);
    Turns::Count(Deed::DefeatEnemy);
}

void MissionManager::SaveDefeatEnemyMission() { Save::Changed(); }

void MissionManager::AddPlayTitanMission() { Turns::Count(Deed::PlayTitan); }
void MissionManager::AddKillTitanByPlayer() { Turns::Count(Deed::KillTitan); }
void MissionManager::AddKillPlayerByTitan() { Turns::Count(Deed::DieByTitan); }
void MissionManager::AddBecomeTitan() { Turns::Count(Deed::BecomeTitan); }
void MissionManager::AddReachedTitanTopOne() { Turns::Count(Deed::BeFirstTitan); }
