#pragma once
#include "engine/base/DateTime.h"

// From one moment to another, both included. One that ends before it starts contains nothing.
struct DateRange {
    DateTime Start, End;

    bool WithInRange(DateTime moment) const { return Start <= moment && moment <= End; }
    bool WithInRange(const DateRange& other) const { return Start <= other.Start && other.End <= End; }
};
