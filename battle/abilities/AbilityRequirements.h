#pragma once
#include "content/battle/Ability.h"

class Hero;

// Checks whether an offered ability has any effect for a hero. The ability table lists what each ability needs.
namespace AbilityRequirements {
// Whether the ability is useful for the hero in the current battle.
bool IsUsefulForHero(const AbilityEntity& ability, const Hero& hero);
// Whether the attack needs a second ability to become an ultimate. This depends on the rules of the current battle.
bool NeedsSupportAbility(const AbilityEntity& attackAbility);
// Returns the indices (0 to 2) of the branches that the hero has not taken yet and that have an effect for this hero.
std::vector<int> GetLearnableBranchIndices(const AbilityEntity& ability, const Hero& hero);
}  // namespace AbilityRequirements
