#pragma once
#include "content/battle/Ability.h"

// Texts and pictures of abilities.
namespace AbilityDisplay {

// Returns the translation key of the ability's name.
std::string GetNameTranslationKey(const AbilityEntity& ability);
// Returns the name of the ability's picture.
std::string GetIconName(const AbilityEntity& ability);
// Returns the name of the ultimate's picture, or of the ability's normal picture if the ultimate has none. Some
// ultimates merge two abilities. `otherMergedAbility` is then the second ability, otherwise nullptr.
std::string GetUltimateIconName(const AbilityEntity& ability, const AbilityEntity* otherMergedAbility);
// Returns the name of the picture for a learnt ability, which may have become an ultimate.
std::string GetCurrentIconName(const AbilityEntity& learntAbility);
// Returns the translated description of the ability's next upgrade: a level, a branch or the ultimate. If an ultimate
// merges two abilities, `otherMergedAbility` is the second ability, otherwise nullptr. `includeLevelNumber` adds the
// number of the next level.
std::string GetNextUpgradeDescription(const AbilityEntity& ability, const AbilityEntity* otherMergedAbility,
                                      bool includeLevelNumber = false);

}  // namespace AbilityDisplay
