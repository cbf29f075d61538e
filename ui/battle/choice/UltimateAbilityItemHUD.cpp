#include "ui/battle/choice/UltimateAbilityItemHUD.h"

#include "ui/battle/choice/AbilityDisplay.h"

COMPONENT(UltimateAbilityItemHUD);

void UltimateAbilityItemHUD::ShowAbility(const AbilityEntity* ability) {
    abilityIconImg->Owner().SetActive(ability);
    if (ability) abilityIconImg->SetPicture(AbilityDisplay::GetCurrentIconName(*ability));
}
