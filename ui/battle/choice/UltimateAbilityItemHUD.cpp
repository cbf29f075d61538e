#include "ui/battle/choice/UltimateAbilityItemHUD.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "ui/battle/choice/AbilityLook.h"

COMPONENT(UltimateAbilityItemHUD)

void UltimateAbilityItemHUD::Set(const AbilityEntity* ability) {
    abilityIconImg->Owner().SetActive(ability);
    if (!ability) return;
    bool isUltimate = Cards::HasBranch(*ability, Ultimate);
    abilityIconImg->Set(isUltimate ? AbilityLook::UltimateIcon(*ability, Cards::GivenUpFor(*ability))
                                   : AbilityLook::Icon(*ability));
}
