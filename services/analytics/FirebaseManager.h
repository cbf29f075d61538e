#pragma once
#include <string>

// Writes important events of the game to the log file journal.jsonl. Despite its name, does not use Firebase.
namespace FirebaseManager {

// Called once, after the services have been created.
void Init();

// Events of the current level.
void OnLevelStart();
void OnLevelComplete();
void OnLevelLose();
void OnLevelReborn();
void OnLevelBonusStart();
void OnLevelBonusComplete();

// The player has equipped an item, or claimed a milestone reward of the rookie event.
void OnEquip(int equipmentId);
void OnClaimRewardRookie(int rewardId);

// The player has completed a step of a tutorial. Steps start at 1.
void OnTutorial(const std::string& tutorialName, int completedStep);

// The start and end of an arena match. `finalPlace` is 0 for the winner.
void OnStartPvp();
void OnEndPvp(int finalPlace);

// Events of ranked battles. "Over power" means that the player has at least three times the opponent's power.
void OnPlayTournament();
void OnOverPowerTournament();
void OnVictoryTournament();
void OnLoseTournament();
void OnRankUpTournament(int rankPlusStars);

// Events of the Halloween and Christmas modes. Each mode has a pass, whose levels contain rewards. `gainedLevels` is
// the number of levels that the player has just reached.
void OnStartHalloween();
void OnKillBossGrimReaper();
void OnHalloweenPassLevelUp(int gainedLevels);
void OnStartChristmas();
void OnChristmasPassLevelUp(int gainedLevels);

}  // namespace FirebaseManager
