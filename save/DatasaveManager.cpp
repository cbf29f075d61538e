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

std::unique_ptr<SaveService> currentStorage;
// Storage of an earlier game version while its records are being loaded; otherwise nullptr.
std::unique_ptr<SaveService> legacyStorage;

// Names of all records at the last write.
const StoredList<std::string> recordNamesAtLastWrite("RecordNames");
// Names of the records that existed before this start. If one of them is missing now, it was lost.
std::vector<std::string> recordNamesBeforeStart;

std::vector<std::string> GetAllRecordNames() {
    std::vector<std::string> names;
    for (const StoredRecord& record : GetAllRecords()) names.push_back(record.Name);
    return names;
}

std::vector<std::string> GetRecordNamesBeforeStart() {
    const bool wereNamesLost = recordNamesAtLastWrite.IsEmpty() && Preferences::WasFileDamaged();
    return wereNamesLost ? GetAllRecordNames() : recordNamesAtLastWrite.Read();
}

// Preference keys of migrations, which change the records of earlier game versions once. A key is set to 0 after its
// migration. If the preferences have lost a key, PreventRepeatedMigrations() restores it.
const char* const MigrationKeys[] = {"1.5.3", "2.1.0", "2.1.1"};
void PreventRepeatedMigrations() {
    const bool isFirstStart = recordNamesBeforeStart.empty();
    const bool areMigrationsDue = legacyStorage != nullptr;
    if (isFirstStart || areMigrationsDue) return;
    for (const char* migrationKey : MigrationKeys)
        if (!Preferences::HasKey(migrationKey)) Preferences::Set(migrationKey, 0);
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
    Value content = record.GetContent();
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

void ReportDamagedRecord(const StoredRecord& record, SaveService& storage, const std::string& error) {
    LogError("[DatasaveManager] The record " + record.StorageKey + " cannot be read and was reset: " + error);
    const std::string encryptedText = storage.Saver->Load(storage.GetKey(record.StorageKey));
    DamagedRecords::Add(record, encryptedText);
}

enum class LoadResult {
    Loaded,
    CreatedNew,  // the record did not exist yet
    DataLost     // the record existed before but cannot be read, so it was replaced by a new one
};

LoadResult LoadRecord(const StoredRecord& record, RecordState& state) {
    SaveService& storage = legacyStorage ? *legacyStorage : *currentStorage;
    state = {};
    record.Reset();
    std::string error;
    if (TryReadRecord(record, storage, error)) {
        state.LastWrittenContent = GetContentToStore(record);
        return LoadResult::Loaded;
    }
    ReplaceByNewRecord(record);
    const bool existedBefore = storage.Exists(record.StorageKey) || Contains(recordNamesBeforeStart, record.Name);
    if (!existedBefore) return LoadResult::CreatedNew;
    ReportDamagedRecord(record, storage, error);
    return LoadResult::DataLost;
}

// Loads all records that need the tables. Returns the records whose data was lost.
std::vector<BaseDataSave*> LoadRemainingRecords() {
    std::vector<BaseDataSave*> lostRecords;
    for (size_t i = FirstRecordAfterTables; i < recordStates.size(); i++) {
        const StoredRecord& stored = GetAllRecords()[i];
        const LoadResult result = LoadRecord(stored, recordStates[i]);
        if (result == LoadResult::DataLost) lostRecords.push_back(&stored.Record);
    }
    areAllRecordsLoaded = true;
    return lostRecords;
}

// Writes a record if its content has changed since the last write. Returns whether it was written.
bool WriteRecordIfChanged(const StoredRecord& stored, RecordState& state) {
    const bool canWriteNow = state.IsSaveRequested || !stored.Record.RequiresExplicitSave();
    state.IsSaveRequested = false;
    if (!canWriteNow) return false;
    Value content = GetContentToStore(stored);
    if (content == state.LastWrittenContent) return false;
    currentStorage->Save(stored.StorageKey, content);
    state.LastWrittenContent = std::move(content);
    return true;
}

void NotifyScreensAtEndOfStep() {
    RunAtEndOfSimulationStep([] { On::RecordsChanged.Post(); });
}

void WriteRecordNamesIfChanged() {
    const std::vector<std::string> recordNames = GetAllRecordNames();
    if (recordNamesAtLastWrite.Read() != recordNames) recordNamesAtLastWrite.Write(recordNames);
}

void WriteChangedRecords() {
    const auto transaction = Preferences::BeginTransaction();
    bool hasWrittenRecord = false;
    for (size_t i = 0; i < recordStates.size(); i++)
        if (WriteRecordIfChanged(GetAllRecords()[i], recordStates[i])) hasWrittenRecord = true;
    if (hasWrittenRecord) {
        // Save the game clock as well. Otherwise, it could go back by up to a minute when the device restarts.
        UnbiasedTime::SaveCurrentTime();
        NotifyScreensAtEndOfStep();
    }
    WriteRecordNamesIfChanged();
}

// Calls `function` for each time that is stored in a record. Its argument refers to the time, so the function can
// change it.
void ForEachStoredTime(const std::function<void(const StoredTimeReference& timeReference)>& function) {
    for (const StoredRecord& stored : GetAllRecords())
        for (const StoredTimeReference& timeReference : stored.Record.GetTimesToCorrect()) function(timeReference);
}

void ClampFutureTimes() { ForEachStoredTime(UnbiasedTime::ClampFutureTime); }

// Corrects the times in all records after a time server has reported the true time.
void CorrectStoredTimes() {
    if (!areAllRecordsLoaded) return;
    const auto transaction = Preferences::BeginTransaction();
    const std::optional<UncertainPeriod> periodWithWrongClock = UnbiasedTime::PopUncertainPeriod();
    if (!periodWithWrongClock) return;
    ForEachStoredTime(
        [&](const StoredTimeReference& timeReference) { periodWithWrongClock->CorrectTime(timeReference); });
    Purchases::CorrectPaymentTimes(*periodWithWrongClock);
    ClampFutureTimes();
    DatasaveManager::FlushPendingWrites();
}
const Subscription timeCorrected = On::TimeCorrected.Listen(CorrectStoredTimes);

// Calls a method on every record. If the method throws, restores that record and continues with the next one.
void CallOnAllRecords(void (BaseDataSave::*method)()) {
    for (const StoredRecord& stored : GetAllRecords()) {
        const Value originalContent = stored.GetContent();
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
    Save::QuestDaily.GrantUnclaimedRewards();
    for (const EventDefinition& event : EventDefinition::GetAll()) event.GrantUnclaimedMissionRewards();
}

std::map<GameEvent, EventPeriod> GetOpenEventPeriods() {
    std::map<GameEvent, EventPeriod> openPeriods;
    for (const EventDefinition& event : EventDefinition::GetAll())
        openPeriods[event.Id] = EventPeriods::GetOpenPeriod(event.Id);
    return openPeriods;
}

// Opens the event periods that are due now. Then counts today's login for the periods that were open before and are
// still open. A new period has already counted the login when it opened.
void OpenCurrentPeriodsAndCountLogin() {
    const std::map<GameEvent, EventPeriod> previousPeriods = GetOpenEventPeriods();
    EventPeriods::SwitchPeriodsIfDue();
    for (auto& [event, previousPeriod] : previousPeriods) {
        const bool isStillOpen = EventPeriods::IsPeriodOpen(event, previousPeriod);
        if (isStillOpen) EventPeriods::RecordPlayerActionForEvent(event, PlayerAction::Login);
    }
}

// Makes the game load its records from the current storage at the next start. Moves the records there if they were
// loaded from the storage of an earlier game version.
void SwitchToCurrentStorage() {
    if (legacyStorage) {
        legacyStorage.reset();
        DatasaveManager::SaveAllRecords();
    }
    Layouts::SetActiveSaveService(*currentStorage);
}

void RecoverLostRecords(const std::vector<BaseDataSave*>& lostRecords) {
    for (BaseDataSave* record : lostRecords) Recovery::RestoreFromOtherRecords(*record);
    for (const std::string& itemName : Recovery::FindUnknownItemNames()) DamagedRecords::AddUnknownItem(itemName);
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& legacySaveFolder) {
    currentStorage = Layouts::OpenActiveSaveService();
    const bool isCurrentStorageUsed = Layouts::HasRecords(*currentStorage);
    legacyStorage = isCurrentStorageUsed ? nullptr : Layouts::FindLegacySaveService(legacySaveFolder);
    if (legacyStorage) currentStorage = Layouts::OpenSaveService(Layouts::DefaultPath);
    recordNamesBeforeStart = GetRecordNamesBeforeStart();
    recordStates.assign(GetAllRecords().size(), {});
    areAllRecordsLoaded = false;
    for (size_t i = 0; i < FirstRecordAfterTables; i++) LoadRecord(GetAllRecords()[i], recordStates[i]);
}

void AfterInit() {
    const auto transaction = Preferences::BeginTransaction();
    PreventRepeatedMigrations();
    const std::vector<BaseDataSave*> lostRecords = LoadRemainingRecords();
    SwitchToCurrentStorage();
    // Correct the times first, because the repair compares them. For example, the time of the player's last visit
    // decides whether the stored progress in an event belongs to the current event period.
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
    RunAtEndOfSimulationStep([] { FlushPendingWrites(); });
}

std::string GetStorageKey(const StoredRecord& record) { return currentStorage->GetKey(record.StorageKey); }

bool FlushPendingWrites() {
    isWriteScheduled = false;
    if (!areAllRecordsLoaded) return true;
    WriteChangedRecords();
    return Preferences::IsFileOpen() && !Preferences::HasUnsavedChanges();
}

void RepairAllRecords() {
    ClampFutureTimes();
    CallOnAllRecords(&BaseDataSave::BringUpToDate);
    // Restart the calendar after BringUpToDate(), which needs the old calendar to repair events that were stored by the
    // first versions.
    Save::General.RestartEventCalendarIfExpired();
    RunDailyResetIfDue();
    EventPeriods::SwitchPeriodsIfDue();
}

void Fix() {
    RepairAllRecords();
    Purchases::RestorePermanentPurchases();
}

bool RunDailyResetIfDue() {
    const DateTime lastDailyReset = Save::General.LastTimeOut;
    if (!UnbiasedTime::HasDayPassedSince(lastDailyReset)) return false;
    GrantUnclaimedMissions();
    OpenCurrentPeriodsAndCountLogin();
    CallOnAllRecords(&BaseDataSave::OnDailyReset);  // also sets the time of the last daily reset
    On::DayStarted.Post();
    return true;
}

}  // namespace DatasaveManager
