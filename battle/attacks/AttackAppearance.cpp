// How an attack looks at each level of its ability: it gets more particles, and its trails and beams become larger.
// Template files can add parts that only appear from a certain level. ShowAttacker.cpp adapts the colors.
#include "battle/attacks/AttackAppearance.h"

#include "battle/fight/Strike.h"
#include "engine/view/Lightning.h"
#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT_AS(Grown, LevelDependentPart);

namespace {
// Returns the factor by which a part of an attack is larger than at level 1. `growthPerLevel` is .08 for 8 %.
float GetGrowthFactor(int abilityLevel, float growthPerLevel) {
    constexpr int lastLevelWithGrowth = 6;  // stars can raise a hero's own ability above this level
    const int growingLevel = std::min(abilityLevel, lastLevelWithGrowth);
    return 1 + growthPerLevel * float(growingLevel - 1);
}

// Sets a field such as `&Trail::SizeFactor` in all parts of the attack that have it.
template <class T>
void SetInAllParts(Object& attack, float T::*factor, float value) {
    for (T* part : attack.FindComponentsInChildren<T>()) part->*factor = value;
}
}  // namespace

void UpdateAttackAppearance(Object& attack, const Strike& strike) {
    constexpr float particleGrowth = .16f, trailGrowth = .05f, beamGrowth = .05f;  // per level
    // Heroes attack each other so often that large effects would hide them.
    const bool isFightBetweenHeroes = IsFightBetweenHeroes(), isOfBot = IsBot(strike.Source);
    const float trailFactor = isFightBetweenHeroes ? .5f : 1, beamFactor = isFightBetweenHeroes ? .5f : 1;
    const float particleFactor = isOfBot ? .6f : 1;

    const float beamSize = GetGrowthFactor(strike.Level, beamGrowth);
    SetInAllParts(attack, &Particles::CountFactor, GetGrowthFactor(strike.Level, particleGrowth) * particleFactor);
    SetInAllParts(attack, &Trail::SizeFactor, GetGrowthFactor(strike.Level, trailGrowth) * trailFactor);
    SetInAllParts(attack, &Trail::RemainsFactor, trailFactor);
    SetInAllParts(attack, &Trail::CoreFactor, isOfBot ? 0 : 1);
    SetInAllParts(attack, &Wake::SizeFactor, beamSize * trailFactor);
    SetInAllParts(attack, &Line::WidthFactor, beamSize * beamFactor);
    SetInAllParts(attack, &Lightning::SizeFactor, beamSize);
    for (auto* part : attack.FindComponentsInChildren<LevelDependentPart>()) part->ApplyLevel(strike.Level);
    ShowAttacker(attack, strike.Source);
}

void ShowHitOfLastingAttack(Object& attack) {
    if (Object* flash = attack.Find("struck")) flash->GetComponent<Particles>()->Play();
}

void LevelDependentPart::ApplyLevel(int abilityLevel) {
    Owner().SetActive(abilityLevel >= LowestLevel);
    if (GrowthPerLevel > 0) Owner().Scale = baseScale * GetGrowthFactor(abilityLevel, GrowthPerLevel);
}
