#include "engine/screen/ProgressBar.h"

COMPONENT(ProgressBar)

void ProgressBar::Set(float part, float whole, bool animated) {
    value = whole > 0 ? std::clamp(part / whole, 0.f, 1.f) : 0;
    moving.Stop();
    bool hasBegun = std::exchange(isSet, true);
    if (!animated || !hasBegun || !IsLive()) {
        progress->Amount = value;
        return;
    }
    moving = Animate(Owner(), {.Seconds = Seconds, .RealTime = true},
                     [this, from = progress->Amount](float t) { progress->Amount = Lerp(from, value, t); });
}
