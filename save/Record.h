#pragma once
#include "engine/base/Fields.h"

struct TimeSlip;

// A part of what the game keeps of its player. RecordList.cpp names them all; each is reached through its own header:
// Save::User, Save::Hero. Its FIELDS are what is stored of it.
class BaseDataSave {
public:
    virtual ~BaseDataSave() = default;

    // Keeps what has changed. It is written before the next picture is drawn, together with every other change to
    // the profile, all or nothing: so whoever takes a price and gives the goods in one go need not think of crashes.
    virtual void Save();
    // The same at most once in so many real seconds; the last request is never lost.
    void StackSave(float seconds);

    // Brings what was loaded in line with today's tables and rules.
    virtual void Fix() {}
    // Moves the ends along of what the player was given while the clock was wrong.
    virtual void SetRight(const TimeSlip&) {}
    // What starts anew each day.
    virtual void NextDay() {}
    // Empties the state of a run or a season.
    virtual void Clear() {}
    // Holds the state of a run, which is whole only when its own code says so: it is not written along with others.
    virtual bool IsRun() const { return false; }
};
