#pragma once
#include "engine/physics/Physics.h"
#include "engine/world/Callback.h"

// The portal at the end of a zone. It closes when the player confirms that they want to leave, or after a timeout.
class TelePort : public Component {
public:
    ACTIONS(OnTeleEnter)
    // Starts the timeout after which the portal closes.
    void StartCloseTimeout() { Run(waiting, CloseAfterTimeout()); }

private:
    void OnTeleEnter(Collider&);
    Routine CloseAfterTimeout();
    void Close();

    RoutineHandle waiting;
};
