#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/Search.h"

// How far a mission with several targets has come.
template <NamedEnum Kind>
struct MissionSave {
    int Id = 0;
    Kind Type{};
    int Claim = 0;  // targets whose reward was taken
    int Value = 0;  // what has been counted
    FIELDS(Id, Type, Claim, Value)
    void Reset() { Claim = Value = 0; }
};

// How often a package was bought.
struct PackageSave {
    int Id = 0;
    int Claim = 0;
    FIELDS(Id, Claim)
    void Reset() { Claim = 0; }
};

// How often something was bought for an event's points.
struct ExchangeSave {
    int Id = 0;
    int Value = 0;
    int Claim = 0;
    FIELDS(Id, Value, Claim)
    void Reset() { Value = Claim = 0; }
};

// Adds an entry for each row that has none.
template <class Entry, class Rows>
void AddMissingEntries(std::vector<Entry>& entries, const Rows& rows) {
    for (auto& row : rows) {
        if (FindEntry(entries, row.Id)) continue;
        Entry& entry = entries.emplace_back();
        entry.Id = row.Id;
        if constexpr (requires { entry.Type = row.Type; }) entry.Type = row.Type;
    }
}
// One more claim, if there is such an entry.
template <class Entry>
bool CountClaim(std::vector<Entry>& entries, int id) {
    Entry* entry = FindEntry(entries, id);
    if (entry) entry->Claim++;
    return entry != nullptr;
}
template <class Entry>
void ResetAll(std::vector<Entry>& entries) {
    for (Entry& entry : entries) entry.Reset();
}
// Counts for every mission of that kind.
template <NamedEnum Kind>
void AddMissionProgress(std::vector<MissionSave<Kind>>& missions, Kind type, int value) {
    for (auto& mission : missions)
        if (mission.Type == type) mission.Value += value;
}

// Who has missions is there, and so has logged in once: each day that begins while the event is on counts one more.
template <NamedEnum Kind>
void CountFirstLogin(std::vector<MissionSave<Kind>>& missions) {
    for (auto& mission : missions)
        if (mission.Type == Kind::Login) mission.Value = std::max(mission.Value, 1);
}
// For a new turn of their event.
template <NamedEnum Kind>
void RestartMissions(std::vector<MissionSave<Kind>>& missions) {
    ResetAll(missions);
    CountFirstLogin(missions);
}

// The missions of an event that has a record of its own for them.
template <NamedEnum Kind, auto& Rows, auto& Completed>
class EventMissionsSave : public BaseDataSave {
public:
    std::vector<MissionSave<Kind>> Missions;
    FIELDS(Missions)

    void StackMission(Kind type, int value) {
        AddMissionProgress(Missions, type, value);
        if (type != Kind::KillEnemy) Save::MarkChanged();  // kills are kept when the battle ends
        Completed.Post();
    }
    void SetValueMissionLoginFirstDay() {
        CountFirstLogin(Missions);
        Completed.Post();
        Save::MarkChanged();
    }
    // Adds the missions that the table has gained since, for every event; bingo was the first to need it.
    void GetDataBingoMission() { AddMissingEntries(Missions, Rows); }
    MissionSave<Kind>* GetMission(int id) { return FindEntry(Missions, id); }
    void ClaimMission(int id) {
        CountClaim(Missions, id);
        Save::MarkChanged();
    }
    void ResetMission() {
        RestartMissions(Missions);
        Save::MarkChanged();
    }
    void Fix() override { SetValueMissionLoginFirstDay(); }
};

// The packages of such an event.
template <auto& Rows, auto& Bought>
class EventPackagesSave : public BaseDataSave {
public:
    std::vector<PackageSave> Packages;
    FIELDS(Packages)

    // Adds the packages that the table has gained since; here pizza was the first.
    void GetDataPizzaPackage() { AddMissingEntries(Packages, Rows); }
    PackageSave* GetPackage(int id) { return FindEntry(Packages, id); }
    void BuyPackage(int id) {
        if (CountClaim(Packages, id)) Bought.Post();
    }
    void ResetPackage() {
        ResetAll(Packages);
        Save::MarkChanged();
    }
};
