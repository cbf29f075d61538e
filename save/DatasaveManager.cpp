#include "save/DatasaveManager.h"

#include "engine/Step.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "framework/storage/StoredList.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/quests/Quest.h"
#include "save/storage/DamagedRecords.h"
#include "save/storage/Layouts.h"
#include "save/storage/Recovery.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/Purchases.h"

namespace {
// General and RemoteConfig are loaded before the tables.
const size_t EarlyRecordCount = 2;

std::unique_ptr<SaveService> service;
// Storage of an earlier game version while its records are being loaded; otherwise nullptr.
std::unique_ptr<SaveService> olderService;

// Names of all records at the last write.
const StoredList<std::string> storedRecordNames("RecordNames");
// Names of the records that must exist at this start. If one of them is missing, it was lost.
std::vector<std::string> expectedRecordNames;

std::vector<std::string> GetAllRecordNames() {
    std::vector<std::string> names;
    for (const StoredRecord& record : GetAllRecords()) names.push_back(record.Name);
    return names;
}

std::vector<std::string> GetExpectedRecordNames() {
    const bool wereNamesLost = storedRecordNames.IsEmpty() && Preferences::WasDamaged();
    return wereNamesLost ? GetAllRecordNames() : storedRecordNames.Read();
}

// Preference keys of one-time changes to records. A key is set to 0 after its change was applied. RestoreChangeMarks()
// restores lost keys, so that no change is applied twice.
const char* const AppliedChanges[] = {"1.5.3", "2.1.0", "2.1.1"};
void RestoreChangeMarks() {
    const bool isFirstStart = expectedRecordNames.empty();
    if (isFirstStart || olderService) return;
    for (const char* version : AppliedChanges)
        if (!Preferences::HasKey(version)) Preferences::Set(version, 0);
}

// Tracks whether a record has to be written.
struct RecordState {
    bool IsSaveRequested = false;  // Save() was called
    Value LastWrittenContent;
};
std::vector<RecordState> recordStates;  // in the order of GetAllRecords()
size_t loadedCount = 0;                 // number of records loaded so far, in the same order
bool isWriteScheduled = false;

bool AreAllRecordsLoaded() { return !recordStates.empty() && loadedCount == recordStates.size(); }

Value GetContentToStore(const StoredRecord& record) {
    Value content = record.Write();
    content.SetMember("$type", record.ClassName);
    return content;
}

// Reads a record from the storage. If this fails, returns false and sets `error` to the reason.
bool ReadRecord(const StoredRecord& record, SaveService& storage, std::string& error) {
    if (!storage.Exists(record.StorageKey)) {
        error = "it is missing";
        return false;
    }
    try {
        std::optional<Value> content = storage.Load(record.StorageKey);
        const Value* className = content ? content->FindMember("$type") : nullptr;
        if (className && className->ToText() != record.ClassName) error = "it contains a record of another class";
        else if (!content || !record.Read(*content)) error = "its content is invalid";
    } catch (const std::exception& exception) {
        error = exception.what();
    }
    return error.empty();
}

// Loads the next record. If an existing record was lost or damaged, resets it and returns false.
bool LoadNextRecord() {
    const StoredRecord& record = GetAllRecords()[loadedCount];
    RecordState& state = recordStates[loadedCount];
    loadedCount++;
    record.Reset();
    state = {};

    SaveService& storage = olderService ? *olderService : *service;
    std::string error;
    if (ReadRecord(record, storage, error)) {
        state.LastWrittenContent = GetContentToStore(record);
        return true;
    }
    record.Reset();
    DatasaveManager::SaveRecord(record.Record);
    const bool isNewRecord = !storage.Exists(record.StorageKey) && !Contains(expectedRecordNames, record.Name);
    if (isNewRecord) return true;
    LogError("[DatasaveManager] The record " + record.StorageKey + " cannot be read and was reset: " + error);
    DamagedRecords::Add(record, storage.Saver->Load(storage.GetKey(record.StorageKey)));
    return false;
}

// Loads all records that need the tables. Returns the records that were lost or damaged.
std::vector<BaseDataSave*> LoadRemainingRecords() {
    std::vector<BaseDataSave*> lostRecords;
    loadedCount = EarlyRecordCount;
    while (loadedCount < recordStates.size()) {
        BaseDataSave& record = GetAllRecords()[loadedCount].Record;
        const bool isIntact = LoadNextRecord();
        if (!isIntact) lostRecords.push_back(&record);
    }
    return lostRecords;
}

// Writes a record if its content has changed since the last write. Returns whether it was written.
bool WriteRecordIfChanged(const StoredRecord& record, RecordState& state) {
    const bool shouldWrite = state.IsSaveRequested || !record.Record.ContainsRunState();
    state.IsSaveRequested = false;
    if (!shouldWrite) return false;
    Value content = GetContentToStore(record);
    if (content == state.LastWrittenContent) return false;
    service->Save(record.StorageKey, content);
    state.LastWrittenContent = std::move(content);
    return true;
}

void WriteChangedRecords() {
    Hold transaction = Preferences::BeginTransaction();
    bool hasWrittenRecord = false;
    for (size_t i = 0; i < recordStates.size(); i++)
        if (WriteRecordIfChanged(GetAllRecords()[i], recordStates[i])) hasWrittenRecord = true;
    if (hasWrittenRecord) {
        // Save the game clock as well. Otherwise, it could go back by up to a minute when the device restarts.
        UnbiasedTime::SaveCurrentTime();
        RunAtEndOfStep([] { On::RecordsChanged.Post(); });
    }
    const std::vector<std::string> recordNames = GetAllRecordNames();
    if (storedRecordNames.Read() != recordNames) storedRecordNames.Write(recordNames);
}

// Calls `function` for each time that is stored in a record.
void ForEachStoredTime(const std::function<void(StoredTime)>& function) {
    for (const StoredRecord& stored : GetAllRecords())
        for (const StoredTime& time : stored.Record.GetStoredTimes()) function(time);
}

void ClampFutureTimes() { ForEachStoredTime(UnbiasedTime::ClampFutureTime); }

// Corrects the times in all records after a time server has reported the true time.
void CorrectStoredTimes() {
    if (!AreAllRecordsLoaded()) return;
    Hold transaction = Preferences::BeginTransaction();
    const std::optional<UncertainPeriod> uncertainPeriod = UnbiasedTime::TakeUncertainPeriod();
    if (!uncertainPeriod) return;
    ForEachStoredTime([&](StoredTime time) { uncertainPeriod->CorrectTime(time); });
    Purchases::CorrectPaymentTimes(*uncertainPeriod);
    ClampFutureTimes();
    DatasaveManager::FlushPendingWrites();
}
const Subscription timeCorrected = On::TimeCorrected.Listen(CorrectStoredTimes);

// Calls a method on every record. If the method throws, restores that record and continues with the next one.
void CallOnAllRecords(void (BaseDataSave::*method)()) {
    for (const StoredRecord& stored : GetAllRecords()) {
        const Value originalContent = stored.Write();
        try {
            (stored.Record.*method)();
        } catch (const std::exception& exception) {
            LogException(
                "[DatasaveManager] The record " + stored.StorageKey + " could not be updated and stays unchanged",
                exception);
            stored.Reset();
            stored.Read(originalContent);
        }
    }
}

// Grants the rewards of finished missions that the player did not claim, before the missions are reset for a new day.
void GrantUnclaimedMissions() {
    ::Save::QuestDaily.GrantUnclaimedRewards();
    for (const EventDefinition& event : EventDefinition::GetAll()) event.GrantUnclaimedMissionRewards();
}
std::map<GameEvent, EventPeriod> GetOpenEventPeriods() {
    std::map<GameEvent, EventPeriod> openPeriods;
    for (const EventDefinition& event : EventDefinition::GetAll())
        openPeriods[event.Id] = EventPeriods::GetOpenPeriod(event.Id);
    return openPeriods;
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& legacySaveFolder) {
    service = Layouts::OpenCurrentStorage();
    olderService = Layouts::HasRecords(*service) ? nullptr : Layouts::FindLegacyStorage(legacySaveFolder);
    if (olderService) service = Layouts::OpenStorage(Layouts::DefaultPath);
    expectedRecordNames = GetExpectedRecordNames();
    recordStates.assign(GetAllRecords().size(), {});
    loadedCount = 0;
    while (loadedCount < EarlyRecordCount) LoadNextRecord();
}

void AfterInit() {
    Hold transaction = Preferences::BeginTransaction();
    RestoreChangeMarks();
    const std::vector<BaseDataSave*> lostRecords = LoadRemainingRecords();
    if (olderService) {
        olderService.reset();
        SaveAllRecords();
    }
    Layouts::MarkAsCurrentStorage(*service);
    // Correct the times first, because lost records are restored from the times in other records.
    CorrectStoredTimes();
    for (BaseDataSave* record : lostRecords) Recovery::RestoreRecordFromOthers(*record);
    for (const std::string& itemName : Recovery::FindUnknownItemNames()) DamagedRecords::AddUnknownItem(itemName);
    Fix();
    FlushPendingWrites();
}

void Save() {
    for (const StoredRecord& stored : GetAllRecords()) stored.Record.Save();
}

void SaveAllRecords() {
    for (RecordState& state : recordStates) state.LastWrittenContent = {};
    Save();
}

void SaveRecord(BaseDataSave& record) {
    for (size_t i = 0; i < recordStates.size(); i++)
        if (&GetAllRecords()[i].Record == &record) recordStates[i].IsSaveRequested = true;
    ScheduleFlush();
}

void ScheduleFlush() {
    if (recordStates.empty() || isWriteScheduled) return;
    isWriteScheduled = true;
    RunAtEndOfStep([] { FlushPendingWrites(); });
}

std::string GetStorageKey(const StoredRecord& record) { return service->GetKey(record.StorageKey); }

bool FlushPendingWrites() {
    isWriteScheduled = false;
    if (!AreAllRecordsLoaded()) return true;
    WriteChangedRecords();
    return Preferences::IsOpen() && !Preferences::HasUnsavedChanges();
}

void RepairAllRecords() {
    ClampFutureTimes();
    CallOnAllRecords(&BaseDataSave::Fix);
    // Restart the calendar after Fix(), which needs the old calendar to repair events that were stored by the first
    // versions.
    ::Save::General.RestartEventCalendarIfExpired();
    RunDailyResetIfDue();
    EventPeriods::OpenCurrentPeriods();
}

void Fix() {
    RepairAllRecords();
    Purchases::RestorePermanentPurchases();
}

void RunDailyResetIfDue() {
    const bool isNewDay = UnbiasedTime::HasDayPassedSince(::Save::General.LastTimeOut);
    if (!isNewDay) return;
    GrantUnclaimedMissions();
    const std::map<GameEvent, EventPeriod> previousPeriods = GetOpenEventPeriods();
    // Close ended event periods first, so that today's login does not count for them.
    EventPeriods::OpenCurrentPeriods();
    // Count today's login for the event periods that were already open. New periods counted it when they opened.
    for (auto& [event, period] : previousPeriods)
        if (EventPeriods::IsPeriodOpen(event, period))
            EventPeriods::RecordPlayerActionForEvent(event, PlayerAction::Login);
    CallOnAllRecords(&BaseDataSave::NextDay);
    On::DayStarted.Post();
}

}  // namespace DatasaveManager
