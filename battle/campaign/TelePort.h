#pragma once
#include "engine/physics/Physics.h"
#include "engine/world/Callback.h"

// Leads out of a level, once: when the hero walks in and says yes, or has not come for long.
class TelePort : public Component {
public:
    ACTIONS(OnTeleEnter)
    // Opens. Going on wins the zone, or else starts the next level.
    void Set(bool isWin);

private:
    void OnTeleEnter(Collider&);
    Routine GoOnAlone();
    void GoOn();

    bool isWin = false, used = false;
    RoutineHandle waiting;
};
