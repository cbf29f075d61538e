#pragma once
#include "ui/menu/Destination.h"

class EventPanel;

// Opens the screen to which a mission on `missionPanel` leads. Closes the panel, and the event's main screen if the
// destination is outside of the event.
void ClosePanelAndOpenScreen(EventPanel& missionPanel, MenuScreen screenToOpen);
