// Records what players do for the statistics, and applies values from the remote configuration.
#include "services/analytics/FirebaseManager.h"

#include "engine/App.h"
#include "save/RemoteConfig.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/ads/AdService.h"
#include "services/analytics/Journal.h"
#include "services/remote/RemoteConfigService.h"

namespace {
void ApplyRemoteValues(const IRemoteConfigService& remote) {
    for (auto& [name, text] : Save::RemoteConfig.Configs) text = remote.GetValue(name);
    Save::RemoteConfig.UpdateFetchTime();
    Save::MarkRecordsChanged();
    On::RemoteConfigComplete.Post();
}

void WriteEvent(const std::string& event, const Value::Map& details = {}) {
    Journal::Write("Statistics", event, details);
}

void WriteEvents(const std::string& event, int count) {
    for (int i = 0; i < count; i++) WriteEvent(event);
}

Value::Map GetLevelDetails() { return {{"id", Utils::GetIdTrackingEvent()}}; }

int GetWholeSeconds(TimeSpan time) { return int(time.TotalSeconds()); }

// Excludes the time that the game spent in the background from the duration of a level.
void ExcludeSuspendedTime(bool isPaused) {
    if (isPaused) return;
    for (DateTime* startTime : {&Save::General.LastTimePlay, &Save::General.LastTimePlayBonus})
        *startTime = startTime->AddSeconds(App::GetSecondsSinceLastUpdate());
}
}  // namespace

namespace FirebaseManager {
void Init() {
    auto* remote = Game().GetService<IRemoteConfigService>();
    remote->OnFetchSuccess.Subscribe([remote] { ApplyRemoteValues(*remote); });
    // A watched ad must increase GeneralSave::NumAdsReward by 2. An ad that the player has skipped with a ticket or a
    // membership must increase it by 1. AdsManager adds 1 in both cases, so this listener adds 1 for each watched ad.
    Game().GetService<IAdService>()->RewardVideo->OnRewarded.Subscribe([](auto&) { Save::General.AdsReward(); });
    Game().ApplicationPauseEvent.Subscribe(ExcludeSuspendedTime);
}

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
