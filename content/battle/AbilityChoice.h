#pragma once
#include "content/database/Table.h"

// Stores how often the player is offered upgrades of attack abilities. `BonusSlot1` is the probability that the first
// of the three offered cards contains an attack ability that the hero already has. The row applies to heroes with
// `NumAttackAbilityOwned` attack abilities.
struct PickAbilityEntity {
    int NumAttackAbilityOwned = 0;
    float BonusSlot1 = 0;
    float BonusSlot2 = 0;
    float BonusSlot3 = 0;
    FIELDS(NumAttackAbilityOwned, BonusSlot1, BonusSlot2, BonusSlot3)
};

// The amounts that the abilities for coins and healing give in a zone.
struct AbilityExtraConfigEntity {
    int ZoneId = 0;
    int CoinAbility = 0;
    float HealAbility = 0;  // percentage of the maximum health
    FIELDS(ZoneId, CoinAbility, HealAbility)
};

namespace Base {
// Keyed by the hero's number of attack abilities. The last row is also used for higher numbers.
extern Table<int, PickAbilityEntity> PickAbility;
extern Table<int, AbilityExtraConfigEntity> AbilityExtraConfigTable;  // keyed by zone
}  // namespace Base
