#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Tells every quest, achievement, event and pass what the player has done. Kills are kept when the battle ends.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType type, uint64_t amount);
// Takes back what ConsumeCurrencyMission() has counted for a price that is refunded.
void RefundCurrencyMission(CurrencyType type, uint64_t amount);
void AddWatchedAd();
// Counts the zones that he has won, and opens what their number opens.
void UpdateWonZones();
// Counts his heroes.
void UpdateOwnedHeroes();
// Golden chests, and draws on the banner.
void AddOpenChestMission(int count);
void AddMissionOpenSChest();
// A silver or golden chest. What it held counts as found with it.
void AddOpenedChest(ChestType type);
void AddHeroUpgrade();
// A piece of gear has reached that level.
void AddUpgradeEquipmentMission(int level);
// He has one more piece of gear, wherever it comes from: also by fusing others.
void AddNewEquipment(RarityEquipment rarity);
// So many came from a chest, the banner, as rewards, or by fusing all at once.
void AddFoundEquipment(size_t count = 1);
// Fusing has raised so many pieces.
void AddFusions(int count);
void AddArtifactLevel();

// A run has been won, or lost.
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
