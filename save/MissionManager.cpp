// Forwards each player action to everything that counts it: daily quests, quests, achievements, the rookie event and
// the other events. So this file shows at one glance what an action counts for. The callers save the records, together
// with the action itself. Only kills are saved here, at the end of a battle.
#include "save/MissionManager.h"

#include "save/events/EventPeriods.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"

using EventPeriods::RecordPlayerAction;

namespace {
void CountForDailyQuest(DailyQuestType quest, int amount = 1) { Save::QuestDaily.DicQuestDailyValue[quest] += amount; }
void CountForQuest(QuestType quest) { Save::Quest.DicQuestValue[quest]++; }
void CountForAchievement(AchievementType achievement, uint64_t amount = 1) {
    Save::Achievement.AddProgress(achievement, amount);
}
void CountForRookieEvent(RookieMissionType mission, int64_t amount = 1) { Save::Rookie.CountAction(mission, amount); }

// Counts spent currency for missions and achievements. The amount of a refund is negative.
void CountSpending(CurrencyType currency, int64_t amount) {
    Save::Achievement.UseCurrency(currency, amount);
    if (currency == CurrencyType::Diamond) {
        RecordPlayerAction(PlayerAction::SpendDiamonds, amount);
        CountForRookieEvent(RookieMissionType::ConsumeDiamond, amount);
    }
    if (currency == CurrencyType::Coin) {
        RecordPlayerAction(PlayerAction::SpendCoins, amount);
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

void MissionManager::ReportZoneCompleted() {
    Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
    Save::IdleReward.UnlockIfFirstZoneCompleted();
    Save::PiggyBank.UnlockIfEnoughZonesCompleted();
}

void MissionManager::UpdateHeroCollectionMissions() { Save::Achievement.UpdateOwnedHeroCount(); }

void MissionManager::ReportChestOpened(ChestType chestType) {
    const bool isSilver = chestType == ChestType::Silver;  // all other chests count as golden
    CountForQuest(isSilver ? QuestType::BuySilverChest : QuestType::BuyGoldenChest);
    CountForAchievement(isSilver ? AchievementType::OpenSilverChest : AchievementType::OpenGoldenChest);
    if (isSilver) return;
    CountForRookieEvent(RookieMissionType::OpenGoldenChest);
    CountGoldenChestsOrDraws();
}

void MissionManager::CountGoldenChestsOrDraws(int count) {
    CountForDailyQuest(DailyQuestType::OpenChest, count);
    RecordPlayerAction(PlayerAction::OpenChest, count);
}

void MissionManager::ReportBannerDraw() { RecordPlayerAction(PlayerAction::OpenBanner); }

void MissionManager::ReportHeroUpgraded() { CountForQuest(QuestType::UpgradeHero); }

void MissionManager::ReportEquipmentUpgraded(int newLevel) {
    CountForQuest(QuestType::UpgradeEquipment);
    CountForDailyQuest(DailyQuestType::UpgradeEquipment);
    CountForAchievement(AchievementType::UpgradeEquipment);
    Save::Rookie.CountEquipmentLevel(newLevel);
    RecordPlayerAction(PlayerAction::UpgradeEquipment);
}

void MissionManager::CountRarityForRookieEvent(RarityEquipment rarity) {
    if (rarity == RarityEquipment::Rare) CountForRookieEvent(RookieMissionType::HaveRareEquipment);
    if (rarity == RarityEquipment::Epic) CountForRookieEvent(RookieMissionType::HaveEpicEquipment);
}

void MissionManager::CountEquipmentForAchievement(size_t count) {
    CountForAchievement(AchievementType::OwnEquipment, count);
}
void MissionManager::ReportEquipmentFused(int count) {
    CountForRookieEvent(RookieMissionType::EvolutionEquipment, count);
}
void MissionManager::ReportArtifactUpgraded() { CountForRookieEvent(RookieMissionType::CountArtifact); }

void MissionManager::ReportRunWon() { CountForAchievement(AchievementType::Win); }
void MissionManager::ReportRunLost() { CountForAchievement(AchievementType::Lose); }

void MissionManager::ReportBattlePlayed() {
    CountForDailyQuest(DailyQuestType::PlayBattle);
    RecordPlayerAction(PlayerAction::PlayBattle);
}

void MissionManager::ReportArenaBattlePlayed() {
    CountForDailyQuest(DailyQuestType::PlayPvp);
    RecordPlayerAction(PlayerAction::PlayPvp);
}

void MissionManager::ReportBossHuntPlayed() { RecordPlayerAction(PlayerAction::PlayDailyBoss); }
void MissionManager::ReportTitanBattlePlayed() { RecordPlayerAction(PlayerAction::PlayTitan); }
void MissionManager::ReportTitanBattleWon() { RecordPlayerAction(PlayerAction::WinTitanBattle); }
void MissionManager::ReportTitanKilled() { RecordPlayerAction(PlayerAction::KillTitan); }
void MissionManager::ReportHeroKilledAsTitan() { RecordPlayerAction(PlayerAction::KillHeroAsTitan); }
void MissionManager::ReportBecameTitan() { RecordPlayerAction(PlayerAction::BecomeTitan); }

void MissionManager::ReportEnemyKilled() {
    CountForDailyQuest(DailyQuestType::DefeatEnemy);
    CountForRookieEvent(RookieMissionType::KillEnemy);
    RecordPlayerAction(PlayerAction::DefeatEnemy);
}

// Called at the end of a battle, because saving each kill would take too long.
void MissionManager::SaveKills() { Save::MarkRecordsChanged(); }
