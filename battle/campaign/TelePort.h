#pragma once
#include "engine/physics/Physics.h"
#include "engine/world/Callback.h"

class UIConfirm;

// The portal at the end of a zone. The player leaves the zone by confirming a question, or automatically after a
// timeout. The run is won as soon as the portal has disappeared.
class TelePort : public Component {
public:
    ACTIONS(OnTeleEnter)
    // Starts the timeout after which the player leaves the zone automatically.
    void StartCloseTimeout() { Run(automaticLeaving, LeaveZoneAfterTimeout()); }

private:
    void OnTeleEnter(Collider&);
    void AskWhetherToLeave(UIConfirm& dialog);
    Routine LeaveZoneAfterTimeout();
    void LeaveZone();

    RoutineHandle automaticLeaving;
};
