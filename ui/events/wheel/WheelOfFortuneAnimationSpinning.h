#pragma once
#include "engine/world/Tween.h"

// Turns its wheel until a sector stands at the top: a little too far, and back with a bounce.
class WheelOfFortuneAnimationSpinning : public Component {
public:
    float spinTime = 3, spinTime2 = 2;  // seconds there, and back
    float round = 12;                   // full turns
    float additionAngle = 14;           // too far
    Ease ease = Ease::OutCirc;
    FIELDS(spinTime, spinTime2, round, additionAngle, ease)

    // Ends when the sector that lies at that angle of the wheel is at rest under the pointer.
    Routine PlaySpinAnim(float angle);

private:
    float currentAngle = 0;
};
