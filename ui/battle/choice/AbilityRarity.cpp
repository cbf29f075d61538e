#include "ui/battle/choice/AbilityRarity.h"

COMPONENT(AbilityRarity);

void AbilityRarity::ShowRarityOf(const AbilityEntity& ability) {
    std::string rarity = GetEnumName(ability.Rarity);
    imgRarity->SetPicture(Frames + "/" + rarity);
    imgLight->Owner().SetActive(imgLight->SetPicture("LightAbility/" + rarity));
    objLegendary->SetActive(ability.Rarity == RarityAbility::Legendary);
    if (!txtRarities) return;
    for (auto& label : txtRarities->Children()) label->SetActive(label->Name == rarity);
}
