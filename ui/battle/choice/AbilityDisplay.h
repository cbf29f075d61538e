#pragma once
#include "content/battle/Ability.h"

// Texts and pictures of abilities.
namespace AbilityDisplay {

// Returns the translation key of the ability's name.
std::string GetNameTranslationKey(const AbilityEntity& ability);
// Returns the name of the ability's picture.
std::string GetIconName(const AbilityEntity& ability);
// Returns the name of the ultimate's picture, or of the ability's normal picture if the ultimate has none.
// `consumedAbility` is the ability that the ultimate consumes, or nullptr.
std::string GetUltimateIconName(const AbilityEntity& ability, const AbilityEntity* consumedAbility);
// Returns the name of the picture for a learnt ability, which may have become an ultimate.
std::string GetLearntIconName(const AbilityEntity& ability);
// Returns the translated description of the ability's next upgrade: a level, a branch or the ultimate.
// `consumedAbility` is the ability that the ultimate consumes, or nullptr. `includeLevelNumber` adds the number of the
// next level.
std::string GetNextUpgradeDescription(const AbilityEntity& ability, const AbilityEntity* consumedAbility,
                                      bool includeLevelNumber = false);

}  // namespace AbilityDisplay
