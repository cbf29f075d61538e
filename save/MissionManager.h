#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Reports player actions to all quests, achievements, events and passes.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType currency, uint64_t spentAmountToCount);
// Subtracts a refunded price from the spent currency of missions and achievements.
void ReportCurrencyRefunded(CurrencyType currency, uint64_t refundedAmount);
void ReportAdWatched();
// Updates the quest for completed zones. Unlocks the idle reward and the piggy bank if the player has completed enough
// zones.
void UpdateZoneMissions();
void UpdateHeroCollectionMissions();
// Count chest openings for missions. AddOpenChestMission() counts golden chests and banner draws, and
// AddMissionOpenSChest() counts only a banner draw.
void AddOpenChestMission(int openedChests = 1);
void AddMissionOpenSChest();
// Counts an opened silver or golden chest, and the piece of gear that it contained.
void ReportChestOpened(ChestType chestType);
void ReportHeroUpgraded();
// Counts an upgrade of a piece of gear. `reachedEquipmentLevel` is the level of the piece after the upgrade.
void AddUpgradeEquipmentMission(int reachedEquipmentLevel);
// Counts a new piece of gear for the rookie event if its rarity is Rare or Epic. Includes fused pieces.
void ReportEquipmentObtained(RarityEquipment rarity);
// Counts new pieces of gear for the achievement.
void ReportEquipmentFound(size_t count = 1);
// Counts fused pieces of gear for the rookie event.
void ReportEquipmentFused(int count);
void ReportArtifactUpgraded();

void ReportRunWon();
void ReportRunLost();
void AddPlayBattleMission();
void AddPlayPvpMission();
void AddPlayDailyBossMission();
void AddPlayTitanMission();

void StackEnemyKilled();
void SaveDefeatEnemyMission();

void AddKillTitanByPlayer();
void AddKillPlayerByTitan();
void AddBecomeTitan();
void AddReachedTitanTopOne();

}  // namespace MissionManager
