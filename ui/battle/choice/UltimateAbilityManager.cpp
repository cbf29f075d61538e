#include "ui/battle/choice/UltimateAbilityManager.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/UltimateAbilityItemHUD.h"

COMPONENT(UltimateAbilityManager);

void UltimateAbilityManager::ShowLearntAbilities() {
    ShowAbilityRow(*attackHud, attacks, AbilityStyle::Attack);
    ShowAbilityRow(*defenseHud, others, AbilityStyle::Defense);
}

void UltimateAbilityManager::ShowAbilityRow(Object& hud, Row& abilities, AbilityStyle style) {
    const Row learntAbilities = Cards::GetLearntAbilities(style);
    std::erase_if(abilities, [&](const AbilityEntity* ability) { return !Contains(learntAbilities, ability); });
    for (const AbilityEntity* ability : learntAbilities) AddIfMissing(abilities, ability);
    const auto slots = hud.FindComponentsInChildren<UltimateAbilityItemHUD>();
    for (size_t i = 0; i < slots.size(); i++) slots[i]->ShowAbility(i < abilities.size() ? abilities[i] : nullptr);
}
