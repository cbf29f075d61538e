#include "ui/battle/choice/UltimateAbilityManager.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/UltimateAbilityItemHUD.h"

COMPONENT(UltimateAbilityManager)

void UltimateAbilityManager::Show() {
    Show(*attackHud, attacks, AbilityStyle::Attack);
    Show(*defenseHud, others, AbilityStyle::Defense);
}

void UltimateAbilityManager::Show(Object& hud, Row& row, AbilityStyle style) {
    Row learnt = Cards::GetLearnt(style);
    std::erase_if(row, [&](auto* a) { return !Contains(learnt, a); });
    for (auto* a : learnt) AddIfMissing(row, a);

    auto slots = hud.FindAllInChildren<UltimateAbilityItemHUD>();
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Set(i < row.size() ? row[i] : nullptr);
}
