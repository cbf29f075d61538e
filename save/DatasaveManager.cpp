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

// Names of all records at the last write. A record in this list that is missing at the next start was lost.
const StoredList<std::string> storedNames("RecordNames");
std::vector<std::string> namesAtStart;

std::vector<std::string> GetAllNames() {
    std::vector<std::string> names;
    for (auto& record : GetAllRecords()) names.push_back(record.Name);
    return names;
}

// Preference keys of one-time changes to records. A key is set to 0 after its change was applied. RestoreChangeMarks()
// restores lost keys, so that no change is applied twice.
const char* const AppliedChanges[] = {"1.5.3", "2.1.0", "2.1.1"};
void RestoreChangeMarks() {
    for (const char* version : AppliedChanges)
        if (!namesAtStart.empty() && !olderService && !Preferences::HasKey(version)) Preferences::Set(version, 0);
}

// Tracks whether a record has to be written.
struct State {
    bool IsSaveRequested = false;  // Save() was called
    Value LastStored;
};
std::vector<State> states;
size_t loadedCount = 0;  // number of records loaded so far, in the order of GetAllRecords()
bool isWriteScheduled = false;

bool AreAllRecordsLoaded() { return !states.empty() && loadedCount == states.size(); }

Value GetStoredValue(const StoredRecord& record) {
    Value members = record.Write();
    members.SetMember("$type", record.ClassName);
    return members;
}

// Reads a record from the storage. Returns an error message, or an empty text on success.
std::string ReadRecord(const StoredRecord& record, SaveService& storage) {
    try {
        auto stored = storage.Load(record.StorageKey);
        const Value* type = stored ? stored->FindMember("$type") : nullptr;
        if (type && type->ToText() != record.ClassName) return "it contains a record of another class";
        return stored && record.Read(*stored) ? "" : "its content is invalid";
    } catch (const std::exception& e) {
        return e.what();
    }
}

// Loads the next record. If an existing record was lost or damaged, resets it and returns false.
bool LoadNext() {
    const StoredRecord& record = GetAllRecords()[loadedCount];
    State& state = states[loadedCount];
    loadedCount++;
    record.Reset();
    state = {};
    SaveService& storage = olderService ? *olderService : *service;
    bool isExpected = Contains(namesAtStart, record.Name);
    bool exists = storage.Exists(record.StorageKey);
    std::string error = exists ? ReadRecord(record, storage) : "it is missing";
    if (error.empty()) {
        state.LastStored = GetStoredValue(record);
        return true;
    }
    record.Reset();
    DatasaveManager::SaveRecord(record.Record);
    if (!exists && !isExpected) return true;
    LogError("[DatasaveManager] The record " + record.StorageKey + " cannot be read and was reset: " + error);
    DamagedRecords::Add(record, storage.Saver->Load(storage.GetKey(record.StorageKey)));
    return false;
}

void LimitStoredTimes() {
    for (auto& record : GetAllRecords())
        for (StoredTime time : record.Record.GetStoredTimes()) UnbiasedTime::ClampFutureTime(time);
}

// Corrects the times in all records after a time server has reported the true time.
void CorrectStoredTimes() {
    if (!AreAllRecordsLoaded()) return;
    Hold transaction = Preferences::BeginTransaction();
    std::optional<UncertainPeriod> period = UnbiasedTime::TakeUncertainPeriod();
    if (!period) return;
    for (auto& record : GetAllRecords())
        for (StoredTime time : record.Record.GetStoredTimes()) period->CorrectTime(time);
    Purchases::CorrectPaymentTimes(*period);
    LimitStoredTimes();
    DatasaveManager::FlushPendingWrites();
}
const Subscription timeCorrected = On::TimeCorrected.Listen(CorrectStoredTimes);

// Calls a method on every record. If the method throws, restores that record and continues with the next one.
void CallOnAllRecords(void (BaseDataSave::*method)()) {
    for (const StoredRecord& stored : GetAllRecords()) {
        const Value before = stored.Write();
        try {
            (stored.Record.*method)();
        } catch (const std::exception& e) {
            LogException(
                "[DatasaveManager] The record " + stored.StorageKey + " could not be updated and stays unchanged", e);
            stored.Reset();
            stored.Read(before);
        }
    }
}

