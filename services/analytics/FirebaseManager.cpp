// Writes an event to the game's journal for each important thing that players do, such as the start of a level. Other
// code calls these functions when it happens. Despite the name FirebaseManager, the journal stays on this device.
//
// The functions are grouped by topic: levels, gear and missions, tutorials, arena, ranked battles, and seasonal events.
#include "services/analytics/FirebaseManager.h"

#include "framework/Architecture.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/analytics/Journal.h"
#include "services/analytics/LevelDuration.h"

namespace {
void WriteEvent(const std::string& event, const Value::Map& details = {}) {
    Journal::Write("Statistics", event, details);
}

void WriteEvents(const std::string& event, int count) {
    for (int i = 0; i < count; i++) WriteEvent(event);
}

// The ID is the number of the level, counted from the first level of the game.
Value::Map GetLevelDetails() { return {{"id", Utils::GetIdTrackingEvent()}}; }

int GetWholeSeconds(TimeSpan time) { return int(time.TotalSeconds()); }
}  // namespace

namespace FirebaseManager {
void Init() { Game().ApplicationPauseEvent.Subscribe(LevelDuration::ExcludeTimeInBackground); }

void OnLevelStart() { WriteEvent("level start", GetLevelDetails()); }
// Unlike the other events, names the zone and the level as players see them.
void OnLevelComplete() {
    WriteEvent("level complete", {{"level", Utils::GetIdLevel()},
                                  {"zone", Utils::GetIdZone()},
                                  {"seconds", GetWholeSeconds(Save::General.TimePlayLevel())}});
}
void OnLevelLose() { WriteEvent("level lose", GetLevelDetails()); }
void OnLevelReborn() { WriteEvent("level reborn", GetLevelDetails()); }
void OnLevelBonusStart() { WriteEvent("bonus start", GetLevelDetails()); }
void OnLevelBonusComplete() {
    WriteEvent("bonus complete",
               {{"id", Utils::GetIdTrackingEvent()}, {"seconds", GetWholeSeconds(Save::General.TimePlayBonus())}});
}

void OnEquip(int equipmentId) { WriteEvent("equip", {{"id", equipmentId}}); }
void OnClaimRewardRookie(int rewardId) { WriteEvent("rookie reward", {{"id", rewardId}}); }

void OnTutorial(const std::string& tutorialName, int completedStep) {
    WriteEvent("tutorial", {{"name", tutorialName}, {"step", completedStep}});
}

void OnStartPvp() { WriteEvent("arena start", {{"lastZone", Save::User.LastComplete()}}); }
void OnEndPvp(int finalPlace) { WriteEvent("arena end", {{"place", finalPlace}}); }

void OnPlayTournament() { WriteEvent("tournament play"); }
// The player has at least three times the opponent's power.
void OnOverPowerTournament() { WriteEvent("tournament over power"); }
void OnVictoryTournament() { WriteEvent("tournament victory"); }
void OnLoseTournament() { WriteEvent("tournament defeat"); }
void OnRankUpTournament(int rankPlusStars) { WriteEvent("tournament rank up", {{"rankAndStar", rankPlusStars}}); }

void OnStartHalloween() { WriteEvent("halloween start"); }
void OnKillBossGrimReaper() { WriteEvent("halloween boss killed"); }
void OnHalloweenPassLevelUp(int gainedLevels) { WriteEvents("halloween pass step", gainedLevels); }
void OnStartChristmas() { WriteEvent("christmas start"); }
void OnChristmasPassLevelUp(int gainedLevels) { WriteEvents("christmas pass step", gainedLevels); }
}  // namespace FirebaseManager
