#include "modes/shared/hud/SlidingBand.h"

#include "engine/screen/Motion.h"

COMPONENT(SlidingBand, UIView)

void SlidingBand::Pass() { Run(sliding, Slide()); }

Routine SlidingBand::Slide() {
    constexpr float left = -1, middle = 0, right = 1;
    StopTweens(*content);
    Show();
    co_await Move(left, middle, Ease::OutCubic);
    co_await Seconds(Rests);
    co_await Move(middle, right, Ease::InBack);
    Hide();
}

Tween SlidingBand::Move(float from, float to, Ease curve) {
    auto place = [box = content->Get<Box>(), from, to](float part) {
        box->X = std::lerp(from, to, part) * GetOffscreenDistance(*box);
    };
    return Animate(*content, {.Seconds = 1, .Curve = curve}, place);
}
