#pragma once
#include "engine/base/DateTime.h"

// From one moment to another, both included. One that ends before it starts contains nothing.
struct DateRange {
    DateTime Start, End;

    bool WithInRange(DateTime time) const { return Start <= time && time <= End; }
    bool WithInRange(const DateRange& other) const { return Start <= other.Start && other.End <= End; }
};
