#pragma once
#include <functional>

#include "engine/world/Object.h"

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, OutCubic, InBack, OutBack, OutCirc,
     OutBounce)
// Where a motion is on its way from 0 to 1 when that part of its time is over; back and bounce overshoot.
float Eased(Ease ease, float time);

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
    bool Done() const;
    // Leaves everything where it is, and nobody is told of an end.
    void Stop() const;
    // Called once when it has arrived; never after a stop.
    Tween Then(std::function<void()> call) const;

private:
    uint64_t id = 0;
};

// Hands `apply` the way from 0 to 1, now and with every step.
Tween Animate(Object& o, Motion m, std::function<void(float)> apply);

// Calls `step` with each step of the game until it answers that it is over.
Tween Repeat(Object& o, std::function<bool()> step);

Tween MoveTo(Object& o, Point local, Motion m = {});
Tween MoveToWorld(Object& o, Point world, Motion m = {});
Tween ScaleTo(Object& o, Vec scale, Motion m = {});
Tween RotateBy(Object& o, float degrees, Motion m = {});
// In one arc of that height, or in several.
Tween JumpTo(Object& o, Point local, float height, int jumps, Motion m = {});
// Trembles around where it is, less and less.
Tween Shake(Object& o, float degrees, Motion m = {});
// Stops all that moves this object.
void StopTweens(Object& o);

namespace Tweens {
void Step();
}
