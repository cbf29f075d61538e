#pragma once
#include "content/battle/Ability.h"

// Texts and pictures of abilities.
namespace AbilityLook {

// Returns the translation key of the ability's name.
std::string GetNameKey(const AbilityEntity& ability);
// Returns the name of the ability's picture.
std::string GetIcon(const AbilityEntity& ability);
// Returns the name of the ultimate's picture, or of the ability's normal picture if the ultimate has none. `merged` is
// the ability that the ultimate consumes, or nullptr.
std::string GetUltimateIcon(const AbilityEntity& ability, const AbilityEntity* merged);
// Returns the name of the picture for a learnt ability, which may have become an ultimate.
std::string GetOwnedIcon(const AbilityEntity& ability);
// Returns the translated description of the ability's next step, for example the improvement of the next level.
// `merged` is the ability that an ultimate consumes, or nullptr. `withLevel` adds the number of the next level.
std::string DescribeNextStep(const AbilityEntity& ability, const AbilityEntity* merged, bool withLevel = false);

}  // namespace AbilityLook
