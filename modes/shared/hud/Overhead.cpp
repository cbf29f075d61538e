#include "modes/shared/hud/LabelHeight.h"

float GetLabelHeight(float normalHeight, const Hero& hero) {
    constexpr float headHeight = 1.2f, feetHeight = -.8f, crownHeight = .75f;
    const float growth = hero.giantation->Scale.Y - 1;
    const bool isBelowFeet = normalHeight <= 0;
    if (isBelowFeet) return normalHeight + feetHeight * growth;
    return normalHeight + headHeight * growth + (hero.IsTitan ? crownHeight : 0);
}

namespace {
// Keeps an object above the head or below the feet of a hero that grows.
class Overhead : public Component {
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        normalHeight = Owner().Position.Y;
    }
    void LateUpdate() override { Owner().Position.Y = GetLabelHeight(normalHeight, *hero); }

    const Hero* hero = nullptr;
    float normalHeight = 0;  // as set by the template; negative = below the feet
};
COMPONENT(Overhead);
}  // namespace
