/*
 * Converts a value to a fraction and animates the bar from the amount it currently shows, so an
 * interrupted animation causes no jump.
 */
#include "engine/screen/ProgressBar.h"

COMPONENT(ProgressBar);

void ProgressBar::SetValue(float newValue, float maximum, bool animated) {
    animation.Stop();
    // 150 of 100 gives 1; a negative maximum gives 0.
    value = maximum > 0 ? std::clamp(newValue / maximum, 0.f, 1.f) : 0;
    const bool isFirstValue = !hasValue;
    hasValue = true;
    const bool canAnimate = animated && !isFirstValue && IsActive();
    if (canAnimate) {
        const float startAmount = progress->Amount;
        animation = Animate(Owner(), {.Seconds = Seconds, .RealTime = true},
                            [this, startAmount](float t) { progress->Amount = Lerp(startAmount, value, t); });
    } else {
        progress->Amount = value;
    }
}
