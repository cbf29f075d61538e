#pragma once
#include "save/events/EventPeriods.h"

namespace EventPeriods {

// Opens the records of the current event periods and archives the others. Call this before granting anything. Returns
// false if nothing has changed.
bool SwitchPeriodsIfDue();

}  // namespace EventPeriods
