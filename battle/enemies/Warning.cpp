#include "battle/enemies/Warning.h"

#include "engine/world/Tween.h"

COMPONENT(Warning);

void Warning::FillUp(Object& marker, float duration) {
    const auto* warning = marker.FindComponentInChildren<Warning>();
    if (warning) ScaleTo(*warning->filling, {1, 1}, {.Seconds = duration, .Curve = Ease::Linear});
}
