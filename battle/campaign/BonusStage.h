#pragma once
#include "engine/world/Callback.h"

// What follows a boss: a plane drops crates, then a portal opens.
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
