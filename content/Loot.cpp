/*
 * Decides which loot types can be rewards, and reads or scales the details of loot according to
 * what its variant holds, not according to `Type`.
 */
#include "content/Loot.h"

#include <set>

bool CanBeReward(LootType lootType) {
    using enum LootType;
    static const std::set<LootType> onlyInBattles = {Hp,     Star, Bomb, Ice,  Shoe,   Giantization,
                                                     Shield, Exp1, Exp2, Exp3, Magnet, BombSanta};
    // A value whose name is just its number as text does not count as a member of the enumeration.
    const bool isMember = GetEnumName(lootType) != std::to_string(int(lootType));
    return isMember && lootType != FreeADSTicket && !onlyInBattles.contains(lootType);
}

const EquipmentData* LootData::AsEquipment() const {
    // std::get_if matches only the exact alternative, so the derived type needs its own check
    // before the base type.
    if (auto* superPiece = std::get_if<EquipmentDataSuper>(&Data)) return superPiece;
    return std::get_if<EquipmentData>(&Data);
}

int64_t LootData::GetIdOrAmount() const {
    auto* number = std::get_if<int64_t>(&Data);
    return number ? *number : 0;
}

void LootData::Pow(int amountMultiplier) {
    if (auto* currency = std::get_if<CurrencyData>(&Data)) currency->Value *= amountMultiplier;
    if (auto* fragment = std::get_if<FragmentData>(&Data)) fragment->Amount *= amountMultiplier;
}

LootData MultiplyAmount(LootData loot, int factor) {
    loot.Pow(factor);
    return loot;
}
