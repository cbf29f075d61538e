#include "battle/attacks/Grown.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT(Grown)

void Grown::ShowAbilityLevel(Object& attack, int level) {
    constexpr int maxShownLevel = 6;  // stars can raise a hero's own ability above this level
    float extraLevels = float(std::min(level, maxShownLevel) - 1);
    for (auto* particles : attack.FindAllInChildren<Particles>()) particles->CountFactor = 1 + .16f * extraLevels;
    for (auto* trail : attack.FindAllInChildren<Trail>()) trail->SizeFactor = 1 + .12f * extraLevels;
    for (auto* beam : attack.FindAllInChildren<Line>()) beam->WidthFactor = 1 + .16f * extraLevels;
    for (auto* part : attack.FindAllInChildren<Grown>()) {
        part->Owner().SetActive(level >= part->From);
        if (part->By > 0) part->Owner().Scale = part->baseScale * (1 + part->By * extraLevels);
    }
}
