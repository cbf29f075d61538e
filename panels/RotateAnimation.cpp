#include "panels/RotateAnimation.h"

COMPONENT(RotateAnimation)

void RotateAnimation::OnEnable() {
    if (isAutoPlay) PlayAnimation();
}

void RotateAnimation::PlayAnimation() {
    KillAnimation();
    Owner().Rotation = startAngle;
    Run(fits, WobbleInFits(), {}, Segment::Real);
}

void RotateAnimation::PlayNewAnimation() {
    KillAnimation();
    Owner().Rotation = startAngle;
    TurnTo(endAngle, {.Seconds = moveTime, .Curve = Ease::Linear, .Times = 0, .BackAndForth = true});
}

void RotateAnimation::KillAnimation() {
    fits.Kill();
    turning.Stop();
    Owner().Rotation = 0;
}

Routine RotateAnimation::WobbleInFits() {
    const std::vector<float> angles = {endAngle, startAngle, endAngle, startAngle, 0};
    co_await Seconds(delayTime);
    for (;;) {
        for (float angle : angles) co_await TurnTo(angle, {.Seconds = moveTime, .RealTime = true});
        co_await Seconds(std::max(0.f, delayTime - moveTime * float(angles.size())));
    }
}

Tween RotateAnimation::TurnTo(float angle, Motion motion) {
    turning = RotateBy(Owner(), angle - Owner().Rotation, motion);
    return turning;
}
