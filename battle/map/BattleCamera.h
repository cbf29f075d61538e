#pragma once
#include "engine/view/Camera.h"
#include "framework/Events.h"

// The camera of a battle. Shows the same width on all phones, until a wave of enemies sets the visible height. The
// camera shakes after heavy hits on the player and when an elite or boss dies.
class BattleCamera : public Camera {
protected:
    void OnWake() override;
    void LateUpdate() override;

private:
    void OnChangeCameraSize(float size);
    void OnHeroHit(const HeroHitData& hit);
    void OnEnemyDied(const EnemyDieData& death);

    bool isSizeSetByWave = false;
};
