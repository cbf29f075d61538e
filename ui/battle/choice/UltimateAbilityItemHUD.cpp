#include "ui/battle/choice/UltimateAbilityItemHUD.h"

#include "ui/battle/choice/AbilityLook.h"

COMPONENT(UltimateAbilityItemHUD)

void UltimateAbilityItemHUD::Set(const AbilityEntity* ability) {
    abilityIconImg->Owner().SetActive(ability);
    if (ability) abilityIconImg->SetPicture(AbilityLook::GetOwnedIcon(*ability));
}
