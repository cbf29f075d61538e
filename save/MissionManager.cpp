#include "save/MissionManager.h"

#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"

using NewHeroMission = NewHeroModeMissionType;

void MissionManager::ConsumeCurrencyMission(CurrencyType type, uint64_t amount) {
    auto count = [&](NewHeroMission newHero, RookieMissionType rookie) {
        Save::NewHeroMode.AddMission(newHero, int64_t(amount));
        Save::Rookie.Tracking(rookie, int64_t(amount));
    };
    if (type == CurrencyType::Diamond) count(NewHeroMission::ConsumeDiamond, RookieMissionType::ConsumeDiamond);
    if (type == CurrencyType::Coin) count(NewHeroMission::ConsumeCoin, RookieMissionType::ConsumeCoin);
    Save::Rookie.Save();
}

void MissionManager::AddOpenChestMission(int count) {
    Save::QuestDaily.DicQuestDailyValue[DailyQuestType::OpenChest] += count;
    Save::Halloween.StackMission(HalloweenMissionType::OpenChest, count);
    Save::Christmas.Mission[ChristmasMissionType::OpenChest] += count;
    Save::DailyBoss.Mission[DailyBossMissionType::OpenChest] += count;
    Save::NewHeroMode.AddMission(NewHeroMission::OpenChest, count);
    Save::BattleFood.StackMission(PizzaMissionType::GachaChest, count);
    Save::MissionBingoSave.StackMission(BingoMissionType::GachaChest, count);
    Save::WheelOfFortuneMissionSave.StackMission(WheelOfFortuneMissionType::GachaChest, count);
}

void MissionManager::AddMissionOpenSChest() {
    Save::NewHeroMode.AddMission(NewHeroMission::OpenSChest, 1);
    Save::NewHeroMode.Save();
}

void MissionManager::AddUpgradeEquipmentMission() {
    Save::Quest.DicQuestValue[QuestType::UpgradeEquipment]++;
    Save::QuestDaily.DicQuestDailyValue[DailyQuestType::UpgradeEquipment]++;
    Save::Halloween.StackMission(HalloweenMissionType::UpgradeEquipment, 1);
    Save::Christmas.Mission[ChristmasMissionType::UpgradeEquipment]++;
    Save::Achievement.Add(AchievementType::UpgradeEquipment);
    Save::DailyBoss.Mission[DailyBossMissionType::UpgradeEquipment]++;
    Save::NewHeroMode.AddMission(NewHeroMission::UpgradeEquipment, 1);
}

void MissionManager::AddPlayBattleMission() {
    Save::QuestDaily.DicQuestDailyValue[DailyQuestType::PlayBattle]++;
    Save::Halloween.StackMission(HalloweenMissionType::PlayBattle, 1);
    Save::DailyBoss.Mission[DailyBossMissionType::PlayBattle]++;
    Save::NewHeroMode.AddMission(NewHeroMission::PlayBattle, 1);
    Save::BattleFood.StackMission(PizzaMissionType::StartBattle, 1);
    Save::MissionBingoSave.StackMission(BingoMissionType::StartBattle, 1);
    Save::WheelOfFortuneMissionSave.StackMission(WheelOfFortuneMissionType::StartBattle, 1);
}

void MissionManager::AddPlayPvpMission() {
    Save::QuestDaily.DicQuestDailyValue[DailyQuestType::PlayPvp]++;
    Save::Halloween.StackMission(HalloweenMissionType::PlayPvp, 1);
    Save::Christmas.Mission[ChristmasMissionType::PlayPvp]++;
    Save::DailyBoss.Mission[DailyBossMissionType::PlayPvp]++;
    Save::NewHeroMode.AddMission(NewHeroMission::PlayPvp, 1);
}

void MissionManager::AddPlayDailyBossMission() {
    Save::DailyBoss.Mission[DailyBossMissionType::PlayDailyBoss]++;
    Save::DailyBoss.Save();
}

void MissionManager::StackEnemyKilled() {
    Save::QuestDaily.DicQuestDailyValue[DailyQuestType::DefeatEnemy]++;
    Save::DailyBoss.Mission[DailyBossMissionType::DefeatEnemy]++;
    Save::NewHeroMode.AddMission(NewHeroMission::DefeatEnemy, 1);
    Save::BattleFood.StackMission(PizzaMissionType::KillEnemy, 1);
    Save::MissionBingoSave.StackMission(BingoMissionType::KillEnemy, 1);
    Save::WheelOfFortuneMissionSave.StackMission(WheelOfFortuneMissionType::KillEnemy, 1);
    Save::Halloween.StackMission(HalloweenMissionType::DefeatEnemy, 1);
    Save::BattlePassVaruziv.AddEnemy(1);
    Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo).AddEnemy(1);
    Save::Rookie.Tracking(RookieMissionType::KillEnemy, 1);
}

void MissionManager::SaveDefeatEnemyMission() { Save::QuestDaily.Save(); }

void MissionManager::AddPlayTitanMission() { Save::Titan.CompleteMission(TitanMissionType::PlayTitan, 1); }
void MissionManager::AddKillTitanByPlayer() { Save::Titan.CompleteMission(TitanMissionType::KillTitanByPlayer, 1); }
void MissionManager::AddKillPlayerByTitan() { Save::Titan.CompleteMission(TitanMissionType::KillPlayerByTitan, 1); }
void MissionManager::AddBecomeTitan() { Save::Titan.CompleteMission(TitanMissionType::BecomeTitan, 1); }
void MissionManager::AddReachedTitanTopOne() { Save::Titan.CompleteMission(TitanMissionType::TopOne, 1); }
