#include "save/Record.h"

#include "engine/device/Task.h"
#include "save/DatasaveManager.h"

namespace {
// Records that StackSave() has saved recently. The value is true if another save was requested in the meantime.
std::map<BaseDataSave*, bool> recentlySavedRecords;

// Saves the record, and saves it again after each interval in which another save was requested.
Task<> SaveAtIntervals(BaseDataSave& record, double interval) {
    do {
        recentlySavedRecords[&record] = false;
        record.Save();
        co_await RealTimeDelay(interval);
    } while (recentlySavedRecords[&record]);
    recentlySavedRecords.erase(&record);
}
}  // namespace

void Save::MarkRecordsChanged() { DatasaveManager::ScheduleFlush(); }

void BaseDataSave::Save() { DatasaveManager::SaveRecord(*this); }

void BaseDataSave::StackSave(float minInterval) {
    const bool wasSavedRecently = recentlySavedRecords.contains(this);
    if (wasSavedRecently) recentlySavedRecords[this] = true;
    else SaveAtIntervals(*this, minInterval);
}
