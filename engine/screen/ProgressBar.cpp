#include "engine/screen/ProgressBar.h"

COMPONENT(ProgressBar)

void ProgressBar::SetValue(float part, float maximum, bool animated) {
    value = maximum > 0 ? std::clamp(part / maximum, 0.f, 1.f) : 0;
    moving.Stop();
    bool hasBegun = std::exchange(isSet, true);
    if (!animated || !hasBegun || !IsActive()) {
        progress->Amount = value;
        return;
    }
    moving = Animate(Owner(), {.Seconds = Seconds, .RealTime = true},
                     [this, from = progress->Amount](float t) { progress->Amount = Lerp(from, value, t); });
}
