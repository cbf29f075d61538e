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
void TakeRemoteValues(const IRemoteConfigService& remote) {
    for (auto& [name, text] : Save::RemoteConfig.Configs) text = remote.GetValue(name);
    Save::RemoteConfig.MarkFetched();
    Save::MarkChanged();
    On::RemoteConfigComplete.Post();
}

void Note(const std::string& what, const Value::Map& details = {}) { Journal::Write("Statistics", what, details); }

void NoteEach(const std::string& what, int times) {
    for (int i = 0; i < times; i++) Note(what);
}

Value::Map ThisLevel() { return {{"id", Utils::GetIdTrackingEvent()}}; }

int WholeSeconds(TimeSpan time) { return int(time.TotalSeconds()); }

// A level takes no longer because the player was elsewhere meanwhile.
void LeaveOutTimeAway(bool isPaused) {
    if (isPaused) return;
    for (DateTime* began : {&Save::General.LastTimePlay, &Save::General.LastTimePlayBonus})
        *began = began->AddSeconds(App::GetSecondsSuspended());
}
}  // namespace

namespace FirebaseManager {
void Init() {
    auto* remote = Game().GetService<IRemoteConfigService>();
    remote->OnFetchSuccess.Subscribe([remote] { TakeRemoteValues(*remote); });
    // AdsManager counts it too: an ad that was watched is worth two that a ticket or a membership has replaced.
    Game().GetService<IAdService>()->RewardVideo->OnRewarded.Subscribe([](auto&) { Save::General.AdsReward(); });
    Game().ApplicationPauseEvent.Subscribe(LeaveOutTimeAway);
}

void OnLevelStart() { Note("level start", ThisLevel()); }
void OnLevelComplete() {
    Note("level complete", {{"level", Utils::GetIdLevel()},
                            {"zone", Utils::GetIdZone()},
                            {"seconds", WholeSeconds(Save::General.TimePlayLevel())}});
}
void OnLevelLose() { Note("level lose", ThisLevel()); }
void OnLevelReborn() { Note("level reborn", ThisLevel()); }
void OnLevelBonusStart() { Note("bonus start", ThisLevel()); }
void OnLevelBonusComplete() {
    Note("bonus complete",
         {{"id", Utils::GetIdTrackingEvent()}, {"seconds", WholeSeconds(Save::General.TimePlayBonus())}});
}

void OnEquip(int equipmentId) { Note("equip", {{"id", equipmentId}}); }
void OnClaimRewardRookie(int rewardId) { Note("rookie reward", {{"id", rewardId}}); }

void OnTutorial(const std::string& name, int step) { Note("tutorial", {{"name", name}, {"step", step}}); }

void OnStartPvp() { Note("arena start", {{"lastZone", Save::User.LastComplete()}}); }
void OnEndPvp(int place) { Note("arena end", {{"place", place}}); }

void OnPlayTournament() { Note("tournament play"); }
void OnOverPowerTournament() { Note("tournament over power"); }
void OnVictoryTournament() { Note("tournament victory"); }
void OnLoseTournament() { Note("tournament defeat"); }
void OnRankUpTournament(int rankAndStar) { Note("tournament rank up", {{"rankAndStar", rankAndStar}}); }

void OnStartHalloween() { Note("halloween start"); }
void OnKillBossGrimReaper() { Note("halloween boss killed"); }
void OnHalloweenPassLevelUp(int steps) { NoteEach("halloween pass step", steps); }
void OnStartChristmas() { Note("christmas start"); }
void OnChristmasPassLevelUp(int steps) { NoteEach("christmas pass step", steps); }
}  // namespace FirebaseManager
