#pragma once
#include "engine/view/Camera.h"
#include "framework/Events.h"

// The camera of a battle. The size of the visible area depends on the wave of enemies. The camera shakes after heavy
// hits on the player and when an elite or boss dies.
class BattleCamera : public Camera {
protected:
    void OnWake() override;

private:
    void OnChangeCameraSize(float size) { AnimateSize(size, {.Seconds = .7f, .Curve = Ease::InSine}); }
    void OnHeroHit(const HeroHitData& hit);
    void OnEnemyDied(const EnemyDieData& death);
};
