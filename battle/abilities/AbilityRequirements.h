#pragma once
#include "content/battle/Ability.h"

class Hero;

// Whether cards keep their word: what they need stands in the table of abilities, and whether it is there is said here.
namespace AbilityRequirements {
// Whether an ability is of use to that hero in the battle that is on.
bool IsUseful(const AbilityEntity& ability, const Hero& hero);
// Whether an attack becomes its ultimate only with another ability beside it, in the battle that is on.
bool NeedsSupporter(const AbilityEntity& attack);
// The branches of an ability that are of use to him, and that he has not taken.
std::vector<int> GetUsefulBranches(const AbilityEntity& ability, const Hero& hero);
}  // namespace AbilityRequirements
