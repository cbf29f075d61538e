#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/Search.h"

// The state of a mission with several targets.
template <NamedEnum Kind>
struct MissionSave {
    int Id = 0;
    Kind Type{};
    int Claim = 0;  // number of claimed targets
    int Value = 0;  // current progress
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

// How often the player has exchanged event tokens for an item.
struct ExchangeSave {
    int Id = 0;
    int Value = 0;
    int Claim = 0;
    FIELDS(Id, Value, Claim)
    void Reset() { Value = Claim = 0; }
};

// Adds an entry for each table row that does not have one.
template <class Entry, class Rows>
void AddMissingEntries(std::vector<Entry>& entries, const Rows& tableRows) {
    for (auto& row : tableRows) {
        if (FindEntry(entries, row.Id)) continue;
        Entry& entry = entries.emplace_back();
        entry.Id = row.Id;
        if constexpr (requires { entry.Type = row.Type; }) entry.Type = row.Type;
    }
}
// Increases the claim count of an entry. Returns false if the entry does not exist.
template <class Entry>
bool IncrementClaimCount(std::vector<Entry>& entries, int entryId) {
    Entry* entry = FindEntry(entries, entryId);
    if (entry) entry->Claim++;
    return entry != nullptr;
}
template <class Entry>
void ResetEntries(std::vector<Entry>& entries) {
    for (Entry& entry : entries) entry.Reset();
}
// Adds `progress` to the progress of all missions of this kind.
template <NamedEnum Kind>
void AddMissionProgress(std::vector<MissionSave<Kind>>& missions, Kind missionType, int progress) {
    for (auto& mission : missions)
        if (mission.Type == missionType) mission.Value += progress;
}

// Counts the login on the first day of an event period. The daily reset counts all other logins.
template <NamedEnum Kind>
void AddFirstLoginProgress(std::vector<MissionSave<Kind>>& missions) {
    for (auto& mission : missions)
        if (mission.Type == Kind::Login) mission.Value = std::max(mission.Value, 1);
}
// Resets the missions for a new event period.
template <NamedEnum Kind>
void RestartMissions(std::vector<MissionSave<Kind>>& missions) {
    ResetEntries(missions);
    AddFirstLoginProgress(missions);
}

// Base class for events that store their missions in a separate record.
template <NamedEnum Kind, auto& Rows, auto& Completed>
class EventMissionsSave : public BaseDataSave {
public:
    std::vector<MissionSave<Kind>> Missions;
    FIELDS(Missions)

    void StackMission(Kind missionType, int progressToAdd = 1) {
        AddMissionProgress(Missions, missionType, progressToAdd);
        // Defeated enemies are not saved until the battle ends.
        if (missionType != Kind::KillEnemy) Save::MarkRecordsChanged();
        Completed.Post();
    }
    void SetValueMissionLoginFirstDay() {
        AddFirstLoginProgress(Missions);
        Completed.Post();
        Save::MarkRecordsChanged();
    }
    // Adds missions that are new in the table.
    void AddMissingMissions() { AddMissingEntries(Missions, Rows); }
    void GetDataBingoMission() { AddMissingMissions(); }
    MissionSave<Kind>* GetMission(int missionId) { return FindEntry(Missions, missionId); }
    void ClaimMission(int missionId) {
        IncrementClaimCount(Missions, missionId);
        Save::MarkRecordsChanged();
    }
    void ResetMission() {
        RestartMissions(Missions);
        Save::MarkRecordsChanged();
    }
    void BringUpToDate() override { SetValueMissionLoginFirstDay(); }
};

// Base class for events that store their packages in a separate record.
template <auto& Rows, auto& Bought>
class EventPackagesSave : public BaseDataSave {
public:
    std::vector<PackageSave> Packages;
    FIELDS(Packages)

    // Adds packages that are new in the table.
    void AddMissingPackages() { AddMissingEntries(Packages, Rows); }
    void GetDataPizzaPackage() { AddMissingPackages(); }
    PackageSave* GetPackage(int packageId) { return FindEntry(Packages, packageId); }
    void BuyPackage(int packageId) {
        if (IncrementClaimCount(Packages, packageId)) Bought.Post();
    }
    void ResetPackage() {
        ResetEntries(Packages);
        Save::MarkRecordsChanged();
    }
};
