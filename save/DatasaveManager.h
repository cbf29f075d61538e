#pragma once
#include <string>

#include "engine/base/Event.h"

class BaseDataSave;
struct StoredRecord;

// What comes anew each day is there again.
EVENT(DayStarted, 1421)
// At the end of a step in which any record has changed: whatever shows one looks again.
EVENT(RecordsChanged, 1422)

// Loads, repairs and stores the player's profile. What is stored is always the whole profile as it stood between two
// steps of the game.
namespace DatasaveManager {

// The first half of the start: opens the store and loads the two records that decide how the rest is loaded. `folder`
// is where the first versions kept their files.
void BeforeInit(const std::string& folder = "");
// The second half, once tables and tuning are there: loads all other records, repairs them and lets a new day begin.
void AfterInit();

// Lets every record be kept, as when the game goes to the background or a scene ends.
void Save();
// The same, and also those are written that have not changed.
void SaveAll();
// Writes now what would be written at the end of the step. False: the device refused; it is tried again with the next
// change.
bool WriteNow();
// Has everything written at the end of the step.
void WriteAtEndOfStep();
// The same for a record that may hold the state of a run.
void SaveRecord(BaseDataSave& record);
// Where the device's preferences keep it.
std::string GetKey(const StoredRecord& record);

// Repairs every record, lets a new day begin if the last one began 24 hours ago, and lets events end.
void RepairRecords();
// The same, and gives back what was paid for, is his to keep, and is missing.
void Fix();
// Lets a new day begin if the last one began 24 hours ago.
void StartNewDayIfDue();

}  // namespace DatasaveManager
