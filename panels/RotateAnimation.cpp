/*
 * Swings an object between two angles, either in bursts run by a routine or as one endless tween.
 * Both ways begin with KillAnimation, and the latest tween is kept in `rotation`, so stopping the
 * routine and that tween ends all movement.
 */
#include "panels/RotateAnimation.h"

COMPONENT(RotateAnimation);

void RotateAnimation::OnEnable() {
    if (isAutoPlay) PlayAnimation();
}

void RotateAnimation::PlayAnimation() {
    KillAnimation();
    Owner().Rotation = startAngle;
    Run(wobbling, WobbleRepeatedly(), Segment::Real);
}

void RotateAnimation::PlayNewAnimation() {
    KillAnimation();
    Owner().Rotation = startAngle;
    RotateTo(endAngle, {.Seconds = moveTime, .Curve = Ease::Linear, .Times = Motion::Endless, .BackAndForth = true});
}

void RotateAnimation::KillAnimation() {
    wobbling.Kill();
    rotation.Stop();
    Owner().Rotation = 0;
}

Routine RotateAnimation::WobbleRepeatedly() {
    const std::vector<float> angles = {endAngle, startAngle, endAngle, startAngle, 0};
    co_await Seconds(delayTime);
    while (true) {
        for (float angle : angles) co_await RotateTo(angle, {.Seconds = moveTime, .RealTime = true});
        // The pause is what the moves leave of delayTime: with the defaults, 2 - 0.15 * 5 = 1.25
        // s. It is 0 if the moves take longer.
        co_await Seconds(std::max(0.f, delayTime - moveTime * float(angles.size())));
    }
}

Tween RotateAnimation::RotateTo(float angle, Motion motion) {
    rotation = RotateBy(Owner(), angle - Owner().Rotation, motion);
    return rotation;
}
