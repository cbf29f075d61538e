#pragma once
#include <string>

#include "engine/base/Event.h"

class BaseDataSave;
struct StoredRecord;

// Posted after the daily reset of limits, missions and gifts.
EVENT(DayStarted, 1421)
// Posted after changed records were written. Screens listen to this event to show the new values.
EVENT(RecordsChanged, 1422)

// Loads, repairs and stores the player's records. All changes in a game step are written in a single transaction.
namespace DatasaveManager {

// Opens the storage and loads the records General and RemoteConfig, which determine the tables and tuning values.
// `legacySaveFolder` contains the files that the first versions stored.
void BeforeInit(const std::string& legacySaveFolder = "");
// Loads and repairs all other records, then starts a new day if it is due. Requires the tables and tuning values.
void AfterInit();

// Writes all changed records at the end of the game step, including the state of the current run.
void Save();
// Writes all records at the end of the game step, even unchanged ones.
void SaveAllRecords();
// Writes pending changes immediately. Returns false if the device could not store them.
bool FlushPendingWrites();
// Schedules FlushPendingWrites() for the end of the current game step.
void ScheduleFlush();
// Writes this record at the end of the game step, even if it contains the state of a run.
void SaveRecord(BaseDataSave& record);
// Returns the preference key under which a record is stored.
std::string GetStorageKey(const StoredRecord& record);

// Repairs all records, starts a new day if it is due, and opens and closes event periods.
void RepairAllRecords();
// Calls RepairAllRecords(), then restores missing permanent purchases, such as heroes, pets and passes.
void Fix();
// Performs the daily reset if a new day has begun since the last one. Returns false if the reset was not due.
bool RunDailyResetIfDue();

}  // namespace DatasaveManager