// Grants the rewards of finished missions that the player did not claim, before the missions are reset for a new day.
void GrantUnclaimedMissions() {
    ::Save::QuestDaily.GrantUnclaimedRewards();
    for (const EventDefinition& event : EventDefinition::GetAll()) event.GrantUnclaimedMissionRewards();
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& legacySaveFolder) {
    service = Layouts::OpenCurrentStorage();
    olderService = Layouts::HasRecords(*service) ? nullptr : Layouts::FindLegacyStorage(legacySaveFolder);
    if (olderService) service = Layouts::OpenStorage(Layouts::DefaultPath);
    namesAtStart = storedNames.IsEmpty() && Preferences::WasDamaged() ? GetAllNames() : storedNames.Read();
    states.assign(GetAllRecords().size(), {});
    for (loadedCount = 0; loadedCount < EarlyRecordCount;) LoadNext();
}

void AfterInit() {
    Hold transaction = Preferences::BeginTransaction();
    RestoreChangeMarks();
    std::vector<BaseDataSave*> lostRecords;
    loadedCount = EarlyRecordCount;
    while (loadedCount < states.size()) {
        BaseDataSave& record = GetAllRecords()[loadedCount].Record;
        if (!LoadNext()) lostRecords.push_back(&record);
    }
    const bool isMovingRecords = olderService != nullptr;
    olderService.reset();
    if (isMovingRecords) SaveAllRecords();
    Layouts::MarkAsCurrentStorage(*service);
    // Correct the times first, because lost records are restored from the times in other records.
    CorrectStoredTimes();
    for (BaseDataSave* record : lostRecords) Recovery::RestoreRecordFromOthers(*record);
    for (auto& unknownItem : Recovery::FindUnknownItemNames()) DamagedRecords::AddUnknownItem(unknownItem);
    Fix();
    FlushPendingWrites();
}

void Save() {
    for (auto& record : GetAllRecords()) record.Record.Save();
}

void SaveAllRecords() {
    for (State& state : states) state.LastStored = {};
    Save();
}

void SaveRecord(BaseDataSave& record) {
    for (size_t i = 0; i < states.size(); i++)
        if (&GetAllRecords()[i].Record == &record) states[i].IsSaveRequested = true;
    ScheduleFlush();
}

void ScheduleFlush() {
    if (states.empty() || isWriteScheduled) return;
    isWriteScheduled = true;
    RunAtEndOfStep([] { FlushPendingWrites(); });
}

std::string GetStorageKey(const StoredRecord& record) { return service->GetKey(record.StorageKey); }

bool FlushPendingWrites() {
    isWriteScheduled = false;
    if (!AreAllRecordsLoaded()) return true;
    Hold transaction = Preferences::BeginTransaction();
    bool isChanged = false;
    for (size_t i = 0; i < states.size(); i++) {
        const StoredRecord& record = GetAllRecords()[i];
        State& state = states[i];
        const bool shouldWrite = state.IsSaveRequested || !record.Record.ContainsRunState();
        state.IsSaveRequested = false;
        if (!shouldWrite) continue;
        Value value = GetStoredValue(record);
        if (value == state.LastStored) continue;
        service->Save(record.StorageKey, value);
        state.LastStored = std::move(value);
        isChanged = true;
    }
    if (isChanged) {
        // Save the game clock as well. Otherwise, it could go back by up to a minute when the device restarts.
        UnbiasedTime::SaveCurrentTime();
        RunAtEndOfStep([] { On::RecordsChanged.Post(); });
    }
    const std::vector<std::string> names = GetAllNames();
    if (storedNames.Read() != names) storedNames.Write(names);
    transaction.Release();
    return Preferences::IsOpen() && !Preferences::HasUnsavedChanges();
}

void RepairAllRecords() {
    LimitStoredTimes();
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
    if (!UnbiasedTime::HasDayPassedSince(::Save::General.LastTimeOut)) return;
    GrantUnclaimedMissions();
    std::map<GameEvent, EventPeriod> openBefore;
    for (const EventDefinition& event : EventDefinition::GetAll())
        openBefore[event.Id] = EventPeriods::GetOpenPeriod(event.Id);
    // Close ended event periods first, so that today's login does not count for them.
    EventPeriods::OpenCurrentPeriods();
    // Count today's login for the event periods that were already open. New periods counted it when they opened.
    for (auto& [event, period] : openBefore)
        if (EventPeriods::IsPeriodOpen(event, period))
            EventPeriods::RecordPlayerActionForEvent(event, PlayerAction::Login);
    CallOnAllRecords(&BaseDataSave::NextDay);
    On::DayStarted.Post();
}

}  // namespace DatasaveManager
