#pragma once
#include "battle/map/Arrow.h"
#include "engine/physics/Physics.h"
#include "engine/world/Callback.h"

// What follows a boss: a plane drops crates, then a portal opens. Whoever walks in, or waits long enough, goes on.
class BonusStage : public Component {
public:
    const Template* supportPlane = nullptr;
    const Template* telePort = nullptr;
    FIELDS(supportPlane, telePort)

protected:
    void OnWake() override;

private:
    void OnBonusStage(bool isWin) { Run(Celebrate(isWin)); }
    void OnOpenTeleport(bool isWin) { Run(OpenLater(isWin)); }
    Routine Celebrate(bool isWin);
    Routine OpenLater(bool isWin);
    void OpenPortal(bool isWin);
};

// Leads out of a level, once.
class TelePort : public Component {
public:
    ACTIONS(OnTeleEnter)
    void Set(bool isWin);

private:
    void OnTeleEnter(Collider&);
    Routine GoOnAlone();
    void GoOn();

    bool isWin = false, used = false;
    RoutineHandle waiting;
};
