// Names and pictures of abilities. AbilityDescription.cpp contains their descriptions.
#include "ui/battle/choice/AbilityDisplay.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "content/battle/AbilityChoice.h"
#include "engine/pictures/Picture.h"

std::string AbilityDisplay::GetNameTranslationKey(const AbilityEntity& ability) {
    return "Ability_Name/" + std::to_string(ability.Index);
}

std::string AbilityDisplay::GetIconName(const AbilityEntity& ability) { return "IconAbility/" + ability.GetIconName(); }

std::string AbilityDisplay::GetUltimateIconName(const AbilityEntity& ability, const AbilityEntity* otherMergedAbility) {
    const std::string suffix = otherMergedAbility ? "_" + std::to_string(otherMergedAbility->Index) : "";
    const std::string ultimateIcon = GetIconName(ability) + "_3" + suffix;
    return Picture::Find(ultimateIcon) ? ultimateIcon : GetIconName(ability);
}

std::string AbilityDisplay::GetCurrentIconName(const AbilityEntity& learntAbility) {
    return Cards::HasLearntBranch(learntAbility, Ultimate)
               ? GetUltimateIconName(learntAbility, Cards::FindAbilityMergedInto(learntAbility))
               : GetIconName(learntAbility);
}
