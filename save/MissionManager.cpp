// Forwards each player action to everything that counts it. This file shows at one glance which quests, achievements
// and events count an action.
#include "save/MissionManager.h"

#include "save/events/EventPeriods.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"

namespace {
void CountForDailyQuest(DailyQuestType quest, int amount = 1) { Save::QuestDaily.DicQuestDailyValue[quest] += amount; }
void CountForQuest(QuestType quest) { Save::Quest.DicQuestValue[quest]++; }
void CountForRookieEvent(RookieMissionType mission, int64_t amountOrLevel = 1) {
    Save::Rookie.Tracking(mission, amountOrLevel);  // for UpgradeEquipment, the level; for other missions, an amount
}
void CountForAchievement(AchievementType achievement, uint64_t amount = 1) {
    Save::Achievement.AddProgress(achievement, amount);
}

// Counts spent currency for missions and achievements. The amount of a refund is negative.
void CountSpending(CurrencyType currency, int64_t amount) {
    Save::Achievement.UseCurrency(currency, amount);
    if (currency == CurrencyType::Diamond) {
        EventPeriods::RecordPlayerAction(PlayerAction::SpendDiamonds, amount);
        CountForRookieEvent(RookieMissionType::ConsumeDiamond, amount);
    }
    if (currency == CurrencyType::Coin) {
        EventPeriods::RecordPlayerAction(PlayerAction::SpendCoins, amount);
        CountForRookieEvent(RookieMissionType::ConsumeCoin, amount);
    }
    Save::MarkRecordsChanged();
}

void CountSilverChest() {
    CountForQuest(QuestType::BuySilverChest);
    CountForAchievement(AchievementType::OpenSilverChest);
    MissionManager::ReportEquipmentFound();
}

void CountGoldenChest() {
    CountForQuest(QuestType::BuyGoldenChest);
    CountForAchievement(AchievementType::OpenGoldenChest);
    MissionManager::ReportEquipmentFound();
    MissionManager::AddOpenChestMission();
    CountForRookieEvent(RookieMissionType::OpenGoldenChest);
}
}  // namespace

void MissionManager::ConsumeCurrencyMission(CurrencyType currency, uint64_t spentAmountToCount) {
    CountSpending(currency, int64_t(spentAmountToCount));
}

void MissionManager::ReportCurrencyRefunded(CurrencyType currency, uint64_t refundedAmount) {
    CountSpending(currency, -int64_t(refundedAmount));
}

void MissionManager::ReportAdWatched() { CountForAchievement(AchievementType::WatchAds); }

void MissionManager::UpdateZoneMissions() {
    Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
    Save::IdleReward.UnlockIfFirstZoneCompleted();
    Save::PiggyBank.UnlockIfEnoughZonesCompleted();
}

void MissionManager::UpdateHeroCollectionMissions() { Save::Achievement.UpdateOwnedHeroCount(); }

void MissionManager::ReportChestOpened(ChestType chestType) {
    if (chestType == ChestType::Silver) CountSilverChest();
    else CountGoldenChest();
}

void MissionManager::ReportEquipmentObtained(RarityEquipment rarity) {
    if (rarity == RarityEquipment::Rare) CountForRookieEvent(RookieMissionType::HaveRareEquipment);
    if (rarity == RarityEquipment::Epic) CountForRookieEvent(RookieMissionType::HaveEpicEquipment);
}

void MissionManager::ReportEquipmentFound(size_t count) { CountForAchievement(AchievementType::OwnEquipment, count); }
void MissionManager::ReportEquipmentFused(int count) {
    CountForRookieEvent(RookieMissionType::EvolutionEquipment, count);
}
void MissionManager::ReportArtifactUpgraded() { CountForRookieEvent(RookieMissionType::CountArtifact); }

void MissionManager::AddOpenChestMission(int openedChests) {
    CountForDailyQuest(DailyQuestType::OpenChest, openedChests);
    EventPeriods::RecordPlayerAction(PlayerAction::OpenChest, openedChests);
}

void MissionManager::AddMissionOpenSChest() { EventPeriods::RecordPlayerAction(PlayerAction::OpenBanner); }

void MissionManager::ReportHeroUpgraded() { CountForQuest(QuestType::UpgradeHero); }

void MissionManager::AddUpgradeEquipmentMission(int reachedEquipmentLevel) {
    CountForQuest(QuestType::UpgradeEquipment);
    CountForDailyQuest(DailyQuestType::UpgradeEquipment);
    CountForAchievement(AchievementType::UpgradeEquipment);
    CountForRookieEvent(RookieMissionType::UpgradeEquipment, reachedEquipmentLevel);
    EventPeriods::RecordPlayerAction(PlayerAction::UpgradeEquipment);
}

void MissionManager::ReportRunWon() { CountForAchievement(AchievementType::Win); }
void MissionManager::ReportRunLost() { CountForAchievement(AchievementType::Lose); }

void MissionManager::AddPlayBattleMission() {
    CountForDailyQuest(DailyQuestType::PlayBattle);
    EventPeriods::RecordPlayerAction(PlayerAction::PlayBattle);
}

void MissionManager::AddPlayPvpMission() {
    CountForDailyQuest(DailyQuestType::PlayPvp);
    EventPeriods::RecordPlayerAction(PlayerAction::PlayPvp);
}

void MissionManager::AddPlayDailyBossMission() { EventPeriods::RecordPlayerAction(PlayerAction::PlayDailyBoss); }

void MissionManager::StackEnemyKilled() {
    CountForDailyQuest(DailyQuestType::DefeatEnemy);
    CountForRookieEvent(RookieMissionType::KillEnemy);
    EventPeriods::RecordPlayerAction(PlayerAction::DefeatEnemy);
}

void MissionManager::SaveDefeatEnemyMission() { Save::MarkRecordsChanged(); }

void MissionManager::AddPlayTitanMission() { EventPeriods::RecordPlayerAction(PlayerAction::PlayTitan); }
void MissionManager::AddKillTitanByPlayer() { EventPeriods::RecordPlayerAction(PlayerAction::KillTitan); }
void MissionManager::AddKillPlayerByTitan() { EventPeriods::RecordPlayerAction(PlayerAction::KillHeroAsTitan); }
void MissionManager::AddBecomeTitan() { EventPeriods::RecordPlayerAction(PlayerAction::BecomeTitan); }
void MissionManager::AddReachedTitanTopOne() { EventPeriods::RecordPlayerAction(PlayerAction::WinTitanBattle); }
