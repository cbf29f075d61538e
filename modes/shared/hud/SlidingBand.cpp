#include "modes/shared/hud/SlidingBand.h"

#include "engine/screen/Motion.h"

COMPONENT(SlidingBand, UIView)

void SlidingBand::SlideAcross() { Run(sliding, SlideInAndOut()); }

Routine SlidingBand::SlideInAndOut() {
    constexpr float left = -1, middle = 0, right = 1;
    StopTweens(*content);
    Show();
    co_await SlideBetween(left, middle, Ease::OutCubic);
    co_await Seconds(PauseDuration);
    co_await SlideBetween(middle, right, Ease::InBack);
    Hide();
}

Tween SlidingBand::SlideBetween(float from, float to, Ease ease) {
    auto updatePosition = [box = content->Get<Box>(), from, to](float progress) {
        box->X = std::lerp(from, to, progress) * GetOffscreenDistance(*box);
    };
    return Animate(*content, {.Seconds = 1, .Curve = ease}, updatePosition);
}
