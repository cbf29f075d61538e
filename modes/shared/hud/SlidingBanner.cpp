#include "modes/shared/hud/SlidingBanner.h"

#include "engine/screen/Motion.h"

COMPONENT(SlidingBanner, UIView)

void SlidingBanner::PlaySlideAnimation() { Run(sliding, SlideInAndOut()); }

Routine SlidingBanner::SlideInAndOut() {
    constexpr float left = -1, middle = 0, right = 1;
    StopTweens(*content);
    Show();
    co_await SlideHorizontally(left, middle, Ease::OutCubic);
    co_await Seconds(PauseDuration);
    co_await SlideHorizontally(middle, right, Ease::InBack);
    Hide();
}

Tween SlidingBanner::SlideHorizontally(float fromX, float toX, Ease ease) {
    auto updatePosition = [box = content->GetComponent<Box>(), fromX, toX](float progress) {
        box->X = std::lerp(fromX, toX, progress) * GetOffscreenDistance(*box);
    };
    return Animate(*content, {.Seconds = 1, .Curve = ease}, updatePosition);
}
