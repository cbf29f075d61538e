#pragma once
#include "ui/menu/Destination.h"

class EventPanel;

// Leaves a panel of an event for the place where one of its missions is done.
void OpenDestination(Destination destination, EventPanel& panel);
