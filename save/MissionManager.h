#pragma once
#include "content/Loot.h"

// Tells every quest, achievement, event and pass what the player has done. Kills are kept when the battle ends.
namespace MissionManager {

void ConsumeCurrencyMission(CurrencyType type, uint64_t amount);
// Golden chests, and draws on the banner.
void AddOpenChestMission(int count);
void AddMissionOpenSChest();
void AddUpgradeEquipmentMission();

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
