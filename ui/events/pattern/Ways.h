#pragma once
#include "ui/menu/Way.h"

class EventPanel;

// Leaves a panel of an event for the place where one of its missions is done.
void Follow(Way way, EventPanel& from);
