#include "save/MissionManager.h"

#include "save/events/EventPeriods.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"

namespace {
int& GetTodaysCount(DailyQuestType quest) { return Save::QuestDaily.DicQuestDailyValue[quest]; }

// Counts spent currency for missions and achievements. The amount of a refund is negative.
void CountSpending(CurrencyType type, int64_t amount) {
    auto countForMissions = [&](PlayerAction action, RookieMissionType rookieMission) {
        EventPeriods::RecordPlayerAction(action, amount);
        Save::Rookie.Tracking(rookieMission, amount);
    };
    Save::Achievement.UseCurrency(type, amount);
    if (type == CurrencyType::Diamond) countForMissions(PlayerAction::SpendDiamonds, RookieMissionType::ConsumeDiamond);
    if (type == CurrencyType::Coin) countForMissions(PlayerAction::SpendCoins, RookieMissionType::ConsumeCoin);
    Save::MarkRecordsChanged();
}
}  // namespace

void MissionManager::ConsumeCurrencyMission(CurrencyType currency, uint64_t spentAmount) {
    CountSpending(currency, int64_t(spentAmount));
}

void MissionManager::ReportCurrencyRefunded(CurrencyType currency, uint64_t refundedAmount) {
    CountSpending(currency, -int64_t(refundedAmount));
}

void MissionManager::ReportAdWatched() { Save::Achievement.AddProgress(AchievementType::WatchAds); }

void MissionManager::UpdateZoneMissions() {
    Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
    Save::IdleReward.UnlockIfFirstZoneCompleted();
    Save::PiggyBank.UnlockIfEnoughZonesCompleted();
}

void MissionManager::UpdateHeroCollectionMissions() { Save::Achievement.UpdateOwnedHeroCount(); }

void MissionManager::ReportChestOpened(ChestType chestType) {
    bool isSilver = chestType == ChestType::Silver;
    Save::Quest.DicQuestValue[isSilver ? QuestType::BuySilverChest : QuestType::BuyGoldenChest]++;
    Save::Achievement.AddProgress(isSilver ? AchievementType::OpenSilverChest : AchievementType::OpenGoldenChest);
    ReportEquipmentFound();
    if (isSilver) return;
    AddOpenChestMission(1);
    Save::Rookie.Tracking(RookieMissionType::OpenGoldenChest, 1);
}

void MissionManager::ReportEquipmentObtained(RarityEquipment rarity) {
    if (rarity == RarityEquipment::Rare) Save::Rookie.Tracking(RookieMissionType::HaveRareEquipment, 1);
    if (rarity == RarityEquipment::Epic) Save::Rookie.Tracking(RookieMissionType::HaveEpicEquipment, 1);
}

void MissionManager::ReportEquipmentFound(size_t count) {
    Save::Achievement.AddProgress(AchievementType::OwnEquipment, count);
}
void MissionManager::ReportEquipmentFused(int count) {
    Save::Rookie.Tracking(RookieMissionType::EvolutionEquipment, count);
}
void MissionManager::ReportArtifactUpgraded() { Save::Rookie.Tracking(RookieMissionType::CountArtifact, 1); }

void MissionManager::AddOpenChestMission(int openedChests) {
    GetTodaysCount(DailyQuestType::OpenChest) += openedChests;
    EventPeriods::RecordPlayerAction(PlayerAction::OpenChest, openedChests);
}

void MissionManager::AddMissionOpenSChest() { EventPeriods::RecordPlayerAction(PlayerAction::OpenBanner); }

void MissionManager::ReportHeroUpgraded() { Save::Quest.DicQuestValue[QuestType::UpgradeHero]++; }

void MissionManager::AddUpgradeEquipmentMission(int newLevel) {
    Save::Quest.DicQuestValue[QuestType::UpgradeEquipment]++;
    GetTodaysCount(DailyQuestType::UpgradeEquipment)++;
    Save::Achievement.AddProgress(AchievementType::UpgradeEquipment);
    Save::Rookie.Tracking(RookieMissionType::UpgradeEquipment, newLevel);
    EventPeriods::RecordPlayerAction(PlayerAction::UpgradeEquipment);
}

void MissionManager::ReportRunWon() { Save::Achievement.AddProgress(AchievementType::Win); }
void MissionManager::ReportRunLost() { Save::Achievement.AddProgress(AchievementType::Lose); }

void MissionManager::AddPlayBattleMission() {
    GetTodaysCount(DailyQuestType::PlayBattle)++;
    EventPeriods::RecordPlayerAction(PlayerAction::PlayBattle);
}

void MissionManager::AddPlayPvpMission() {
    GetTodaysCount(DailyQuestType::PlayPvp)++;
    EventPeriods::RecordPlayerAction(PlayerAction::PlayPvp);
}

void MissionManager::AddPlayDailyBossMission() { EventPeriods::RecordPlayerAction(PlayerAction::PlayDailyBoss); }

void MissionManager::StackEnemyKilled() {
    GetTodaysCount(DailyQuestType::DefeatEnemy)++;
    Save::Rookie.Tracking(RookieMissionType::KillEnemy, 1);
    EventPeriods::RecordPlayerAction(PlayerAction::DefeatEnemy);
}

void MissionManager::SaveDefeatEnemyMission() { Save::MarkRecordsChanged(); }

void MissionManager::AddPlayTitanMission() { EventPeriods::RecordPlayerAction(PlayerAction::PlayTitan); }
void MissionManager::AddKillTitanByPlayer() { EventPeriods::RecordPlayerAction(PlayerAction::KillTitan); }
void MissionManager::AddKillPlayerByTitan() { EventPeriods::RecordPlayerAction(PlayerAction::DieToTitan); }
void MissionManager::AddBecomeTitan() { EventPeriods::RecordPlayerAction(PlayerAction::BecomeTitan); }
void MissionManager::AddReachedTitanTopOne() { EventPeriods::RecordPlayerAction(PlayerAction::WinTitanBattle); }
