#pragma once
#include "engine/world/Callback.h"

class TelePort;

// The last part of a zone, after its final boss has died: a plane drops rewards, and the player leaves through a
// portal.
class BonusStage : public Component {
public:
    const Template* supportPlane = nullptr;
    const Template* telePort = nullptr;
    FIELDS(supportPlane, telePort)

    // Lets a plane drop reward crates, opens the portal, and waits until the portal closes.
    Routine DropRewardsAndOpenPortal();
    // Opens the portal after `delay` seconds and waits until the portal closes. Seasonal events call only this
    // function, because their bosses are not followed by reward crates.
    Routine OpenPortalAndWait(float delay);

private:
    TelePort& OpenPortal();
};
