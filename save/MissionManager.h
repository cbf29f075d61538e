#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Reports player actions to all quests, achievements, events and passes. Defeated enemies are saved when the battle
// ends.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType type, uint64_t amount);
// Reverts ConsumeCurrencyMission() after a price was refunded.
void RefundCurrencyMission(CurrencyType type, uint64_t amount);
void AddWatchedAd();
// Updates the quests that count completed zones, and unlocks the features that depend on that number.
void UpdateWonZones();
// Updates the achievement for owned heroes.
void UpdateOwnedHeroes();
// Counts opened golden chests and banner draws.
void AddOpenChestMission(int count);
void AddMissionOpenSChest();
// Counts an opened silver or golden chest and the piece of gear in it.
void AddOpenedChest(ChestType type);
void AddHeroUpgrade();
// Counts an upgrade of a piece of gear. `level` is the new level.
void AddUpgradeEquipmentMission(int level);
// Counts a new piece of gear from any source, including fusion.
void AddNewEquipment(RarityEquipment rarity);
// Counts pieces of gear from chests, the banner, rewards, and fusing all at once.
void AddFoundEquipment(size_t count = 1);
// Counts pieces of gear that were raised by fusion.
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
