#pragma once
#include "engine/world/Callback.h"

// The way out of a zone once its last boss has fallen. Both end when the hero has gone through the portal.
class BonusStage : public Component {
public:
    const Template* supportPlane = nullptr;
    const Template* telePort = nullptr;
    FIELDS(supportPlane, telePort)

    // First a plane drops crates.
    Routine DropRewardsAndOpenPortal();
    // An event's boss leaves no plane.
    Routine OpenPortal(float delay);
};
