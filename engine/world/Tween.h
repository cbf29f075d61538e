#pragma once
#include <functional>

#include "engine/world/Object.h"

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, OutCubic, InBack, OutBack, OutCirc,
     OutBounce, InSudden, OutSudden)
// Converts linear progress to eased progress, both from 0 to 1. "Back" curves exceed this range, and "Bounce" curves
// change direction. "Sudden" curves do most of the way in the first or last step.
float ApplyEase(Ease ease, float progress);

// The duration and curve of an animation.
struct Motion {
    static constexpr int Endless = 0;  // value of `Times`

    float Seconds = .3f;
    Ease Curve = Ease::OutQuad;
    float Delay = 0;            // seconds until the animation starts; until then, the object is held at the start
    bool RealTime = false;      // continues while the game is paused
    int Times = 1;              // how many times the animation runs
    bool BackAndForth = false;  // whether every second repetition runs backwards

    bool IsEndless() const { return Times <= Endless; }
};

// Identifies a running animation. Routines can wait for it: co_await MoveTo(…). It ends when its object is destroyed or
// returned to the pool.
class Tween {
public:
    Tween() = default;
    explicit Tween(uint64_t id) : id(id) {}
    bool IsDone() const;
    // Stops the animation at its current state, without calling the callback.
    void Stop() const;
    // Sets a callback for the end of the animation. Stop() does not call it.
    Tween OnComplete(std::function<void()> callback) const;

private:
    uint64_t id = 0;
};

// Calls `applyProgress` in every step with the eased progress from 0 to 1. Without a delay, the first call happens
// immediately.
Tween Animate(Object& object, Motion motion, std::function<void(float)> applyProgress);

// Calls `callback` in every step of game time until it returns true.
Tween RunEveryStepUntilTrue(Object& object, std::function<bool()> callback);

Tween MoveTo(Object& object, Point localPosition, Motion motion = {});
Tween MoveToWorld(Object& object, Point worldPosition, Motion motion = {});
Tween ScaleTo(Object& object, Vec scale, Motion motion = {});
Tween RotateBy(Object& object, float degrees, Motion motion = {});
// Moves the object in one or several jumps.
Tween JumpTo(Object& object, Point localPosition, float height, int jumps, Motion motion = {});
// Rotates the object back and forth with decreasing amplitude.
Tween Shake(Object& object, float maxDegrees, Motion motion = {});
// Stops all animations of this object.
void StopTweens(Object& object);

namespace Tweens {
void Update();
}
