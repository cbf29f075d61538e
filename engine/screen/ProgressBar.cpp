#include "engine/screen/ProgressBar.h"

COMPONENT(ProgressBar)

void ProgressBar::SetValue(float newValue, float maximum, bool animated) {
    value = maximum > 0 ? std::clamp(newValue / maximum, 0.f, 1.f) : 0;
    animation.Stop();
    bool isFirstValue = !std::exchange(hasValue, true);
    if (!animated || isFirstValue || !IsActive()) {
        progress->Amount = value;
        return;
    }
    animation = Animate(Owner(), {.Seconds = Seconds, .RealTime = true},
                        [this, from = progress->Amount](float t) { progress->Amount = Lerp(from, value, t); });
}
