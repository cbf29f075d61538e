/*
 * Rebuilds the event periods for a cloud save that has no text for the record "Turns".
 * CreateEventPeriods() sets aside the content of period records that the cloud save did not bring,
 * lets EventPeriods reset the affected events, and then reads that content back.
 */
#include "save/storage/FirstCloudSaves.h"

#include "save/RecordList.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"

namespace {
bool IsInCloudSave(const UserDataCloud& cloudSave, const StoredRecord& record) {
    return record.BelongsToPlayer() && !GetValueOrDefault(cloudSave, record.CloudName).empty();
}

bool HasAnyRecord(const UserDataCloud& cloudSave, const EventDefinition& event) {
    auto isLoaded = [&cloudSave](const StoredRecord& record) { return IsInCloudSave(cloudSave, record); };
    return std::ranges::any_of(event.PeriodRecords, isLoaded) || std::ranges::any_of(event.PersistentRecords, isLoaded);
}
}  // namespace

bool FirstCloudSaves::IsWithoutEventPeriods(const UserDataCloud& cloudSave) {
    // The record list must contain "Turns", because the result is dereferenced directly.
    return !IsInCloudSave(cloudSave, *FindRecord("Turns"));
}

void FirstCloudSaves::CreateEventPeriods(const UserDataCloud& cloudSave) {
    // CreateMissingEventRecords() resets all records of an event, but only those from the cloud save can be out of
    // date. So restore the others afterwards.
    struct RecordContent {
        const StoredRecord& Record;
        Value Content;
    };
    std::vector<RecordContent> recordsToKeep;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!HasAnyRecord(cloudSave, event)) continue;
        // An event of which only persistent records came from the cloud save also gets here. Then
        // all its period records are kept and restored.
        for (const StoredRecord& record : event.PeriodRecords)
            if (!IsInCloudSave(cloudSave, record)) recordsToKeep.push_back({record, record.GetContent()});
        EventPeriods::DeleteRecords(event.Id);
    }
    EventPeriods::CreateMissingEventRecords();
    for (const RecordContent& kept : recordsToKeep) kept.Record.Read(kept.Content);
}
