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
const size_t LoadedFirst = 2;  // General and RemoteConfig

std::unique_ptr<SaveService> service;
std::unique_ptr<SaveService> older;  // from which the records are being moved

// The records that the store held when it was last written: one of those that is not there has been lost.
const StoredList<std::string> held("RecordNames");
std::vector<std::string> heldAtStart;

std::vector<std::string> AllNames() {
    std::vector<std::string> names;
    for (auto& record : GetAllRecords()) names.push_back(record.Name);
    return names;
}

// Each names a version that changed records once and then set this mark to 0. A profile that has been stored as a whole
// has all of that behind it, though damage may have taken the marks.
const char* const OldChanges[] = {"1.5.3", "2.1.0", "2.1.1"};
void RestoreMarks() {
    for (const char* version : OldChanges)
        if (!heldAtStart.empty() && !older && !Preferences::HasKey(version)) Preferences::Set(version, 0);
}

// What is known of a record since it was loaded.
struct State {
    bool Asked = false;  // Save() was called
    Value Stored;
};
std::vector<State> states;
size_t loaded = 0;  // so many records, in their order
bool writeIsDue = false;

Value Stored(const StoredRecord& record) {
    Value members = record.Write();
    members.Set("$type", record.Class);
    return members;
}

// Returns what is wrong with it, or an empty text.
std::string Read(const StoredRecord& record, SaveService& from) {
    try {
        auto stored = from.Load(record.Key);
        const Value* type = stored ? stored->Find("$type") : nullptr;
        if (type && type->ToText() != record.Class) return "it is another record";
        return stored && record.Read(*stored) ? "" : "it makes no sense";
    } catch (const std::exception& e) {
        return e.what();
    }
}

// False: it was there once, and had to begin anew.
bool LoadNext() {
    size_t i = loaded++;
    const StoredRecord& record = GetAllRecords()[i];
    record.Reset();
    states[i] = {};
    SaveService& from = older ? *older : *service;
    bool isExpected = Contains(heldAtStart, record.Name);
    bool exists = from.Exists(record.Key);
    std::string fault = exists ? Read(record, from) : "it is gone";
    if (fault.empty()) {
        states[i].Stored = Stored(record);
        return true;
    }
    record.Reset();
    DatasaveManager::SaveRecord(record.Record);
    if (!exists && !isExpected) return true;
    LogError("[DatasaveManager] The record " + record.Key + " cannot be read and begins anew: " + fault);
    DamagedRecords::Add(record, from.Saver->Load(from.GetKey(record.Key)));
    return false;
}

void KeepTimesPossible() {
    for (auto& record : GetAllRecords())
        for (StoredTime noted : record.Record.GetStoredTimes()) UnbiasedTime::LimitToPossible(noted);
}

// As soon as a time server has said by how much the clock was wrong.
void SetTimesRight() {
    bool isLoaded = !states.empty() && loaded == states.size();
    if (!isLoaded) return;
    Hold together = Preferences::BeginTransaction();
    std::optional<UncertainPeriod> slip = UnbiasedTime::TakeUncertainPeriod();
    if (!slip) return;
    for (auto& record : GetAllRecords())
        for (StoredTime noted : record.Record.GetStoredTimes()) slip->CorrectTime(noted);
    Purchases::CorrectTimes(*slip);
    KeepTimesPossible();
    DatasaveManager::WriteNow();
}
const Subscription corrected = On::TimeCorrected.Listen(SetTimesRight);

// An error leaves that record as it was, and all others have their turn.
void ForAll(void (BaseDataSave::*call)()) {
    for (auto& record : GetAllRecords()) {
        Value before = record.Write();
        try {
            (record.Record.*call)();
            continue;
        } catch (const std::exception& e) {
            LogException("[DatasaveManager] The record " + record.Key + " stays as it is", e);
        }
        record.Reset();
        record.Read(before);
    }
}

// What he has finished today and not claimed is his, before all of it begins anew.
void GiveLeftMissions() {
    ::Save::QuestDaily.GrantUnclaimed();
    for (const EventDefinition& event : EventDefinition::GetAll()) event.GrantUnclaimed();
}
}  // namespace

