#include "ui/battle/choice/SupportUltimateAbilityHUD.h"

#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "ui/battle/choice/AbilityDisplay.h"

COMPONENT(SupportUltimateAbilityHUD);

void SupportUltimateAbilityHUD::Show(const std::vector<const AbilityEntity*>& supportedAttacks) {
    Owner().SetActive(!supportedAttacks.empty());
    FillRows(*supremeContent, *supremeItemPrefab, supportedAttacks,
             [](Image& icon, const AbilityEntity* attack) { icon.SetPicture(AbilityDisplay::GetIconName(*attack)); });
}
