#pragma once
#include "content/battle/Ability.h"

// Texts and pictures of abilities.
namespace AbilityLook {

// Returns the key of the translated name.
std::string GetNameKey(const AbilityEntity& ability);
// Returns the name of the picture.
std::string GetIcon(const AbilityEntity& ability);
// Returns the name of the ultimate's picture, or of the usual one if the ultimate has none. `merged` is the ability
// that the ultimate consumes, or nullptr.
std::string GetUltimateIcon(const AbilityEntity& ability, const AbilityEntity* merged);
// Returns the name of the picture for the player's current version of a learnt ability.
std::string GetOwnedIcon(const AbilityEntity& ability);
// Returns the translated description of the next step: the effect of a new ability, the improvement of the next level,
// a note that the player can choose a branch, or the effect of the ultimate. `merged` is the ability that the ultimate
// consumes, or nullptr. `withLevel` adds the number of the next level.
std::string DescribeNextStep(const AbilityEntity& ability, const AbilityEntity* merged, bool withLevel = false);

}  // namespace AbilityLook
