#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Reports player actions to all quests, achievements, events and passes.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType type, uint64_t amount);
// Subtracts a refunded price from the spent currency of missions and achievements.
void RefundCurrencyMission(CurrencyType type, uint64_t amount);
void AddWatchedAd();
// Updates the quest for completed zones. Unlocks the idle reward and the piggy bank if the player has completed enough
// zones.
void UpdateWonZones();
void UpdateOwnedHeroes();
// Count chest openings for missions. AddOpenChestMission() counts golden chests and banner draws, and
// AddMissionOpenSChest() counts only a banner draw.
void AddOpenChestMission(int count);
void AddMissionOpenSChest();
// Counts an opened silver or golden chest, and the piece of gear that it contained.
void AddOpenedChest(ChestType type);
void AddHeroUpgrade();
// Counts an upgrade of a piece of gear. `level` is the new level.
void AddUpgradeEquipmentMission(int level);
// Counts a new piece of gear for the rookie event if its rarity is Rare or Epic. Includes fused pieces.
void AddNewEquipment(RarityEquipment rarity);
// Counts new pieces of gear for the achievement.
void AddFoundEquipment(size_t count = 1);
// Counts fused pieces of gear for the rookie event.
void AddFusions(int count);
void AddArtifactLevel();

void AddWonRun();
void AddLostRun();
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
