#include "save/Record.h"

#include "engine/device/Task.h"
#include "save/DatasaveManager.h"

namespace {
// Records for which StackSave() is waiting. The value is true if another save was requested in the meantime.
std::map<BaseDataSave*, bool> throttled;

Task<> Throttle(BaseDataSave& record, double seconds) {
    do {
        throttled[&record] = false;
        record.Save();
        co_await RealTimeDelay(seconds);
    } while (throttled[&record]);
    throttled.erase(&record);
}
}  // namespace

void Save::MarkRecordsChanged() { DatasaveManager::ScheduleFlush(); }

void BaseDataSave::Save() { DatasaveManager::SaveRecord(*this); }

void BaseDataSave::StackSave(float minInterval) {
    auto waiting = throttled.find(this);
    if (waiting != throttled.end()) waiting->second = true;
    else Throttle(*this, minInterval);
}
