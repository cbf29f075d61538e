#pragma once
#include "framework/Events.h"

// Pauses the battle and points the camera at a new boss. Starts at the event SpawnBoss and ends at the event HideAlert
// or when the boss is dead.
class BossAlert : public Component {
protected:
    void OnWake() override;

private:
    void OnSpawnBoss(Enemy& boss);
    void OnHideAlert();
    Routine PlayBossIntro(Ref<Enemy> boss);

    RoutineHandle presentation;
};