namespace DatasaveManager {

void BeforeInit(const std::string& folder) {
    service = Layouts::GetCurrentStorage();
    older = Layouts::HasRecords(*service) ? nullptr : Layouts::FindOlderStorage(folder);
    if (older) service = Layouts::GetStorageAt(Layouts::DefaultPath);
    heldAtStart = held.IsEmpty() && Preferences::WasDamaged() ? AllNames() : held.Read();
    states.assign(GetAllRecords().size(), {});
    for (loaded = 0; loaded < LoadedFirst;) LoadNext();
}

void AfterInit() {
    Hold together = Preferences::BeginTransaction();
    RestoreMarks();
    std::vector<BaseDataSave*> lost;
    for (loaded = LoadedFirst; loaded < states.size();) {
        BaseDataSave& record = GetAllRecords()[loaded].Record;
        if (!LoadNext()) lost.push_back(&record);
    }
    if (std::exchange(older, nullptr)) SaveAll();
    Layouts::MarkAsCurrent(*service);
    SetTimesRight();  // lost records are made anew from what the others have noted
    for (BaseDataSave* record : lost) Recovery::RestoreFromOtherRecords(*record);
    for (auto& stray : Recovery::FindUnknownItems()) DamagedRecords::AddUnknownItem(stray);
    Fix();
    WriteNow();
}

void Save() {
    for (auto& record : GetAllRecords()) record.Record.Save();
}

void SaveAll() {
    for (State& state : states) state.Stored = {};
    Save();
}

void SaveRecord(BaseDataSave& record) {
    for (size_t i = 0; i < states.size(); i++)
        if (&GetAllRecords()[i].Record == &record) states[i].Asked = true;
    WriteAtEndOfStep();
}

void WriteAtEndOfStep() {
    if (!states.empty() && !std::exchange(writeIsDue, true)) RunAtEndOfStep([] { WriteNow(); });
}

std::string GetKey(const StoredRecord& record) { return service->GetKey(record.Key); }

bool WriteNow() {
    writeIsDue = false;
    bool isWhole = !states.empty() && loaded == states.size();
    if (!isWhole) return true;
    Hold together = Preferences::BeginTransaction();
    bool isChanged = false;
    for (size_t i = 0; i < states.size(); i++) {
        const StoredRecord& record = GetAllRecords()[i];
        bool isDue = std::exchange(states[i].Asked, false) || !record.Record.IsRunState();
        if (!isDue) continue;
        Value now = Stored(record);
        if (now == states[i].Stored) continue;
        service->Save(record.Key, now);
        states[i].Stored = std::move(now);
        isChanged = true;
    }
    if (isChanged) {
        UnbiasedTime::SaveCurrentTime();  // or what was taken in the last minute comes again
        RunAtEndOfStep([] { On::RecordsChanged.Post(); });
    }
    if (std::vector<std::string> names = AllNames(); held.Read() != names) held.Write(names);
    together.Release();
    return Preferences::IsOpen() && !Preferences::HasUnsavedChanges();
}

void RepairRecords() {
    KeepTimesPossible();
    ForAll(&BaseDataSave::Fix);
    ::Save::General.RestartCalendarIfDue();  // after the first versions' events, which are put right by the old one
    StartNewDayIfDue();
    EventPeriods::OpenDuePeriods();
}

void Fix() {
    RepairRecords();
    Purchases::RestoreAll();
}

void StartNewDayIfDue() {
    if (!UnbiasedTime::HasNewDay(::Save::General.LastTimeOut)) return;
    GiveLeftMissions();
    std::map<GameEvent, EventPeriod> yesterday;
    for (const EventDefinition& event : EventDefinition::GetAll())
        yesterday[event.Id] = EventPeriods::GetOpen(event.Id);
    EventPeriods::OpenDuePeriods();  // an event that ends with the day takes along what was counted on it
    for (auto& [event, turn] : yesterday)
        if (EventPeriods::IsOpen(event, turn))
            EventPeriods::CountActionFor(event, PlayerAction::Login);  // one that begins has counted its first day
    ForAll(&BaseDataSave::NextDay);
    On::DayStarted.Post();
}

}  // namespace DatasaveManager
