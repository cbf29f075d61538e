// Converts the player's records to a cloud save, and replaces them by those of a cloud save.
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
const std::string EventPeriodsRecord = "Turns";

struct RecordContent {
    const StoredRecord* Record;
    Value Content;
};

// Parses all records of a cloud save. Returns nullopt if a record is damaged.
std::optional<std::vector<RecordContent>> ParseRecords(const UserDataCloud& cloudSave) {
    std::vector<RecordContent> loadedRecords;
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

bool IsLoaded(const std::vector<RecordContent>& loadedRecords, const std::string& recordName) {
    return std::ranges::any_of(
        loadedRecords, [&recordName](const RecordContent& loaded) { return loaded.Record->Name == recordName; });
}

// Returns the events that have at least one record in the cloud save.
std::vector<const EventDefinition*> GetLoadedEvents(const std::vector<RecordContent>& loadedRecords) {
    auto isLoaded = [&loadedRecords](const StoredRecord& record) { return IsLoaded(loadedRecords, record.Name); };
    std::vector<const EventDefinition*> loadedEvents;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool isEventLoaded = std::ranges::any_of(event.PeriodRecords, isLoaded) ||
                                   std::ranges::any_of(event.PersistentRecords, isLoaded);
        if (isEventLoaded) loadedEvents.push_back(&event);
    }
    return loadedEvents;
}

// Called after loading a cloud save from one of the first versions, which did not store event periods. Creates the
// event periods. This resets all records of an event whose data belongs to an earlier period. So first copies the
// records that the cloud save does not contain, and restores them afterwards.
void RecreateEventPeriods(const std::vector<RecordContent>& loadedRecords) {
    std::vector<RecordContent> recordsToKeep;
    for (const EventDefinition* event : GetLoadedEvents(loadedRecords)) {
        for (const StoredRecord& record : event->PeriodRecords)
            if (!IsLoaded(loadedRecords, record.Name)) recordsToKeep.push_back({&record, record.GetContent()});
        EventPeriods::DeleteRecords(event->Id);
    }
    EventPeriods::CreateMissingEventRecords();
    for (const RecordContent& kept : recordsToKeep) kept.Record->Read(kept.Content);
}

void ReplaceSavedGame(const std::vector<RecordContent>& loadedRecords, const std::string& newOwnerId) {
    for (const RecordContent& loaded : loadedRecords) loaded.Record->ReplaceContent(loaded.Content);
    const bool hasEventPeriods = IsLoaded(loadedRecords, EventPeriodsRecord);
    if (!hasEventPeriods) RecreateEventPeriods(loadedRecords);
    if (!newOwnerId.empty()) Save::General.SetOwner(newOwnerId);
    DamagedRecords::Clear();
    DatasaveManager::RepairAllRecords();
}

// Called after a cloud save has replaced `previousSave`. If a guest has made payments in the previous saved game, adds
// another owner to them. This is the account that owns the cloud save. If the player had signed out of an account
// before playing as the guest, that account becomes the new owner instead.
void AssignGuestPaymentsToAccount(const GeneralSave& previousSave) {
    const std::string& cloudSaveOwnerId = Save::General.OwnerId;
    const bool hadSignedOut = !previousSave.SignedOutAccountId.empty();
    Purchases::AddOwnerToPayments(previousSave.GuestId,
                                  hadSignedOut ? previousSave.SignedOutAccountId : cloudSaveOwnerId);
}
}  // namespace

namespace DatasaveManager {

UserDataCloud NewUserDataCloud() {
    // The dates of events may have changed since the last check.
    EventPeriods::SwitchPeriodsIfDue();
    UserDataCloud cloudSave;
    for (const StoredRecord& record : GetAllRecords())
        if (record.BelongsToPlayer()) cloudSave[record.CloudName] = JsonSerializer().Serialize(record.GetContent());
    return cloudSave;
}

bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& newOwnerId) {
    const std::optional<std::vector<RecordContent>> loadedRecords = ParseRecords(cloudSave);
    if (!loadedRecords) return false;
    const GeneralSave previousSave = Save::General;
    ReplaceSavedGame(*loadedRecords, newOwnerId);
    AssignGuestPaymentsToAccount(previousSave);
    Purchases::RestoreMissingPurchases();
    // Also save the state of the run, which belongs to the loaded saved game.
    DatasaveManager::Save();
    return true;
}

}  // namespace DatasaveManager
