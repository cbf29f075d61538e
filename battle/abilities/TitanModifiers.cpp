/*
 * Builds the modifiers that depend on the titan's configuration, where values are stored as
 * bonuses: 0.5 becomes a factor of 1.5.
 */
#include "battle/abilities/TitanModifiers.h"

#include "content/bosses/Titan.h"

TitanModifiers TitanModifiers::CreateForTitanSizedAttack() {
    return {.SizeFactor = 1 + Base::TitanConfig().GiantAbilitySizeMul, .AppliesHeroSizeBonus = false};
}

TitanModifiers TitanModifiers::CreateForStrongerAttack() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    return {.SizeFactor = 1 + titan.GiantAbilitySizeMul, .DamageFactor = 1 + titan.GiantAbilityDmgMul};
}
