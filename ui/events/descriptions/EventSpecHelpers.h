#pragma once
#include "content/Mission.h"
#include "content/seasonal/EventMode.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/events/Missions.h"
#include "ui/events/spec/EventSpec.h"

// What the descriptions of several events have in common.
namespace EventSpecHelpers {

// Open whenever the player comes. The calendar's turns only put it in its place among the events; the record is told of
// their ends, too.
EventWindow MakeCalendarWindow(EventModeID event, DateTime& savedEndTime);

// One ticket at a time, up to the most that one may hold.
TopUp MakeTicketTopUp(DailyLimitSave& limits, const TicketPrices& prices, const int& ticketCount,
                      std::function<void()> addTicket);

// How often the entry of that id was claimed.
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

// A pass whose steps all cost the same, and whose premium side is bought. Its term and its source are named after the
// first such event; what players read fits all of them.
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

// Where the missions lead that Halloween, Christmas and the daily boss set anew each day.
template <NamedEnum Kind>
Destination GetDailyMissionDestination(Kind type) {
    if (type == Kind::OpenChest) return Destination::Chests;
    if (type == Kind::PlayBattle || type == Kind::DefeatEnemy) return Destination::Play;
    if (type == Kind::UpgradeEquipment) return Destination::Hero;
    if (type == Kind::PlayPvp) return Destination::Arena;
    return type == Kind::Login ? Destination::ClosePanel : Destination::Events;
}

// Those missions: one target each.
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

// A mission with several targets, of which so many were claimed.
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

// Where the missions of pizza, bingo and wheel lead.
template <NamedEnum Kind>
Destination GetSeasonMissionDestination(Kind type) {
    if (type == Kind::Login) return Destination::None;
    return type == Kind::GachaChest ? Destination::Chests : Destination::Battle;
}

// Those missions, and the titan's: several targets each.
template <class Save, class Rows, class Kind>
auto MakeTieredMissions(Save& save, const Rows& rows, std::string termPrefix, Destination (*getDestination)(Kind)) {
    return [&save, &rows, termPrefix, getDestination] {
        std::vector<EventMission> missions;
        for (auto& row : rows)
            if (auto* kept = save.GetMission(row.Id))
                missions.push_back(
                    MakeTieredMission(row, termPrefix, kept->Value, kept->Claim, getDestination(row.Type)));
        return missions;
    };
}

// The same missions, of which one counts the battles of the event itself beside those in the zones, and says so.
template <class Rows, NamedEnum Kind>
auto WithOwnBattlesTerm(Kind battles, Rows missions) {
    return [battles, missions] {
        std::vector<EventMission> all = missions();
        for (EventMission& mission : all)
            if (mission.Kind == NameOf(battles)) mission.Term = "Event/Own_Battles";
        return all;
    };
}

}  // namespace EventSpecHelpers
