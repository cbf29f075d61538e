#include "battle/attacks/Grown.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT(Grown);

void Grown::UpdateAttackAppearance(Object& attack, int abilityLevel) {
    constexpr int maxShownLevel = 6;  // stars can raise a hero's own ability above this level
    const float levelsAboveFirst = float(std::min(abilityLevel, maxShownLevel) - 1);

    // Growth with each level; .16 = 16 %.
    constexpr float particleGrowth = .16f, trailGrowth = .12f, beamGrowth = .16f;
    for (auto* particles : attack.FindComponentsInChildren<Particles>())
        particles->CountFactor = 1 + particleGrowth * levelsAboveFirst;
    for (auto* trail : attack.FindComponentsInChildren<Trail>()) trail->SizeFactor = 1 + trailGrowth * levelsAboveFirst;
    for (auto* beam : attack.FindComponentsInChildren<Line>()) beam->WidthFactor = 1 + beamGrowth * levelsAboveFirst;

    for (auto* part : attack.FindComponentsInChildren<Grown>()) {
        part->Owner().SetActive(abilityLevel >= part->From);
        part->UpdateScale(levelsAboveFirst);
    }
}

void Grown::UpdateScale(float levelsAboveFirst) {
    const float growth = By;
    if (growth > 0) Owner().Scale = baseScale * (1 + growth * levelsAboveFirst);
}
