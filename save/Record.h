#pragma once
#include "framework/UnbiasedTime.h"

namespace Save {
// Must be called after any change of a record. All changes in a game step are written together, so that a crash cannot
// deduct a price without granting the goods.
void MarkRecordsChanged();
}  // namespace Save

// Base class of all records, which together form the saved game. FIELDS lists the stored members. Each record is a
// global variable, for example `Save::User`. RecordList.cpp lists all of them.
class BaseDataSave {
public:
    virtual ~BaseDataSave() = default;

    // Schedules a write for the end of the game step. It includes this record and all other changed records, except for
    // records that require their own call, see RequiresExplicitSave().
    void ScheduleWrite();
    void Save() { ScheduleWrite(); }
    // Schedules a write like ScheduleWrite(), but at most once every `minInterval` seconds of real time. The last
    // request is never dropped.
    void ScheduleWriteAtIntervals(float minInterval);
    void StackSave(float minInterval) { ScheduleWriteAtIntervals(minInterval); }

    // Adapts the stored values to the current tables, rules and time. Called after loading.
    virtual void BringUpToDate() {}
    void Fix() { BringUpToDate(); }
    // Returns the times that this record stores. DatasaveManager corrects them if the clock was wrong.
    virtual std::vector<StoredTimeReference> GetTimesToCorrect() { return {}; }
    // Called at the daily reset.
    virtual void OnDailyReset() {}
    void NextDay() { OnDailyReset(); }
    // Resets the state of a run or season.
    virtual void Clear() {}
    // Whether the record is written only after a call of Save(). This applies to the state of a battle, because a half
    // changed state would be inconsistent after a restart.
    virtual bool RequiresExplicitSave() const { return false; }
};
