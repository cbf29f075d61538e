#include "save/storage/CloudCopy.h"

#include "framework/storage/JsonSerializer.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/Purchases.h"

namespace {
struct LoadedRecord {
    const StoredRecord* Record;
    Value Content;
};

// Parses all records of a cloud save. Returns nullopt if a record is damaged.
std::optional<std::vector<LoadedRecord>> ParseRecords(const UserDataCloud& cloudSave) {
    std::vector<LoadedRecord> loadedRecords;
    for (const StoredRecord& record : GetAllRecords()) {
        if (!record.BelongsToPlayer()) continue;
        const std::string text = GetValueOrDefault(cloudSave, record.CloudName);
        if (text.empty()) continue;
        std::optional<Value> content = JsonSerializer().Deserialize(text);
        if (!content || !record.CanRead(*content)) return {};
        loadedRecords.push_back({.Record = &record, .Content = std::move(*content)});
    }
    return loadedRecords;
}

void ReplaceContent(const std::vector<LoadedRecord>& loadedRecords) {
    for (const LoadedRecord& loaded : loadedRecords) loaded.Record->ReplaceContent(loaded.Content);
}

bool IsLoaded(const std::vector<LoadedRecord>& loadedRecords, const std::string& recordName) {
    return std::ranges::any_of(loadedRecords,
                               [&recordName](const LoadedRecord& loaded) { return loaded.Record->Name == recordName; });
}

// Determines the event periods of a cloud save from one of the first versions, which stored none. This can reset the
// records of events. Only changes records that the cloud save contains.
void DetermineEventPeriods(const std::vector<LoadedRecord>& loadedRecords) {
    auto isLoaded = [&loadedRecords](const StoredRecord& record) { return IsLoaded(loadedRecords, record.Name); };
    std::vector<LoadedRecord> recordsToKeep;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool isEventInCloudSave = std::ranges::any_of(event.PeriodRecords, isLoaded) ||
                                        std::ranges::any_of(event.PersistentRecords, isLoaded);
        if (!isEventInCloudSave) continue;
        Save::Turns.Of.erase(event.Id);
        for (const StoredRecord& record : event.PeriodRecords)
            if (!isLoaded(record)) recordsToKeep.push_back({.Record = &record, .Content = record.GetContent()});
    }
    Save::Turns.CreateMissingRecords();
    for (const LoadedRecord& kept : recordsToKeep) kept.Record->Read(kept.Content);
}

void ReplaceSavedGame(const std::vector<LoadedRecord>& loadedRecords, const std::string& newOwnerId) {
    ReplaceContent(loadedRecords);
    const bool hasEventPeriods = IsLoaded(loadedRecords, "Turns");
    if (!hasEventPeriods) DetermineEventPeriods(loadedRecords);
    if (!newOwnerId.empty()) Save::General.SetPlayer(newOwnerId);
    DamagedRecords::Clear();
    DatasaveManager::RepairAllRecords();
}
}  // namespace

namespace DatasaveManager {

UserDataCloud NewUserDataCloud() {
    // The dates of events may have changed since the last check.
    EventPeriods::OpenCurrentPeriods();
    UserDataCloud cloudSave;
    for (const StoredRecord& record : GetAllRecords())
        if (record.BelongsToPlayer()) cloudSave[record.CloudName] = JsonSerializer().Serialize(record.GetContent());
    return cloudSave;
}

bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& newOwnerId) {
    const std::optional<std::vector<LoadedRecord>> loadedRecords = ParseRecords(cloudSave);
    if (!loadedRecords) return false;
    const std::string previousGuest = Save::General.Guest;
    const std::string accountOfPreviousGuest = Save::General.LeftBy;
    ReplaceSavedGame(*loadedRecords, newOwnerId);
    // The owner of the cloud save also becomes an owner of the payments that the guest has made on this device. If the
    // guest has signed out of an account before, this account becomes an owner instead.
    const std::string ownerOfCloudSave = Save::General.Player;
    Purchases::AddPaymentOwner(previousGuest,
                               accountOfPreviousGuest.empty() ? ownerOfCloudSave : accountOfPreviousGuest);
    Purchases::RestoreMissingPurchases();
    // Also save the state of the run, which belongs to the loaded saved game.
    DatasaveManager::Save();
    return true;
}

}  // namespace DatasaveManager
