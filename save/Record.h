#pragma once
#include "framework/UnbiasedTime.h"

namespace Save {
// Call this after changing any record. All changes are written together before the next frame, so a crash cannot
// separate a price from the goods that it paid for.
void MarkChanged();
}  // namespace Save

// Base class of all records, which together form the saved game. FIELDS lists the stored members. RecordList.cpp lists
// all records, and each is available through its own header, for example as `Save::User`.
class BaseDataSave {
public:
    virtual ~BaseDataSave() = default;

    // Writes all changes at the end of the step. The state of a run (see IsRunState) is only written after this call.
    void Save();
    // Calls Save() at most once in `seconds` of real time. The last request is never dropped.
    void StackSave(float seconds);

    // Adapts the loaded values to the current tables and rules.
    virtual void Fix() {}
    // Returns the stored times of this record. DatasaveManager limits them to possible values and corrects them after
    // the clock was wrong.
    virtual std::vector<StoredTime> GetStoredTimes() { return {}; }
    // Resets everything that is available once a day.
    virtual void NextDay() {}
    // Resets the state of a run or season.
    virtual void Clear() {}
    // Whether the record contains the state of a run. It is consistent only at certain moments, so it is written only
    // after its own code calls Save().
    virtual bool IsRunState() const { return false; }
};
