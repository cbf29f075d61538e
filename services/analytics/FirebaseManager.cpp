// Writes an event to the game's journal for each important thing that players do, such as the start of a level. Other
// code calls these functions when it happens. Analytics services such as Firebase can read the journal.
//
// The functions are grouped by topic: levels, gear and missions, tutorials, arena, ranked battles, and seasonal events.
#include "services/analytics/FirebaseManager.h"

#include "engine/App.h"
#include "framework/Architecture.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/analytics/Journal.h"

namespace {
void WriteEvent(const std::string& event, const Value::Map& details = {}) {
    Journal::Write("Statistics", event, details);
}

void WriteEvents(const std::string& event, int count) {
    for (int i = 0; i < count; i++) WriteEvent(event);
}

Value::Map GetLevelDetails() { return {{"id", Utils::GetIdTrackingEvent()}}; }

int GetWholeSeconds(TimeSpan time) { return int(time.TotalSeconds()); }

// Called when the game has moved to the background or returned. The time in the background must not count for the
// duration of a level. The duration is the time since the level's start, so this function moves the start. Only the
// statistics use these two times.
void ExcludeTimeInBackground(bool isPaused) {
    const bool hasReturned = !isPaused;
    if (!hasReturned) return;
    const double secondsInBackground = App::GetSecondsSinceLastUpdate();  // the game does not update in the background
    for (DateTime* startTime : {&Save::General.LastTimePlay, &Save::General.LastTimePlayBonus})
        *startTime = startTime->AddSeconds(secondsInBackground);
}
}  // namespace

namespace FirebaseManager {
void Init() { Game().ApplicationPauseEvent.Subscribe(ExcludeTimeInBackground); }

void OnLevelStart() { WriteEvent("level start", GetLevelDetails()); }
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
