#pragma once
#include "content/Mission.h"
#include "content/seasonal/EventMode.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/Missions.h"
#include "ui/events/spec/EventSpec.h"

// Functions that several event descriptions share.
namespace EventSpecHelpers {

// Posts On::ReceiveEvent, which announces the claimed rewards of all events in the same way. Before that, each reward
// posts an event of its own with more details, such as On::ReceiveDailyBossPass.
inline void AnnounceClaimedReward() {
    constexpr int noDetails = -1;
    On::ReceiveEvent.Post(noDetails);
}

// Returns the time window of an event that is always active. Its entry in the event calendar restarts as soon as it
// ends, so the window's end time is always in the future. Stores the end time in `endTimeToUpdate`.
EventTimeWindow MakeRepeatingTimeWindow(EventModeID event, DateTime& endTimeToUpdate);

// Returns an offer that sells one ticket at a time, up to the maximum number of tickets. `record` is the record of the
// event in the saved game.
template <class Record>
TopUp MakeTicketTopUp(Record& record, DailyLimitSave& limits, const TicketPrices& prices) {
    return {.Limits = &limits,
            .Prices = &prices,
            .IsFull = [&record](int) { return record.TicketCount() >= Tuning().TicketSystem_MaxTicket; },
            .Grant = [&record](int) { record.AddTicket(); },
            .SpentToast = "FULL_DAILY_LEFT_BUY",
            .FullToast = "FULL_TICKET"};
}

// Returns a function that takes the ID of an entry and returns how often the entry was claimed.
template <class Entry>
std::function<int(int)> MakeClaimCounter(std::vector<Entry>& entries) {
    return [&entries](int id) {
        const Entry* entry = FindEntry(entries, id);
        return entry ? entry->Claim : 0;
    };
}

template <class Rows>
std::function<int(Difficulty)> MakeDropMultiplier(const Rows& modes) {
    return [&modes](Difficulty difficulty) { return modes[difficulty].DropMul; };
}

// Parameters of MakeEvenRewardTrack().
struct EvenRewardTrack {
    const PassTable& Steps;
    std::function<int()> GetStepCost;
    std::function<int()> GetCollectedPoints;
    std::string Product;  // unlocks the premium rewards
    std::string Caption;  // translation key for the cost of a step
    std::function<void(int step)> OnClaimed;
};
// Returns a pass in which all steps have the same cost. The premium rewards must be bought. `save` stores the progress.
template <class Save>
RewardTrack MakeEvenRewardTrack(Save& save, const EvenRewardTrack& track) {
    return {.Saved = RewardTrack::SavedProgress::Create(save),
            .GetStepCount = [&steps = track.Steps] { return steps.size(); },
            .GetStep = [&steps = track.Steps](int step) -> const PassStepEntity& { return steps[step]; },
            .GetStepCost = [getStepCost = track.GetStepCost](int) { return getStepCost(); },
            .GetCollectedPoints = track.GetCollectedPoints,
            .PremiumPurchaseFlag = &save.BoughtPremium,
            .Product = track.Product,
            .Caption = track.Caption,
            .LockToast = "Earn more pumpkins to unlock this reward",  // key of a text that fits all events
            .Source = "Haloween Pass",                                // in analytics, for all events
            .OnClaimed = track.OnClaimed};
}

// Returns the screen that the Go button of a daily mission opens.
template <NamedEnum Kind>
MenuScreen GetScreenForDailyMission(Kind missionType) {
    if (missionType == Kind::OpenChest) return MenuScreen::Chests;
    if (missionType == Kind::PlayBattle || missionType == Kind::DefeatEnemy) return MenuScreen::Play;
    if (missionType == Kind::UpgradeEquipment) return MenuScreen::Hero;
    if (missionType == Kind::PlayPvp) return MenuScreen::Arena;
    return missionType == Kind::Login ? MenuScreen::PreviousScreen : MenuScreen::Events;
}

// Returns the daily missions of an event. Each of these missions has only one target.
template <class Save, class Rows, class Kind>
std::vector<EventMission> GetDailyMissions(const Save& save, const Rows& rows,
                                           MenuScreen (*getScreenForMission)(Kind)) {
    std::vector<EventMission> missions;
    for (auto& row : rows)
        missions.push_back({.Id = row.Id,
                            .Term = "DailyQuest/" + GetEnumName(row.Type),
                            .Value = GetValueOrDefault(save.Mission, row.Type),
                            .Target = row.Target,
                            .Reward = row.Rewards.front(),
                            .IsFullyClaimed = save.State.at(row.Id),
                            .TargetScreen = getScreenForMission(row.Type),
                            .Kind = GetEnumName(row.Type),
                            .LastTarget = row.Target});
    return missions;
}

// Creates a mission with several targets. `claimedCount` is the number of targets whose rewards were claimed.
template <NamedEnum Kind>
EventMission MakeTieredMission(const TieredMissionRow<Kind>& row, const std::string& termPrefix, int64_t value,
                               int claimedCount, MenuScreen screenToOpen) {
    const int targetCount = int(row.Targets.size());
    const int currentTarget = std::min(claimedCount, targetCount - 1);
    return {.Id = row.Id,
            .Term = termPrefix + GetEnumName(row.Type),
            .Value = value,
            .Target = row.Targets[currentTarget],
            .Reward = row.Rewards[currentTarget],
            .IsFullyClaimed = claimedCount >= targetCount,
            .TargetScreen = screenToOpen,
            .Kind = GetEnumName(row.Type),
            .LastTarget = row.Targets.back()};
}

// Returns the screen that the Go button of a mission opens, for the pizza, bingo and wheel events.
template <NamedEnum Kind>
MenuScreen GetScreenForSeasonMission(Kind missionType) {
    if (missionType == Kind::Login) return MenuScreen::None;
    return missionType == Kind::GachaChest ? MenuScreen::Chests : MenuScreen::Battle;
}

// Returns the missions of an event. Each of these missions has several targets.
template <class Save, class Rows, class Kind>
std::vector<EventMission> GetTieredMissions(Save& save, const Rows& rows, const std::string& termPrefix,
                                            MenuScreen (*getScreenForMission)(Kind)) {
    std::vector<EventMission> missions;
    for (auto& row : rows)
        if (auto* savedMission = save.GetMission(row.Id))
            missions.push_back(MakeTieredMission(row, termPrefix, savedMission->Value, savedMission->Claim,
                                                 getScreenForMission(row.Type)));
    return missions;
}

// Replaces the text of the mission that counts battles. The new text says that the event's own battles count, too.
template <NamedEnum Kind>
void MentionEventBattlesInText(std::vector<EventMission>& missions, Kind battleMissionType) {
    for (EventMission& mission : missions)
        if (mission.Kind == GetEnumName(battleMissionType)) mission.Term = "Event/Own_Battles";
}

}  // namespace EventSpecHelpers
