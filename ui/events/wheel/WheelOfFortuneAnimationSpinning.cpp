#include "ui/events/wheel/WheelOfFortuneAnimationSpinning.h"

COMPONENT(WheelOfFortuneAnimationSpinning);

Routine WheelOfFortuneAnimationSpinning::PlaySpinAnim(float angle) {
    const float angleOfFullTurns = 360 * round;
    const float totalAngle = angleOfFullTurns + additionAngle + currentAngle - angle;
    currentAngle = angle;
    co_await RotateBy(Owner(), totalAngle, {.Seconds = spinTime, .Curve = ease, .RealTime = true});
    co_await RotateBy(Owner(), -additionAngle, {.Seconds = spinTime2, .Curve = Ease::OutBounce, .RealTime = true});
    Owner().Rotation = -angle;  // removes the full turns
}
