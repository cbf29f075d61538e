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
        EventPeriods::CountAction(action, amount);
        Save::Rookie.Tracking(rookieMission, amount);
    };
    Save::Achievement.UseCurrency(type, amount);
    if (type == CurrencyType::Diamond) countForMissions(PlayerAction::SpendDiamonds, RookieMissionType::ConsumeDiamond);
    if (type == CurrencyType::Coin) countForMissions(PlayerAction::SpendCoins, RookieMissionType::ConsumeCoin);
    Save::MarkChanged();
}
}  // namespace

void MissionManager::ConsumeCurrencyMission(CurrencyType type, uint64_t amount) {
    CountSpending(type, int64_t(amount));
}

void MissionManager::RefundCurrencyMission(CurrencyType type, uint64_t amount) {
    CountSpending(type, -int64_t(amount));
}

void MissionManager::AddWatchedAd() { Save::Achievement.Add(AchievementType::WatchAds); }

void MissionManager::UpdateWonZones() {
    Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
    Save::IdleReward.UnlockIfDue();
    Save::PiggyBank.UnlockIfDue();
}

void MissionManager::UpdateOwnedHeroes() { Save::Achievement.UpdateOwnedHeroes(); }

void MissionManager::AddOpenedChest(ChestType type) {
    bool isSilver = type == ChestType::Silver;
    Save::Quest.DicQuestValue[isSilver ? QuestType::BuySilverChest : QuestType::BuyGoldenChest]++;
    Save::Achievement.Add(isSilver ? AchievementType::OpenSilverChest : AchievementType::OpenGoldenChest);
    AddFoundEquipment();
    if (isSilver) return;
    AddOpenChestMission(1);
    Save::Rookie.Tracking(RookieMissionType::OpenGoldenChest, 1);
}

void MissionManager::AddNewEquipment(RarityEquipment rarity) {
    if (rarity == RarityEquipment::Rare) Save::Rookie.Tracking(RookieMissionType::HaveRareEquipment, 1);
    if (rarity == RarityEquipment::Epic) Save::Rookie.Tracking(RookieMissionType::HaveEpicEquipment, 1);
}

void MissionManager::AddFoundEquipment(size_t count) { Save::Achievement.Add(AchievementType::OwnEquipment, count); }
void MissionManager::AddFusions(int count) { Save::Rookie.Tracking(RookieMissionType::EvolutionEquipment, count); }
void MissionManager::AddArtifactLevel() { Save::Rookie.Tracking(RookieMissionType::CountArtifact, 1); }

void MissionManager::AddOpenChestMission(int count) {
    GetTodaysCount(DailyQuestType::OpenChest) += count;
    EventPeriods::CountAction(PlayerAction::OpenChest, count);
}

void MissionManager::AddMissionOpenSChest() { EventPeriods::CountAction(PlayerAction::OpenBanner); }

void MissionManager::AddHeroUpgrade() { Save::Quest.DicQuestValue[QuestType::UpgradeHero]++; }

void MissionManager::AddUpgradeEquipmentMission(int level) {
    Save::Quest.DicQuestValue[QuestType::UpgradeEquipment]++;
    GetTodaysCount(DailyQuestType::UpgradeEquipment)++;
    Save::Achievement.Add(AchievementType::UpgradeEquipment);
    Save::Rookie.Tracking(RookieMissionType::UpgradeEquipment, level);
    EventPeriods::CountAction(PlayerAction::UpgradeEquipment);
}

void MissionManager::AddWonRun() { Save::Achievement.Add(AchievementType::Win); }
void MissionManager::AddLostRun() { Save::Achievement.Add(AchievementType::Lose); }

void MissionManager::AddPlayBattleMission() {
    GetTodaysCount(DailyQuestType::PlayBattle)++;
    EventPeriods::CountAction(PlayerAction::PlayBattle);
}

void MissionManager::AddPlayPvpMission() {
    GetTodaysCount(DailyQuestType::PlayPvp)++;
    EventPeriods::CountAction(PlayerAction::PlayPvp);
}

void MissionManager::AddPlayDailyBossMission() { EventPeriods::CountAction(PlayerAction::PlayDailyBoss); }

void MissionManager::StackEnemyKilled() {
    GetTodaysCount(DailyQuestType::DefeatEnemy)++;
    Save::Rookie.Tracking(RookieMissionType::KillEnemy, 1);
    EventPeriods::CountAction(PlayerAction::DefeatEnemy);
}

void MissionManager::SaveDefeatEnemyMission() { Save::MarkChanged(); }

void MissionManager::AddPlayTitanMission() { EventPeriods::CountAction(PlayerAction::PlayTitan); }
void MissionManager::AddKillTitanByPlayer() { EventPeriods::CountAction(PlayerAction::KillTitan); }
void MissionManager::AddKillPlayerByTitan() { EventPeriods::CountAction(PlayerAction::DieToTitan); }
void MissionManager::AddBecomeTitan() { EventPeriods::CountAction(PlayerAction::BecomeTitan); }
void MissionManager::AddReachedTitanTopOne() { EventPeriods::CountAction(PlayerAction::WinTitanBattle); }
