#pragma once
#include "save/events/EventDefinition.h"

// Returns the average number of event tokens that the typical hero earns in one run of the event. The run has easy
// difficulty, and the hero does not revive. Returns 0 for events without battles.
double GetTokensPerRun(GameEvent event);
