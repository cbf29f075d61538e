#pragma once
#include "engine/base/DateTime.h"

// A period that includes both its start and its end. Contains nothing if it ends before it starts.
struct DateRange {
    DateTime Start, End;

    bool WithInRange(DateTime time) const { return Start <= time && time <= End; }
    bool WithInRange(const DateRange& other) const { return Start <= other.Start && other.End <= End; }
};
