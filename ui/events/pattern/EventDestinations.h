#pragma once
#include "ui/menu/Destination.h"

class EventPanel;

// Closes an event panel and opens the destination of one of its missions.
void OpenDestination(Destination destination, EventPanel& panel);
