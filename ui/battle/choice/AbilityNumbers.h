#pragma once
#include "content/battle/Ability.h"

// The number in the description of an ability.
namespace AbilityNumbers {
// Returns the number for a new ability, or 0 if its description contains no number.
float GetInitialNumber(const AbilityEntity& ability);
// Returns the number for the next level of an ability.
float GetImprovementNumber(const AbilityEntity& ability, const AbilityUpData& improvement);
}  // namespace AbilityNumbers
