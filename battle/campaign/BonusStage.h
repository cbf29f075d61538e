#pragma once
#include "engine/world/Callback.h"

// Runs the last part of a zone after its final boss has died. Both routines end when the portal closes.
class BonusStage : public Component {
public:
    const Template* supportPlane = nullptr;
    const Template* telePort = nullptr;
    FIELDS(supportPlane, telePort)

    // Lets a plane drop reward crates before the portal opens.
    Routine DropRewardsAndOpenPortal();
    // Opens the portal after `delay` seconds, without reward crates. Used for event bosses.
    Routine OpenPortal(float delay);
};
