#include "save/MissionManager.h"

#include "save/events/Turns.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"

namespace {
int& Today(DailyQuestType quest) { return Save::QuestDaily.DicQuestDailyValue[quest]; }

// The amount is negative for a refund.
void CountSpending(CurrencyType type, int64_t amount) {
    auto count = [&](Deed deed, RookieMissionType rookie) {
        Turns::Count(deed, amount);
        Save::Rookie.Tracking(rookie, amount);
    };
    Save::Achievement.UseCurrency(type, amount);
    if (type == CurrencyType::Diamond) count(Deed::SpendDiamonds, RookieMissionType::ConsumeDiamond);
    if (type == CurrencyType::Coin) count(Deed::SpendCoins, RookieMissionType::ConsumeCoin);
    Save::Changed();
}
}  // namespace

void MissionManager::ConsumeCurrencyMission(CurrencyType type, uint64_t amount) {
    CountSpending(type, int64_t(amount));
}

void MissionManager::RefundCurrencyMission(CurrencyType type, uint64_t amount) {
    CountSpending(type, -int64_t(amount));
}

void MissionManager::AddWatchedAd() { Save::Achievement.Add(AchievementType::WatchAds); }

void MissionManager::CountZones() {
    Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
    Save::IdleReward.OpenOnceDue();
    Save::PiggyBank.OpenOnceDue();
}

void MissionManager::CountHeroes() { Save::Achievement.CountHeroes(); }

void MissionManager::AddOpenedChest(ChestType type) {
    bool isSilver = type == ChestType::Silver;
    Save::Quest.DicQuestValue[isSilver ? QuestType::BuySilverChest : QuestType::BuyGoldenChest]++;
    Save::Achievement.Add(isSilver ? AchievementType::OpenSilverChest : AchievementType::OpenGoldenChest);
    AddFoundPiece();
    if (isSilver) return;
    AddOpenChestMission(1);
    Save::Rookie.Tracking(RookieMissionType::OpenGoldenChest, 1);
}

void MissionManager::AddPiece(RarityEquipment rarity) {
    if (rarity == RarityEquipment::Rare) Save::Rookie.Tracking(RookieMissionType::HaveRareEquipment, 1);
    if (rarity == RarityEquipment::Epic) Save::Rookie.Tracking(RookieMissionType::HaveEpicEquipment, 1);
}

void MissionManager::AddFoundPiece(size_t count) { Save::Achievement.Add(AchievementType::OwnEquipment, count); }
void MissionManager::AddFusions(int risen) { Save::Rookie.Tracking(RookieMissionType::EvolutionEquipment, risen); }
void MissionManager::AddArtifactLevel() { Save::Rookie.Tracking(RookieMissionType::CountArtifact, 1); }

void MissionManager::AddOpenChestMission(int count) {
    Today(DailyQuestType::OpenChest) += count;
    Turns::Count(Deed::OpenChest, count);
}

void MissionManager::AddMissionOpenSChest() { Turns::Count(Deed::OpenBanner); }

void MissionManager::AddUpgradeHero() { Save::Quest.DicQuestValue[QuestType::UpgradeHero]++; }

void MissionManager::AddUpgradeEquipmentMission(int level) {
    Save::Quest.DicQuestValue[QuestType::UpgradeEquipment]++;
    Today(DailyQuestType::UpgradeEquipment)++;
    Save::Achievement.Add(AchievementType::UpgradeEquipment);
    Save::Rookie.Tracking(RookieMissionType::UpgradeEquipment, level);
    Turns::Count(Deed::UpgradeEquipment);
}

void MissionManager::AddWin() { Save::Achievement.Add(AchievementType::Win); }
void MissionManager::AddLoss() { Save::Achievement.Add(AchievementType::Lose); }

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
