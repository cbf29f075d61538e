#include "save/Record.h"

#include "engine/device/Task.h"
#include "save/DatasaveManager.h"

namespace {
// Contains every record that ScheduleWriteAtIntervals() has saved within the last interval. The value is true if the
// record has to be saved again after the interval.
std::map<BaseDataSave*, bool> recentlySavedRecords;

// Saves the record, and saves it again after each interval in which another save was requested.
Task<> SaveAtIntervals(BaseDataSave& record, double interval) {
    do {
        recentlySavedRecords[&record] = false;
        record.ScheduleWrite();
        co_await RealTimeDelay(interval);
    } while (recentlySavedRecords[&record]);
    recentlySavedRecords.erase(&record);
}
}  // namespace

void Save::MarkRecordsChanged() { DatasaveManager::ScheduleFlush(); }

void BaseDataSave::ScheduleWrite() { DatasaveManager::SaveRecord(*this); }

void BaseDataSave::ScheduleWriteAtIntervals(float minInterval) {
    const bool wasSavedRecently = recentlySavedRecords.contains(this);
    if (wasSavedRecently) recentlySavedRecords[this] = true;
    else SaveAtIntervals(*this, minInterval);
}
