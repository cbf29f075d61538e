#pragma once
#include "save/events/Turns.h"

namespace Turns {

// Opens the record of each event's turn that is due, with what was paid for it. Whoever grants something calls it
// first. False: all are open already.
bool Follow();

}  // namespace Turns
