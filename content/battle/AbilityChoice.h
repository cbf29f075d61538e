#pragma once
#include "content/database/Table.h"

// The probability that each of the three cards offers an attack ability that the hero already has.
struct PickAbilityEntity {
    int NumAttackAbilityOwned = 0;
    float BonusSlot1 = 0;
    float BonusSlot2 = 0;
    float BonusSlot3 = 0;
    FIELDS(NumAttackAbilityOwned, BonusSlot1, BonusSlot2, BonusSlot3)
};

// The amounts that the coin and heal abilities give in a zone.
struct AbilityExtraConfigEntity {
    int ZoneId = 0;
    int CoinAbility = 0;
    float HealAbility = 0;  // percentage of the maximum health
    FIELDS(ZoneId, CoinAbility, HealAbility)
};

namespace Base {
// Rows by number of attack abilities. The last row is used for higher numbers.
extern Table<int, PickAbilityEntity> PickAbility;
extern Table<int, AbilityExtraConfigEntity> AbilityExtraConfigTable;  // by zone
}  // namespace Base
