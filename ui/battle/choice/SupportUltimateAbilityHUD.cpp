#include "ui/battle/choice/SupportUltimateAbilityHUD.h"

#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "ui/battle/choice/AbilityLook.h"

COMPONENT(SupportUltimateAbilityHUD)

void SupportUltimateAbilityHUD::Show(const std::vector<const AbilityEntity*>& attacks) {
    Owner().SetActive(!attacks.empty());
    FillRows(*supremeContent, *supremeItemPrefab, attacks,
             [](Image& icon, const AbilityEntity* a) { icon.SetPicture(AbilityLook::GetIcon(*a)); });
}
