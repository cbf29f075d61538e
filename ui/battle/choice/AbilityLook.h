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
// Returns the translated description of the next step: what a new ability does, what the next level improves, that a
// branch is due, or what the ultimate does. `merged` is the ability that the ultimate consumes, or nullptr.
// `namesLevel` adds the number of the next level.
std::string DescribeNextStep(const AbilityEntity& ability, const AbilityEntity* merged, bool withLevel = false);

}  // namespace AbilityLook
