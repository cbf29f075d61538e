#include "battle/attacks/Grown.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT(Grown)

void Grown::UpdateAttackAppearance(Object& attack, int abilityLevel) {
    constexpr int maxShownLevel = 6;  // stars can raise a hero's own ability above this level
    float extraLevels = float(std::min(abilityLevel, maxShownLevel) - 1);
    for (auto* particles : attack.FindComponentsInChildren<Particles>())
        particles->CountFactor = 1 + .16f * extraLevels;
    for (auto* trail : attack.FindComponentsInChildren<Trail>()) trail->SizeFactor = 1 + .12f * extraLevels;
    for (auto* beam : attack.FindComponentsInChildren<Line>()) beam->WidthFactor = 1 + .16f * extraLevels;
    for (auto* part : attack.FindComponentsInChildren<Grown>()) {
        part->Owner().SetActive(abilityLevel >= part->From);
        if (part->By > 0) part->Owner().Scale = part->baseScale * (1 + part->By * extraLevels);
    }
}
