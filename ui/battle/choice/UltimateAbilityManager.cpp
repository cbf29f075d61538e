#include "ui/battle/choice/UltimateAbilityManager.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/UltimateAbilityItemHUD.h"

COMPONENT(UltimateAbilityManager)

void UltimateAbilityManager::ShowLearntAbilities() {
    ShowAbilityRow(*attackHud, attacks, AbilityStyle::Attack);
    ShowAbilityRow(*defenseHud, others, AbilityStyle::Defense);
}

void UltimateAbilityManager::ShowAbilityRow(Object& hud, Row& abilities, AbilityStyle style) {
    Row learnt = Cards::GetLearntAbilities(style);
    std::erase_if(abilities, [&](auto* a) { return !Contains(learnt, a); });
    for (auto* a : learnt) AddIfMissing(abilities, a);

    auto slots = hud.FindComponentsInChildren<UltimateAbilityItemHUD>();
    for (size_t i = 0; i < slots.size(); i++) slots[i]->ShowAbility(i < abilities.size() ? abilities[i] : nullptr);
}
