#pragma once
#include "engine/world/Tween.h"

// Turns the wheel until a sector is at the top. The wheel turns a little too far and bounces back.
class WheelOfFortuneAnimationSpinning : public Component {
public:
    float spinTime = 3, spinTime2 = 2;  // seconds for turning and for bouncing back
    float round = 12;                   // number of full turns
    float additionAngle = 14;           // degrees that the wheel turns too far
    Ease ease = Ease::OutCirc;
    FIELDS(spinTime, spinTime2, round, additionAngle, ease)

    // Turns the wheel until the sector at `angle` is under the pointer.
    Routine PlaySpinAnim(float angle);

private:
    float currentAngle = 0;
};
