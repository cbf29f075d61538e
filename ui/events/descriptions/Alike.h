#pragma once
#include "content/Mission.h"
#include "content/seasonal/EventMode.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/events/Missions.h"
#include "ui/events/spec/EventSpec.h"

// What the descriptions of several events have in common.
namespace Alike {

// Open whenever the player comes. The calendar's turns only put it in its place among the events; the record is told of
// their ends, too.
EventWindow ByCalendar(EventModeID event, DateTime& kept);

// One ticket at a time, up to the most that one may hold.
TopUp Tickets(DailyLimitSave& limits, const TicketPrices& prices, const int& held, std::function<void()> add);

// How often the entry of that id was claimed.
template <class Entry>
std::function<int(int)> Claims(std::vector<Entry>& entries) {
    return [&entries](int id) {
        const Entry* entry = FindEntry(entries, id);
        return entry ? entry->Claim : 0;
    };
}

template <class Rows>
std::function<int(Difficulty)> DropMul(const Rows& modes) {
    return [&modes](Difficulty difficulty) { return modes[difficulty].DropMul; };
}

// A pass whose steps all cost the same, and whose premium side is bought. Its term and its source are named after the
// first such event; what players read fits all of them.
template <class Save>
RewardTrack EvenTrack(Save& save, const PassTable& steps, const int& total, std::function<int()> cost,
                      const std::string& product, std::string caption, std::function<void(int)> claimed) {
    return {.Kept = RewardTrack::Marks::Of(save),
            .Steps = [&steps] { return steps.size(); },
            .Step = [&steps](int step) -> const PassStepEntity& { return steps[step]; },
            .Cost = [cost](int) { return cost(); },
            .Total = total,
            .BoughtPremium = &save.BoughtPremium,
            .Product = product,
            .Caption = std::move(caption),
            .LockToast = "Earn more pumpkins to unlock this reward",
            .Source = "Haloween Pass",
            .Claimed = std::move(claimed)};
}

// Where the missions lead that Halloween, Christmas and the daily boss set anew each day.
template <NamedEnum Kind>
Way DailyWay(Kind type) {
    if (type == Kind::OpenChest) return Way::Chests;
    if (type == Kind::PlayBattle || type == Kind::DefeatEnemy) return Way::Play;
    if (type == Kind::UpgradeEquipment) return Way::Hero;
    if (type == Kind::PlayPvp) return Way::Arena;
    return type == Kind::Login ? Way::Out : Way::Events;
}

// Those missions: one target each.
template <class Save, class Rows, class Kind>
auto DailyMissions(Save& save, const Rows& rows, Way (*wayOf)(Kind)) {
    return [&save, &rows, wayOf] {
        std::vector<EventMission> missions;
        for (auto& row : rows)
            missions.push_back({row.Id, "DailyQuest/" + NameOf(row.Type), GetAmount(save.Mission, row.Type), row.Target,
                                row.Rewards.front(), save.State.at(row.Id), wayOf(row.Type), NameOf(row.Type),
                                row.Target});
        return missions;
    };
}

// A mission with several targets, of which so many were claimed.
template <NamedEnum Kind>
EventMission Tier(const TieredMissionRow<Kind>& row, const std::string& terms, int64_t value, int claimed, Way way) {
    int tiers = int(row.Targets.size());
    int tier = std::min(claimed, tiers - 1);
    return {
        row.Id,           terms + NameOf(row.Type), value, row.Targets[tier], row.Rewards[tier], claimed >= tiers, way,
        NameOf(row.Type), row.Targets.back()};
}

// Where the missions of pizza, bingo and wheel lead.
template <NamedEnum Kind>
Way SeasonWay(Kind type) {
    if (type == Kind::Login) return Way::None;
    return type == Kind::GachaChest ? Way::Chests : Way::Battle;
}

// Those missions, and the titan's: several targets each.
template <class Save, class Rows, class Kind>
auto TieredMissions(Save& save, const Rows& rows, std::string terms, Way (*wayOf)(Kind)) {
    return [&save, &rows, terms, wayOf] {
        std::vector<EventMission> missions;
        for (auto& row : rows)
            if (auto* kept = save.GetMission(row.Id))
                missions.push_back(Tier(row, terms, kept->Value, kept->Claim, wayOf(row.Type)));
        return missions;
    };
}

// The same missions, of which one counts the battles of the event itself beside those in the zones, and says so.
template <class Rows, NamedEnum Kind>
auto CountingOwnBattles(Kind battles, Rows missions) {
    return [battles, missions] {
        std::vector<EventMission> all = missions();
        for (EventMission& mission : all)
            if (mission.Kind == NameOf(battles)) mission.Term = "Event/Own_Battles";
        return all;
    };
}

}  // namespace Alike
