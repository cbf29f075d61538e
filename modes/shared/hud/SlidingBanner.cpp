#include "modes/shared/hud/SlidingBanner.h"

#include "engine/screen/Motion.h"

COMPONENT(SlidingBanner, UIView);

void SlidingBanner::PlaySlideAnimation() { Run(sliding, SlideInAndOut()); }

Routine SlidingBanner::SlideInAndOut() {
    constexpr float left = -1, center = 0, right = 1;
    StopTweens(*content);
    Show();
    co_await SlideHorizontally(left, center, Ease::OutCubic);
    co_await Seconds(PauseDuration);
    co_await SlideHorizontally(center, right, Ease::InBack);
    Hide();
}

Tween SlidingBanner::SlideHorizontally(float fromX, float toX, Ease ease) {
    constexpr float duration = 1;  // seconds
    auto updatePosition = [box = content->GetComponent<Box>(), fromX, toX](float progress) {
        box->X = std::lerp(fromX, toX, progress) * GetOffscreenDistance(*box);
    };
    return Animate(*content, {.Seconds = duration, .Curve = ease}, updatePosition);
}
