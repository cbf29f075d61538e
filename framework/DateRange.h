#pragma once
#include "engine/base/DateTime.h"

// A period that includes both its start and its end. It is empty if the end is before the start.
struct DateRange {
    DateTime Start, End;

    bool WithInRange(DateTime time) const { return Start <= time && time <= End; }
    bool WithInRange(const DateRange& innerRange) const { return Start <= innerRange.Start && innerRange.End <= End; }
};
