#include "battle/attacks/AttackAppearance.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT_AS(Grown, LevelDependentPart);

namespace {
// Returns the factor by which a beam or another part of an attack is larger than at level 1 of the ability.
float GetGrowthFactor(int abilityLevel, float growthPerLevel) {
    constexpr int lastLevelWithGrowth = 6;  // stars can raise a hero's own ability above this level
    const int growingLevel = std::min(abilityLevel, lastLevelWithGrowth);
    return 1 + growthPerLevel * float(growingLevel - 1);
}
}  // namespace

void UpdateAttackAppearance(Object& attack, int abilityLevel) {
    // Growth with each level; .16 = 16 %.
    constexpr float particleGrowth = .16f, trailGrowth = .05f, beamGrowth = .05f;
    for (auto* particles : attack.FindComponentsInChildren<Particles>())
        particles->CountFactor = GetGrowthFactor(abilityLevel, particleGrowth);
    for (auto* trail : attack.FindComponentsInChildren<Trail>())
        trail->SizeFactor = GetGrowthFactor(abilityLevel, trailGrowth);
    for (auto* wake : attack.FindComponentsInChildren<Wake>())
        wake->SizeFactor = GetGrowthFactor(abilityLevel, beamGrowth);
    for (auto* beam : attack.FindComponentsInChildren<Line>())
        beam->WidthFactor = GetGrowthFactor(abilityLevel, beamGrowth);
    for (auto* part : attack.FindComponentsInChildren<LevelDependentPart>()) part->ApplyLevel(abilityLevel);
}

void LevelDependentPart::ApplyLevel(int abilityLevel) {
    const int lowestVisibleLevel = From;
    const float growthPerLevel = By;
    Owner().SetActive(abilityLevel >= lowestVisibleLevel);
    if (growthPerLevel > 0) Owner().Scale = baseScale * GetGrowthFactor(abilityLevel, growthPerLevel);
}
