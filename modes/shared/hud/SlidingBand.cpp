#include "modes/shared/hud/SlidingBand.h"

#include "engine/screen/Box.h"

COMPONENT(SlidingBand, UIView)

void SlidingBand::Pass() { Run(sliding, Slide()); }

Routine SlidingBand::Slide() {
    constexpr float offScreen = 1200;
    StopTweens(*content);
    Show();
    co_await Move(-offScreen, 0, Ease::OutCubic);
    co_await Seconds(Rests);
    co_await Move(0, offScreen, Ease::InBack);
    Hide();
}

Tween SlidingBand::Move(float from, float to, Ease curve) {
    auto place = [box = content->Get<Box>(), from, to](float part) { box->X = std::lerp(from, to, part); };
    return Animate(*content, {.Seconds = 1, .Curve = curve}, place);
}
