#pragma once
#include "ui/menu/Destination.h"

class EventPanel;

// Closes an event panel and opens the screen to which one of its missions leads.
void OpenDestination(Destination destination, EventPanel& panelToClose);
