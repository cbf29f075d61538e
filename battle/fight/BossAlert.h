#pragma once
#include "framework/Events.h"

// Presents a boss from the event SpawnBoss to HideAlert, or until the boss is gone. The battle is paused, and the
// camera shows the boss.
class BossAlert : public Component {
protected:
    void OnWake() override;

private:
    void OnSpawnBoss(Enemy& boss);
    void OnHideAlert();
    Routine PresentBoss(Ref<Enemy> boss);

    RoutineHandle presentation;
};
