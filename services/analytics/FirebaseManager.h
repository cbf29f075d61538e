#pragma once
#include <string>

// The hub of what the game notes about play. It brings into the player's records what the services tell: each ad that
// was watched, and the values fetched from afar. The turning points below go into the journal as "Statistics" and to no
// service; what is only added up, such as spent diamonds, screens count in Save::General.
namespace FirebaseManager {

// Once, when the services exist.
void Init();

// Each is about the level that is being played.
void OnLevelStart();
void OnLevelComplete();
void OnLevelLose();
void OnLevelReborn();
void OnLevelBonusStart();
void OnLevelBonusComplete();

// The player has put on a piece of gear, or taken a milestone of the rookie board.
void OnEquip(int equipmentId);
void OnClaimRewardRookie(int rewardId);

// The player has done a step of a tutorial; steps count from 1.
void OnTutorial(const std::string& name, int step);

// A match in the arena; places count from 0.
void OnStartPvp();
void OnEndPvp(int place);

// The ranked battles. A player is over power with three times the power of his opponent.
void OnPlayTournament();
void OnOverPowerTournament();
void OnVictoryTournament();
void OnLoseTournament();
void OnRankUpTournament(int rankAndStar);

// The holidays. A pass tells each step that it has gained.
void OnStartHalloween();
void OnKillBossGrimReaper();
void OnHalloweenPassLevelUp(int steps);
void OnStartChristmas();
void OnChristmasPassLevelUp(int steps);

}  // namespace FirebaseManager
