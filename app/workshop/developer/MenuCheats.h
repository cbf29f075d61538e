#pragma once

// The cheats that give the player more progress or another date. MenuCheats.cpp has a table with all cheats of the
// menu.
namespace Cheats {

void GrantSilverKeys();
void GrantGoldenKeys();
void RefillStamina();
// Sets how long the player was away, which determines the offline reward.
void SetHoursAway(int hours);
// Sets the level of all equipped pieces. `level` counts from 1, as on the screen.
void SetEquipmentLevel(int level);
// Unlocks a zone by completing all zones before it. `zone` counts from 1.
void UnlockZone(int zone);
// Opens the lobby for a duel against the first bot.
void OpenDuelLobby();

// Established names of these functions.
inline void CheateSilverKey() { GrantSilverKeys(); }
inline void CheateGoldenKey() { GrantGoldenKeys(); }
inline void CheateStamina() { RefillStamina(); }
inline void CheatOfflineReward(int hours) { SetHoursAway(hours); }
inline void CheatLevelEquipment(int level) { SetEquipmentLevel(level); }
inline void CheatMap(int zone) { UnlockZone(zone); }
inline void JoinTournament() { OpenDuelLobby(); }

}  // namespace Cheats
