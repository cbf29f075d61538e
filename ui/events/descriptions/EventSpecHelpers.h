#pragma once
#include "content/Mission.h"
#include "content/seasonal/EventMode.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/events/Missions.h"
#include "ui/events/spec/EventSpec.h"

// Shared parts of the event descriptions.
namespace EventSpecHelpers {

// Returns the window of a permanent event. The calendar only determines its position among the events. The end time is
// also stored in `savedEndTime`.
EventWindow MakeCalendarWindow(EventModeID event, DateTime& savedEndTime);

// Returns an offer that sells one ticket at a time, up to the maximum number of tickets.
TopUp MakeTicketTopUp(DailyLimitSave& limits, const TicketPrices& prices, const int& ticketCount,
                      std::function<void()> addTicket);

// Returns a function that counts the claims of the entry with a given ID.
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

// Returns a pass whose steps all cost the same and whose premium rewards have to be bought. The terms are named after
// Halloween, but their texts fit all events.
template <class Save>
RewardTrack MakeEvenRewardTrack(Save& save, const PassTable& steps, const int& total, std::function<int()> cost,
                                const std::string& product, std::string caption, std::function<void(int)> onClaimed) {
    return {.Saved = RewardTrack::SavedProgress::Create(save),
            .GetStepCount = [&steps] { return steps.size(); },
            .GetStep = [&steps](int step) -> const PassStepEntity& { return steps[step]; },
            .GetStepCost = [cost](int) { return cost(); },
            .Total = total,
            .BoughtPremium = &save.BoughtPremium,
            .Product = product,
            .Caption = std::move(caption),
            .LockToast = "Earn more pumpkins to unlock this reward",
            .Source = "Haloween Pass",
            .OnClaimed = std::move(onClaimed)};
}

// Returns where a daily mission leads. Halloween, Christmas and the daily boss have daily missions.
template <NamedEnum Kind>
Destination GetDailyMissionDestination(Kind type) {
    if (type == Kind::OpenChest) return Destination::Chests;
    if (type == Kind::PlayBattle || type == Kind::DefeatEnemy) return Destination::Play;
    if (type == Kind::UpgradeEquipment) return Destination::Hero;
    if (type == Kind::PlayPvp) return Destination::Arena;
    return type == Kind::Login ? Destination::ClosePanel : Destination::Events;
}

// Returns a function that lists the daily missions. Each of them has one target.
template <class Save, class Rows, class Kind>
auto MakeDailyMissions(Save& save, const Rows& rows, Destination (*getDestination)(Kind)) {
    return [&save, &rows, getDestination] {
        std::vector<EventMission> missions;
        for (auto& row : rows)
            missions.push_back({row.Id, "DailyQuest/" + NameOf(row.Type), GetAmount(save.Mission, row.Type), row.Target,
                                row.Rewards.front(), save.State.at(row.Id), getDestination(row.Type), NameOf(row.Type),
                                row.Target});
        return missions;
    };
}

// Returns a mission with several targets. `claimed` is the number of targets whose rewards were claimed.
template <NamedEnum Kind>
EventMission MakeTieredMission(const TieredMissionRow<Kind>& row, const std::string& termPrefix, int64_t value,
                               int claimed, Destination destination) {
    int tiers = int(row.Targets.size());
    int tier = std::min(claimed, tiers - 1);
    return {row.Id,
            termPrefix + NameOf(row.Type),
            value,
            row.Targets[tier],
            row.Rewards[tier],
            claimed >= tiers,
            destination,
            NameOf(row.Type),
            row.Targets.back()};
}

// Returns where a mission of the pizza, bingo or wheel event leads.
template <NamedEnum Kind>
Destination GetSeasonMissionDestination(Kind type) {
    if (type == Kind::Login) return Destination::None;
    return type == Kind::GachaChest ? Destination::Chests : Destination::Battle;
}

// Returns a function that lists missions with several targets.
template <class Save, class Rows, class Kind>
auto MakeTieredMissions(Save& save, const Rows& rows, std::string termPrefix, Destination (*getDestination)(Kind)) {
    return [&save, &rows, termPrefix, getDestination] {
        std::vector<EventMission> missions;
        for (auto& row : rows)
            if (auto* savedMission = save.GetMission(row.Id))
                missions.push_back(MakeTieredMission(row, termPrefix, savedMission->Value, savedMission->Claim,
                                                     getDestination(row.Type)));
        return missions;
    };
}

// Changes the text of one mission, which counts the event's own battles as well as battles in zones.
template <class Rows, NamedEnum Kind>
auto WithOwnBattlesTerm(Kind battles, Rows missions) {
    return [battles, missions] {
        std::vector<EventMission> list = missions();
        for (EventMission& mission : list)
            if (mission.Kind == NameOf(battles)) mission.Term = "Event/Own_Battles";
        return list;
    };
}

}  // namespace EventSpecHelpers
