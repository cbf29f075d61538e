#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Tells every quest, achievement, event and pass what the player has done. Kills are kept when the battle ends.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType type, uint64_t amount);
void AddWatchedAd();
// Counts the zones that he has won, and opens what their number opens.
void CountZones();
// Counts his heroes.
void CountHeroes();
// Golden chests, and draws on the banner.
void AddOpenChestMission(int count);
void AddMissionOpenSChest();
// A silver or golden chest. What it held counts as found with it.
void AddOpenedChest(ChestType type);
void AddUpgradeEquipmentMission();
// He has one more piece of gear, wherever it comes from: also by fusing others.
void AddPiece(RarityEquipment rarity);
// It came from a silver or golden chest, the banner or as a reward.
void AddFoundPiece();
// Fusing has raised so many pieces.
void AddFusions(int risen);
void AddArtifactLevel();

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
