#pragma once
#include "save/events/EventPeriods.h"

namespace EventPeriods {

// Opens the record of the current period of each event and archives the others. Call this before granting anything.
// Returns false if nothing has changed.
bool OpenDuePeriods();

}  // namespace EventPeriods
