// Forwards each player action to everything that counts it. This file shows at one glance which quests, achievements
// and events count an action. The callers save the records, together with the action itself. Only kills are saved here,
// at the end of a battle.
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
void CountForRookieEvent(RookieMissionType mission, int64_t amount = 1) { Save::Rookie.CountAction(mission, amount); }
// The rookie event counts how many pieces of gear have reached certain levels.
void CountEquipmentLevelForRookieEvent(int newLevel) {
    Save::Rookie.CountAction(RookieMissionType::UpgradeEquipment, newLevel);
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
}
}  // namespace

void MissionManager::ReportCurrencySpent(CurrencyType currency, uint64_t amount) {
    CountSpending(currency, int64_t(amount));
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

// Also counts the piece of gear in the chest, so callers do not report it again.
void MissionManager::ReportChestOpened(ChestType chestType) {
    ReportEquipmentFound();
    if (chestType == ChestType::Silver) {
        CountForQuest(QuestType::BuySilverChest);
        CountForAchievement(AchievementType::OpenSilverChest);
    } else {  // all other chests count as golden
        CountForQuest(QuestType::BuyGoldenChest);
        CountForAchievement(AchievementType::OpenGoldenChest);
        CountForRookieEvent(RookieMissionType::OpenGoldenChest);
        ReportGoldenChestsOpened();
    }
}

void MissionManager::ReportGoldenChestsOpened(int count) {
    CountForDailyQuest(DailyQuestType::OpenChest, count);
    EventPeriods::RecordPlayerAction(PlayerAction::OpenChest, count);
}

void MissionManager::ReportBannerDraw() { EventPeriods::RecordPlayerAction(PlayerAction::OpenBanner); }

void MissionManager::ReportHeroUpgraded() { CountForQuest(QuestType::UpgradeHero); }

void MissionManager::ReportEquipmentUpgraded(int newLevel) {
    CountForQuest(QuestType::UpgradeEquipment);
    CountForDailyQuest(DailyQuestType::UpgradeEquipment);
    CountForAchievement(AchievementType::UpgradeEquipment);
    CountEquipmentLevelForRookieEvent(newLevel);
    EventPeriods::RecordPlayerAction(PlayerAction::UpgradeEquipment);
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

void MissionManager::ReportRunWon() { CountForAchievement(AchievementType::Win); }
void MissionManager::ReportRunLost() { CountForAchievement(AchievementType::Lose); }

void MissionManager::ReportBattlePlayed() {
    CountForDailyQuest(DailyQuestType::PlayBattle);
    EventPeriods::RecordPlayerAction(PlayerAction::PlayBattle);
}

void MissionManager::ReportArenaBattlePlayed() {
    CountForDailyQuest(DailyQuestType::PlayPvp);
    EventPeriods::RecordPlayerAction(PlayerAction::PlayPvp);
}

void MissionManager::ReportBossHuntPlayed() { EventPeriods::RecordPlayerAction(PlayerAction::PlayDailyBoss); }
void MissionManager::ReportTitanBattlePlayed() { EventPeriods::RecordPlayerAction(PlayerAction::PlayTitan); }
void MissionManager::ReportTitanBattleWon() { EventPeriods::RecordPlayerAction(PlayerAction::WinTitanBattle); }
void MissionManager::ReportTitanKilled() { EventPeriods::RecordPlayerAction(PlayerAction::KillTitan); }
void MissionManager::ReportHeroKilledAsTitan() { EventPeriods::RecordPlayerAction(PlayerAction::KillHeroAsTitan); }
void MissionManager::ReportBecameTitan() { EventPeriods::RecordPlayerAction(PlayerAction::BecomeTitan); }

void MissionManager::ReportEnemyKilled() {
    CountForDailyQuest(DailyQuestType::DefeatEnemy);
    CountForRookieEvent(RookieMissionType::KillEnemy);
    EventPeriods::RecordPlayerAction(PlayerAction::DefeatEnemy);
}

// Called at the end of a battle, because saving each kill would take too long.
void MissionManager::SaveKills() { Save::MarkRecordsChanged(); }
