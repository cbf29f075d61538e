#pragma once
#include "engine/view/Camera.h"
#include "framework/Events.h"

// The camera of a battle. Waves change its size. It shakes after heavy hits on the player and when an elite or boss
// dies.
class BattleCamera : public Camera {
protected:
    void OnWake() override;

private:
    void OnChangeCameraSize(float size) { AnimateSize(size, {.Seconds = .7f, .Curve = Ease::InSine}); }
    void OnAfterHitHero(const HeroHitData& hit);
    void OnDieEnemy(const EnemyDieData& death);
};
