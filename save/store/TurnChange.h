#pragma once
#include "save/events/Turns.h"

namespace Turns {

// Opens the record of each event's turn that is due, with what was paid for it. Whoever grants something calls it
// first. False: all are open already.
bool Follow();
// A copy of the progress has taken the place of one that had these turns. What had moved there, moves in the copy.
void MoveAs(const std::map<GameEvent, EventShelf>& before);

}  // namespace Turns
