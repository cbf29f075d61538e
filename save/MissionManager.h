#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"

// Reports player actions to all quests, achievements, events and passes. Callers then save the records, together with
// the action itself.
namespace MissionManager {

void ReportCurrencySpent(CurrencyType currency, uint64_t amount);
// Subtracts a refunded price from the spent currency of missions and achievements.
void ReportCurrencyRefunded(CurrencyType currency, uint64_t refundedAmount);
void ReportAdWatched();
// Updates the quest for completed zones, and unlocks features that need enough of them.
void ReportZoneCompleted();
void UpdateHeroCollectionMissions();

// Counts an opened silver or golden chest, but not the piece of gear that it contained.
void ReportChestOpened(ChestType chestType);
// Counts golden chests and draws on the hero banner for daily quests and events, which do not distinguish them.
void CountGoldenChestsOrDraws(int count = 1);
void ReportBannerDraw();
void ReportHeroUpgraded();
// Counts an upgrade of a piece of gear. `newLevel` is the level of the piece after the upgrade.
void ReportEquipmentUpgraded(int newLevel);
// Counts a new piece of gear for the rookie event if its rarity is Rare or Epic. Includes fused pieces.
void CountRarityForRookieEvent(RarityEquipment rarity);
// Counts new pieces of gear for the achievement.
void CountEquipmentForAchievement(size_t count = 1);
// Counts fused pieces of gear for the rookie event.
void ReportEquipmentFused(int count);
void ReportArtifactUpgraded();

void ReportRunWon();
void ReportRunLost();
void ReportBattlePlayed();
void ReportArenaBattlePlayed();
void ReportBossHuntPlayed();
void ReportTitanBattlePlayed();
void ReportTitanBattleWon();
void ReportTitanKilled();
void ReportHeroKilledAsTitan();
void ReportBecameTitan();
void ReportEnemyKilled();
// Saves the kills. Called at the end of a battle, because saving each kill would take too long.
void SaveKills();

// Established names of these functions.
inline void AddOpenChestMission(int count = 1) { CountGoldenChestsOrDraws(count); }
inline void AddMissionOpenSChest() { ReportBannerDraw(); }
inline void ConsumeCurrencyMission(CurrencyType type, uint64_t amount) { ReportCurrencySpent(type, amount); }
inline void AddUpgradeEquipmentMission(int newLevel) { ReportEquipmentUpgraded(newLevel); }
inline void AddPlayBattleMission() { ReportBattlePlayed(); }
inline void AddPlayPvpMission() { ReportArenaBattlePlayed(); }
inline void AddPlayDailyBossMission() { ReportBossHuntPlayed(); }
inline void AddPlayTitanMission() { ReportTitanBattlePlayed(); }
inline void AddReachedTitanTopOne() { ReportTitanBattleWon(); }
inline void AddKillTitanByPlayer() { ReportTitanKilled(); }
inline void AddKillPlayerByTitan() { ReportHeroKilledAsTitan(); }
inline void AddBecomeTitan() { ReportBecameTitan(); }
inline void StackEnemyKilled() { ReportEnemyKilled(); }
inline void SaveDefeatEnemyMission() { SaveKills(); }

}  // namespace MissionManager
