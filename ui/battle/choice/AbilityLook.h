#pragma once
#include "content/battle/Ability.h"

// Texts and pictures of abilities.
namespace AbilityLook {

// Returns the key of the translated name.
std::string Name(const AbilityEntity& a);
// Returns the name of the picture.
std::string Icon(const AbilityEntity& a);
// Returns the name of the ultimate's picture, or of the usual one if the ultimate has none. `merged` is the ability
// that the ultimate consumes, or nullptr.
std::string UltimateIcon(const AbilityEntity& a, const AbilityEntity* merged);
// Returns the name of the picture for the player's current version of a learnt ability.
std::string OwnedIcon(const AbilityEntity& a);
// Returns the translated description of the next step: what a new ability does, what the next level improves, that a
// branch is due, or what the ultimate does. `merged` is the ability that the ultimate consumes, or nullptr.
// `namesLevel` adds the number of the next level.
std::string NextStep(const AbilityEntity& a, const AbilityEntity* merged, bool namesLevel = false);

}  // namespace AbilityLook
