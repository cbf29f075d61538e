#pragma once
#include "content/check/Need.h"
#include "content/database/Schema.h"

// What an event lacks to be seen: its description, its days, or the word on a screen that says which event it shows.
// `needs` name the screens.
Faults FindEventFaults(const std::vector<Need>& needs);
