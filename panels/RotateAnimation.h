#pragma once
#include "engine/world/Tween.h"

// Rotates its object back and forth to attract the player's attention.
class RotateAnimation : public Component {
public:
    float startAngle = -8, endAngle = 8;
    float moveTime = .15f;  // seconds from one side to the other
    float delayTime = 2;    // seconds from the start of one wobble to the next
    bool isAutoPlay = true;
    FIELDS(startAngle, endAngle, moveTime, delayTime, isAutoPlay)

    // Repeats the wobble animation with pauses, see `delayTime`.
    void PlayAnimation();
    // Repeats the wobble animation without pauses.
    void PlayNewAnimation();
    // Stops the animation and resets the rotation.
    void KillAnimation();

protected:
    void OnEnable() override;
    void OnDisable() override { KillAnimation(); }

private:
    Routine WobbleRepeatedly();
    Tween RotateTo(float angle, Motion motion);

    RoutineHandle wobbling;
    Tween rotation;
};
