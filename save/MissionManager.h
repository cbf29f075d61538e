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
void AddOpenedChest(ChestType type);
void AddUpgradeEquipmentMission();
// Gear that he has got, of whatever origin, ...
void AddPiece(RarityEquipment rarity);
// ... from a chest, the banner or as a reward, ...
void AddFoundPiece();
// ... and so many pieces that fusing has raised.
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
