#pragma once
#include "framework/UnbiasedTime.h"

namespace Save {
// Something that the game keeps of its player has changed. All such changes are written before the next picture is
// drawn, all or nothing: so whoever takes a price and gives the goods in one go need not think of crashes.
void MarkChanged();
}  // namespace Save

// A part of what the game keeps of its player. RecordList.cpp names them all; each is reached through its own header:
// Save::User, Save::Hero. Its FIELDS are what is stored of it.
class BaseDataSave {
public:
    virtual ~BaseDataSave() = default;

    // Like Save::MarkChanged(); and the state of a run is written only when its own code calls this.
    void Save();
    // The same at most once in so many real seconds; the last request is never lost.
    void StackSave(float seconds);

    // Brings what was loaded in line with today's tables and rules.
    virtual void Fix() {}
    // What it has noted of the time. DatasaveManager keeps that possible, and sets it right after a wrong clock.
    virtual std::vector<StoredTime> GetStoredTimes() { return {}; }
    // What starts anew each day.
    virtual void NextDay() {}
    // Empties the state of a run or a season.
    virtual void Clear() {}
    // Holds the state of a run, which is whole only when its own code says so: it is not written along with others.
    virtual bool IsRunState() const { return false; }
};
