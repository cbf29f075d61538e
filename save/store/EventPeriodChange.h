#pragma once
#include "save/events/EventPeriods.h"

namespace EventPeriods {

// Opens the record of each event's turn that is due, with what was paid for it. Whoever grants something calls it
// first. False: all are open already.
bool OpenDuePeriods();

}  // namespace EventPeriods
