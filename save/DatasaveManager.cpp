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
// Index of the first record that is loaded after the tables. The records before it, General and RemoteConfig, determine
// which tables are loaded.
const size_t FirstRecordAfterTables = 2;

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
bool areAllRecordsLoaded = false;
bool isWriteScheduled = false;

Value GetContentToStore(const StoredRecord& record) {
    Value content = record.Write();
    content.SetMember("$type", record.ClassName);
    return content;
}

// Reads a record from the storage. Throws an exception with the reason if this fails.
void ReadRecord(const StoredRecord& record, SaveService& storage) {
    if (!storage.Exists(record.StorageKey)) throw std::runtime_error("it is missing");
    const std::optional<Value> content = storage.Load(record.StorageKey);
    if (!content) throw std::runtime_error("its content is invalid");
    const Value* className = content->FindMember("$type");
    const bool hasOtherClass = className && className->ToText() != record.ClassName;
    if (hasOtherClass) throw std::runtime_error("it contains a record of another class");
    if (!record.Read(*content)) throw std::runtime_error("its content is invalid");
}

// Returns false and sets `error` to the reason if the record cannot be read.
bool TryReadRecord(const StoredRecord& record, SaveService& storage, std::string& error) {
    try {
        ReadRecord(record, storage);
        return true;
    } catch (const std::exception& exception) {
        error = exception.what();
        return false;
    }
}

void ReplaceByNewRecord(const StoredRecord& record) {
    record.Reset();
    DatasaveManager::SaveRecord(record.Record);
}

// Loads a record, or replaces it by a new one if it cannot be read. Returns false if the player has lost data, because
// the record existed before.
bool LoadRecord(size_t recordIndex) {
    const StoredRecord& record = GetAllRecords()[recordIndex];
    SaveService& storage = olderService ? *olderService : *service;
    recordStates[recordIndex] = {};
    record.Reset();
    std::string error;
    if (TryReadRecord(record, storage, error)) {
        recordStates[recordIndex].LastWrittenContent = GetContentToStore(record);
        return true;
    }
    ReplaceByNewRecord(record);
    const bool existedBefore = storage.Exists(record.StorageKey) || Contains(expectedRecordNames, record.Name);
    if (!existedBefore) return true;
    LogError("[DatasaveManager] The record " + record.StorageKey + " cannot be read and was reset: " + error);
    DamagedRecords::Add(record, storage.Saver->Load(storage.GetKey(record.StorageKey)));
    return false;
}

// Loads all records that need the tables. Returns the records that were lost or damaged.
std::vector<BaseDataSave*> LoadRecordsAfterTables() {
    std::vector<BaseDataSave*> lostRecords;
    for (size_t i = FirstRecordAfterTables; i < recordStates.size(); i++) {
        const bool isIntact = LoadRecord(i);
        if (!isIntact) lostRecords.push_back(&GetAllRecords()[i].Record);
    }
    return lostRecords;
}

// Writes a record if its content has changed since the last write. Returns whether it was written.
bool WriteRecordIfChanged(const StoredRecord& stored, RecordState& state) {
    const bool isCompleteOnlyWhenSaved = stored.Record.ContainsRunState();
    const bool isComplete = state.IsSaveRequested || !isCompleteOnlyWhenSaved;
    state.IsSaveRequested = false;
    if (!isComplete) return false;
    Value content = GetContentToStore(stored);
    if (content == state.LastWrittenContent) return false;
    service->Save(stored.StorageKey, content);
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
    if (!areAllRecordsLoaded) return;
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
            stored.ReplaceContent(originalContent);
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

// Counts today's login for the event periods that have been open since `previousPeriods` was determined. A new period
// counts the login when it opens.
void CountLoginForContinuedPeriods(const std::map<GameEvent, EventPeriod>& previousPeriods) {
    for (auto& [event, period] : previousPeriods)
        if (EventPeriods::IsPeriodOpen(event, period))
            EventPeriods::RecordPlayerActionForEvent(event, PlayerAction::Login);
}

// Moves the records from the storage of an earlier game version to the current storage.
void LeaveOlderStorage() {
    if (!olderService) return;
    olderService.reset();
    DatasaveManager::SaveAllRecords();
}

void RecoverLostRecords(const std::vector<BaseDataSave*>& lostRecords) {
    for (BaseDataSave* record : lostRecords) Recovery::RestoreRecordFromOthers(*record);
    for (const std::string& itemName : Recovery::FindUnknownItemNames()) DamagedRecords::AddUnknownItem(itemName);
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& legacySaveFolder) {
    service = Layouts::OpenCurrentStorage();
    olderService = Layouts::HasRecords(*service) ? nullptr : Layouts::FindLegacyStorage(legacySaveFolder);
    if (olderService) service = Layouts::OpenStorage(Layouts::DefaultPath);
    expectedRecordNames = GetExpectedRecordNames();
    recordStates.assign(GetAllRecords().size(), {});
    areAllRecordsLoaded = false;
    for (size_t i = 0; i < FirstRecordAfterTables; i++) LoadRecord(i);
}

void AfterInit() {
    Hold transaction = Preferences::BeginTransaction();
    RestoreChangeMarks();
    const std::vector<BaseDataSave*> lostRecords = LoadRecordsAfterTables();
    areAllRecordsLoaded = true;
    LeaveOlderStorage();
    Layouts::MarkAsCurrentStorage(*service);
    // Correct the times first, because lost records are recovered from the times in other records.
    CorrectStoredTimes();
    RecoverLostRecords(lostRecords);
    RepairAllRecords();
    Purchases::RestorePermanentPurchases();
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
    if (!areAllRecordsLoaded) return true;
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
    const DateTime lastDailyReset = ::Save::General.LastTimeOut;
    if (!UnbiasedTime::HasDayPassedSince(lastDailyReset)) return;
    GrantUnclaimedMissions();
    const std::map<GameEvent, EventPeriod> previousPeriods = GetOpenEventPeriods();
    // Close ended event periods first, so that today's login does not count for them.
    EventPeriods::OpenCurrentPeriods();
    CountLoginForContinuedPeriods(previousPeriods);
    CallOnAllRecords(&BaseDataSave::NextDay);
    On::DayStarted.Post();
}

}  // namespace DatasaveManager
