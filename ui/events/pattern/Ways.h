#pragma once
#include "ui/events/spec/MissionBoard.h"

class EventPanel;

// Leaves a panel of an event for the place where one of its missions is done.
void Follow(Way way, EventPanel& from);
// Goes there from a panel that has closed itself.
void Follow(Way way);
