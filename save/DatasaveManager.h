#pragma once
#include <string>

#include "engine/base/Event.h"

class BaseDataSave;
struct StoredRecord;

// Posted after the daily reset of limits, missions and gifts.
EVENT(DayStarted, 1421)
// Posted at the end of a step in which any record has changed. Screens listen to this event to show the new values.
EVENT(RecordsChanged, 1422)

// Loads, repairs and stores the player's records. The changes of a step are stored in a single transaction.
namespace DatasaveManager {

// Opens the storage and loads the records General and RemoteConfig, which determine the tables and tuning values.
// `folder` contains the files that the first versions stored.
void BeforeInit(const std::string& folder = "");
// Loads and repairs all other records, then starts a new day if it is due. Requires the tables and tuning values.
void AfterInit();

// Writes all changed records at the end of the step, including the state of the current run.
void Save();
// Writes all records at the end of the step, even unchanged ones.
void SaveAll();
// Writes all changes immediately. Returns false if the device could not store them.
bool WriteNow();
// Schedules WriteNow() for the end of the current step.
void WriteAtEndOfStep();
// Writes this record at the end of the step, even if it contains the state of a run.
void SaveRecord(BaseDataSave& record);
// Returns the preference key under which a record is stored.
std::string GetKey(const StoredRecord& record);

// Repairs all records, starts a new day if it is due, and opens and closes event periods.
void RepairRecords();
// Calls RepairRecords(), then restores purchased heroes, pets, passes and memberships that are missing.
void Fix();
// Performs the daily reset if a new day has begun since the last one.
void StartNewDayIfDue();

}  // namespace DatasaveManager
