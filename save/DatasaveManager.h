#pragma once
#include <string>

#include "engine/base/Event.h"

class BaseDataSave;
struct StoredRecord;

// Posted after all daily limits, missions and gifts were reset for a new day.
EVENT(DayStarted, 1421)
// Posted at the end of a step in which any record has changed. Screens that show records redraw themselves.
EVENT(RecordsChanged, 1422)

// Loads, repairs and stores the player's records. All changes of a step are stored together or not at all.
namespace DatasaveManager {

// Opens the storage and loads the first two records, General and RemoteConfig. The other records need tables and tuning
// values, which depend on them. `folder` is the folder in which the first versions stored their files.
void BeforeInit(const std::string& folder = "");
// Loads and repairs all other records and starts a new day if it is due. Call this once the tables and tuning values
// are loaded.
void AfterInit();

// Writes all changed records at the end of the step, including the state of the current run. Called, for example, when
// the game goes to the background.
void Save();
// Writes all records at the end of the step, even unchanged ones.
void SaveAll();
// Writes all changes immediately instead of at the end of the step. Returns false if the device could not store them.
// They are written again with the next change.
bool WriteNow();
// Schedules WriteNow() for the end of the current step.
void WriteAtEndOfStep();
// Schedules a write for the end of the step that includes this record, even if it contains the state of a run.
void SaveRecord(BaseDataSave& record);
// Returns the preference key under which a record is stored.
std::string GetKey(const StoredRecord& record);

// Repairs all records, starts a new day if it is due, and opens and closes event periods.
void RepairRecords();
// Calls RepairRecords(), then restores purchased heroes, pets, passes and memberships that are missing.
void Fix();
// Resets everything that is available once a day if a day has passed since the last reset.
void StartNewDayIfDue();

}  // namespace DatasaveManager
