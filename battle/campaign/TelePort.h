#pragma once
#include "engine/physics/Physics.h"
#include "engine/world/Callback.h"

// The way out of a zone: it is gone once the hero has walked in and said yes, or has not come for long.
class TelePort : public Component {
public:
    ACTIONS(OnTeleEnter)
    // From now on the hero can go through.
    void WaitForHero() { Run(waiting, CloseAfterTimeout()); }

private:
    void OnTeleEnter(Collider&);
    Routine CloseAfterTimeout();
    void Close();

    RoutineHandle waiting;
};
