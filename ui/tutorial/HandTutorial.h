#pragma once
#include "engine/screen/Image.h"
#include "engine/world/Tween.h"

// A pointing hand. Its fingertip is at the position of its object. The hand appears with an animation and then taps
// repeatedly.
class HandTutorial : public Component {
public:
    Object* finger = nullptr;
    Image* ripple = nullptr;  // spreads from each tap
    FIELDS(finger, ripple)

    // Shows a hand that points at `target`, without locking the screen. The hand disappears after `timeout` seconds,
    // when the player presses a button of the object, or when the next hand appears.
    static void PointAt(Object& target, std::optional<float> timeout = {});
    // Removes the hand that PointAt() has created, if there is one.
    static void Remove();

protected:
    void OnEnable() override { RunWhileActive(PlayTapAnimation(), Segment::Real); }
    void OnDisable() override { StopTweens(*finger); }

private:
    Routine PlayTapAnimation();
    Tween AnimateDistanceToTarget(float startDistance, float endDistance, float duration);
    void SetDistanceToTarget(float distance);
    Tween PlayRipple();
    Routine RemoveAfterPressOrTimeout(float timeout);
    // Whether the player is pressing a button of the target.
    bool IsTargetPressed() const;
};
