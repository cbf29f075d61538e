#pragma once
#include "framework/Events.h"

// The entrance of a boss, from SpawnBoss to HideAlert: the battle stands still, the player is safe, and the camera
// looks at the boss. It also ends when the boss is gone before that.
class BossAlert : public Component {
protected:
    void OnWake() override;

private:
    void OnSpawnBoss(Enemy& boss);
    void OnHideAlert();
    Routine PresentBoss(Ref<Enemy> boss);

    RoutineHandle presenting;
};
