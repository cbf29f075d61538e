#pragma once
#include <functional>

#include "engine/world/Object.h"

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, OutCubic, InBack, OutBack, OutCirc,
     OutBounce)
// Where a motion is on its way from 0 to 1 when that part of its time is over; back and bounce overshoot.
float ApplyEase(Ease ease, float progress);

// How long and in what manner something moves.
struct Motion {
    float Seconds = .3f;
    Ease Curve = Ease::OutQuad;
    float Delay = 0;
    bool RealTime = false;      // moves on while the game stands still
    int Times = 1;              // 0: for ever
    bool BackAndForth = false;  // every second time the other way
};

// Names a running motion; a routine may wait for it: co_await MoveTo(…). Motions end with their object's life.
class Tween {
public:
    Tween() = default;
    explicit Tween(uint64_t id) : id(id) {}
    bool IsDone() const;
    // Leaves everything where it is, and nobody is told of an end.
    void Stop() const;
    // Called once when it has arrived; never after a stop.
    Tween OnComplete(std::function<void()> callback) const;

private:
    uint64_t id = 0;
};

// Hands `apply` the way from 0 to 1, now and with every step.
Tween Animate(Object& object, Motion motion, std::function<void(float)> apply);

// Calls `step` with each step of the game until it answers that it is over.
Tween RunEveryStep(Object& object, std::function<bool()> step);

Tween MoveTo(Object& object, Point local, Motion motion = {});
Tween MoveToWorld(Object& object, Point world, Motion motion = {});
Tween ScaleTo(Object& object, Vec scale, Motion motion = {});
Tween RotateBy(Object& object, float degrees, Motion motion = {});
// In one arc of that height, or in several.
Tween JumpTo(Object& object, Point local, float height, int jumps, Motion motion = {});
// Trembles around where it is, less and less.
Tween Shake(Object& object, float degrees, Motion motion = {});
// Stops all that moves this object.
void StopTweens(Object& object);

namespace Tweens {
void Update();
}
